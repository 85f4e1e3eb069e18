using Engine;

namespace BubbleShooterEnter;

/// <summary>The whole picture is there to aim with: while the finger is down the puffer follows it, and spits when it leaves.</summary>
public sealed class Trigger : Component, IPointerDown, IPointerUp
{
    public BubbleGame Game = null!;

    private PointerEvent? finger;

    public void OnPointerDown(PointerEvent pointer) => finger ??= pointer;

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer != finger)
            return;

        finger = null;
        Game.Shoot(pointer.Position);
    }

    protected override void OnTouchCancel()
    {
        if (finger != null)
            Game.StopAiming();
        finger = null;
    }

    protected override void OnUpdate()
    {
        if (finger != null)
            Game.Aim(finger.Position);
    }
}
