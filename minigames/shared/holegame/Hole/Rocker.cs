using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>The joystick, which appears where the finger goes down. It steers the hole in eight directions.</summary>
public sealed class Rocker : HolePart
{
    internal const float Speed = 1.2f * 0.0024f * 60; // of the smallest hole, along each axis
    private const float Follow = 1.6f; // of its radius a second
    private const float LeastSlope = 0.414f; // half way between two of the eight directions

    /// <summary>The knob.</summary>
    public UiRect rocker = null!;

    public Image RBimage = null!;
    public Image RCimage = null!;

    /// <summary>How far the knob goes, in a picture as wide as it is high.</summary>
    public float fradius = 125;

    private UiRect rect = null!;
    private UiRect area = null!;
    private Vector2 StartPos;
    private Vector2 vecPos;

    /// <summary>The game is over: nobody steers any more.</summary>
    public static bool bfinish
    {
        get => Statics<State>.Now.IsFinished;
        set => Statics<State>.Now.IsFinished = value;
    }

    /// <summary>Whether it is shown.</summary>
    public bool OnClick { get; private set; }

    private float Reach => fradius * area.Rect.Size.X / area.Rect.Size.Y;

    protected override void OnStart()
    {
        rect = (UiRect)Transform;
        area = (UiRect)Object.Parent!.Transform;
        Show(false);
    }

    /// <summary>A finger on a button isn't among the touches.</summary>
    protected override void OnUpdate()
    {
        if (bfinish || Manager.countDown.fcountime <= 0 || Input.Touches.Count == 0 || area.LocalPoint(Input.Touches[0].Position) is not { } point)
        {
            Show(false);
            return;
        }

        var touch = Input.Touches[0];
        vecPos = point;
        if (touch.Phase == TouchPhase.Began)
        {
            StartPos = point;
            Show(true);
            Manager.canvasmanager.HideGuide();
            Manager.playerMove.PlayerStartMove();
        }

        if (!OnClick || touch.Phase >= TouchPhase.Ended)
        {
            Show(false);
            return;
        }

        Steer();
        rect.LocalPosition = new Vector3(StartPos, 0);
        var pull = vecPos - StartPos;
        rocker.LocalPosition = new Vector3(pull.Length() <= Reach ? pull : Vector2.Normalize(pull) * Reach, 0);
    }

    private void Steer()
    {
        var pull = vecPos - StartPos;
        var way = new Vector2(DirectionOf(pull.X, pull.Y), DirectionOf(pull.Y, pull.X));
        if (way == Vector2.Zero)
            return;

        StartPos += new Vector2(
            MathF.Abs(pull.X) > Reach ? way.X : 0,
            MathF.Abs(pull.Y) > Reach ? way.Y : 0) * Reach * Follow * Time.Step;
        way *= Speed * Manager.playerMove.fmultspeed * Time.Step;
        Manager.blackHole.Move(new Vector3(way.X, 0, way.Y));
    }

    /// <summary>-1, 0 or 1. A finger that slips a little to the side still goes straight on.</summary>
    private int DirectionOf(float pull, float other) =>
        MathF.Abs(pull) > Reach / 20 && MathF.Abs(pull) > MathF.Abs(other) * LeastSlope ? MathF.Sign(pull) : 0;

    private void Show(bool isShown)
    {
        OnClick = isShown;
        RBimage.Enabled = RCimage.Enabled = isShown;
        if (!isShown)
            rocker.LocalPosition = Vector3.Zero;
    }

    private sealed class State
    {
        public bool IsFinished;
    }
}
