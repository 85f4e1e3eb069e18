using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>Swims where the finger drags, and goes on when it is lifted.</summary>
public sealed class PlayerBehaviour : RoleBehaviour
{
    private const float LeastDrag = 5;
    private const float MostDrag = 90; // the start of the drag follows the finger, so that it can turn back quickly

    private Vector2 touchPos;
    private Vector2 direction;
    private bool isTouching;

    public override bool IsPlayer => true;

    /// <summary>Whether the player has steered yet.</summary>
    public bool HasMoved => direction != Vector2.Zero;

    public override void StartBattle()
    {
        base.StartBattle();
        direction = Vector2.Zero;
        if (isTouching = Input.IsHeld(Key.MouseLeft) && !Pointers.IsOverUi())
            touchPos = Input.Pointer;
    }

    public override void AddEaten()
    {
        base.AddEaten();
        InGameUI.Instance.UpdateEatTxt(EatNum);
    }

    protected override void OnUpdate()
    {
        if (!CanBattle || Time.Step == 0) // a pause changes nothing
            return;

        if (Input.WasPressed(Key.MouseLeft) && !Pointers.IsOverUi())
            (isTouching, touchPos) = (true, Input.Pointer);
        isTouching &= Input.IsHeld(Key.MouseLeft);
        if (isTouching)
            Steer((Input.Pointer - touchPos) / (Math.Min(Screen.Width, Screen.Height * 0.5625f) / 720));
        mBody.Velocity = direction * NormalMoveSpeed; // what it pushes doesn't turn it away
    }

    /// <param name="drag">In units of the usual canvas.</param>
    private void Steer(Vector2 drag)
    {
        var length = drag.Length();
        if (length <= LeastDrag)
            return;

        direction = drag / length;
        if (length > MostDrag)
            touchPos += (Input.Pointer - touchPos) * (1 - (MostDrag / length));
    }
}
