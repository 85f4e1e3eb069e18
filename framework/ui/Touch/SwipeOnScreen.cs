using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Follows one finger that swipes where there is no UI, and not at the left of the screen. Movements are in widths of the screen.</summary>
public class SwipeOnScreen : Component
{
    public const int DefaultFingerId = -1;

    public OnMoveHandler onMove = new();

    /// <summary>Always tells (0, 0).</summary>
    public OnMoveEndHandler onMoveEnd = new();

    public float sensitive = 10;

    /// <summary>The left part of the screen where no swipe begins.</summary>
    public float rangeForbidden = 0.3f;

    [NotStored]
    public int m_FingerId = DefaultFingerId;

    [NotStored]
    public bool m_CanMove;

    private float LeftEnd => rangeForbidden * Screen.Width;

    /// <summary>Runs in every frame.</summary>
    public void MobileInput()
    {
        if (ProcessFingers())
            return;

        m_FingerId = DefaultFingerId; // it is gone without an end
        ProcessFingers();
    }

    /// <summary>The same for the mouse alone; only scripts call it.</summary>
    public void DeskopInput()
    {
        if (Input.WasPressed(Key.MouseLeft))
        {
            if (Pointers.IsOverUi())
                return;

            m_CanMove = Input.Pointer.X > LeftEnd;
        }

        if (Input.WasReleased(Key.MouseLeft))
        {
            m_CanMove = false;
            onMoveEnd.Raise(Vector2.Zero);
        }

        if (m_CanMove && Input.PointerDelta != Vector2.Zero && Input.IsHeld(Key.MouseLeft))
            onMove.Raise(sensitive * Input.PointerDelta / Screen.Width);
    }

    protected override void OnUpdate() => MobileInput();

    private bool ProcessFingers()
    {
        var isFollowed = false;
        foreach (var touch in Input.AllTouches)
        {
            if (touch.Phase == TouchPhase.Began && m_FingerId == DefaultFingerId && touch.Position.X > LeftEnd && !Pointers.IsOverUi(touch.Finger))
                m_FingerId = touch.Finger;
            if (touch.Finger != m_FingerId)
                continue;

            isFollowed = true;
            if (touch.Phase == TouchPhase.Moved)
                onMove.Raise(sensitive * touch.Delta / Screen.Width);
            if (touch.Phase < TouchPhase.Ended)
                continue;

            m_FingerId = DefaultFingerId;
            onMoveEnd.Raise(Vector2.Zero);
        }

        return isFollowed;
    }

    public sealed class OnMoveHandler : Event<Vector2>;

    public sealed class OnMoveEndHandler : Event<Vector2>;
}
