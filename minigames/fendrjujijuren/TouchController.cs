using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace FendrJuJiJuRen.FendrJuJiJuRen;

/// <summary>All of the screen that isn't a button: a finger that is down shoots, and turns the view.</summary>
public sealed class TouchController : Component, IPointerDown, IDrag, IPointerUp
{
    private const float DegreesPerPixel = 0.05f; // on a screen that is 1920 high
    private const float UsualHeight = 1920;
    private const float Zoomed = 0.35f; // of the usual speed
    private const float OnGiant = 0.5f; // of that: there the aim sticks a little
    private const float Highest = 60;
    private const float Widest = 80;
    private const float Patience = 4; // without a touch, until the hand comes
    private const float NextPatience = 1; // of those whom it has helped

    public Camera camera = null!;
    public LevelEnter gCtrl = null!;

    // The hand drags from here to there, which brings the giant into the middle. Where it isn't needed, the first is hidden.
    public UiRect dragFrom = null!;
    public UiRect dragTo = null!;

    /// <summary>In every frame in which the finger is down.</summary>
    public Event JQFire = new();

    /// <summary>The finger is lifted.</summary>
    public Event JJFire = new();

    /// <summary>The finger goes down.</summary>
    public Event JJAim = new();

    private readonly Rest rest = new();
    private int? pointerId;
    private float patience = Patience;
    private bool isHelping;

    public bool onFire { get; private set; }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointerId != null || !FendrJuJiJuRenEnter.Instance.IsPlaying || gCtrl.BeEnd)
            return;

        pointerId = pointer.Id;
        onFire = true;
        if (isHelping)
            dragFrom.Object.Active = isHelping = false;
        gCtrl.EndSweep();
        JJAim.Raise();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointerId != pointer.Id)
            return;

        pointerId = null;
        onFire = false;
        if (!gCtrl.BeEnd) // the view of the end stays
            JJFire.Raise();
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointerId != pointer.Id || gCtrl.BeEnd)
            return;

        var speed = DegreesPer(Screen.Height) * (gCtrl.gun.IsOnGiant ? OnGiant : 1);
        var angles = camera.Transform.LocalAngles;
        var pitch = MathF.IEEERemainder(angles.X, 360) - (pointer.Delta.Y * speed);
        var yaw = MathF.IEEERemainder(angles.Y, 360) + (pointer.Delta.X * speed);
        camera.Transform.LocalAngles = new Vector3(Math.Clamp(pitch, -Highest, Highest), Math.Clamp(yaw, -Widest, Widest), angles.Z);
    }

    protected override void OnUpdate()
    {
        if (onFire && FendrJuJiJuRenEnter.Instance.IsPlaying)
            JQFire.Raise();
        if (rest.Count() > patience && !dragFrom.Object.Active)
        {
            dragFrom.Object.Active = isHelping = true;
            patience = NextPatience;
        }

        if (!onFire && dragFrom.Object.Active && gCtrl.Giants.Children.Count > 0)
            dragTo.AnchorOffset = dragFrom.AnchorOffset + FindWayToGiant();
    }

    /// <summary>How far the view turns for a pixel of the screen, or a unit of the canvas, whichever the height is given in.</summary>
    private static float DegreesPer(float height) => DegreesPerPixel * UsualHeight / height * Zoomed;

    private Vector2 FindWayToGiant()
    {
        var turn = gCtrl.FindTurnTo(gCtrl.Giants.Children[0]) - camera.Transform.LocalAngles;
        return new Vector2(MathF.IEEERemainder(turn.Y, 360), -MathF.IEEERemainder(turn.X, 360)) / DegreesPer(((UiRect)Transform).Rect.Size.Y);
    }
}
