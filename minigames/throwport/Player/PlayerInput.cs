using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>The one finger that plays. Touches that begin on a button don't count.</summary>
public sealed class PlayerInput : Component
{
    private const float Calm = 0.25f; // the touch that opened the level throws nothing
    private const float LongestFrame = 0.1f; // that in which the level is built may take longer than that

    private float waited;
    private bool isHeld;

    public event Action? inputMouseDownEvent;

    public event Action? inputMouseKeepDownEvent;

    public event Action? inputMouseUpEvent;

    /// <summary>Where the finger is on the screen, or was last.</summary>
    public Vector2 Pointer { get; private set; }

    /// <summary>Nothing is thrown: the next press aims anew.</summary>
    protected override void OnTouchCancel() => isHeld = false;

    protected override void OnUpdate()
    {
        waited += MathF.Min(Time.RealStep, LongestFrame);
        if (waited < Calm || !ThrowPortEnter.Instance.IsPlaying)
            return;

        var touches = Input.Touches;
        var isDown = touches.Count > 0 && touches[0].Phase is not (TouchPhase.Ended or TouchPhase.Canceled);
        if (touches.Count > 0)
            Pointer = touches[0].Position;
        if (isDown && !isHeld)
            inputMouseDownEvent?.Invoke();
        if (isDown)
            inputMouseKeepDownEvent?.Invoke();
        else if (isHeld)
            inputMouseUpEvent?.Invoke();
        isHeld = isDown;
    }
}
