using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Grows and shrinks by two fingers, by one that pulls at it, or by the wheel.</summary>
public sealed class TouchToScale : Component, IHandled
{
    private const float PerPixel = 0.01f;
    private const float PerNotch = 0.08f;
    private const float LeastReach = 0.3f; // of the finger from the middle

    public Vector3 MinScale = Vector3.One;
    public Vector3 MaxScale = Vector3.One;
    public float ScaleFactor = 0.5f;

    private float distance = -1; // of two fingers
    private float reach; // of one finger when it began to pull
    private Vector3 first; // its size then
    private Vector3 before; // and when it was pressed
    private bool isOver;

    /// <summary>Its size has changed.</summary>
    public Action? ScaleBack { get; set; }

    /// <summary>The finger has let go; it gets whether the thing has shrunk.</summary>
    public Action<bool>? Released { get; set; }

    private float Reach => MathF.Max(LeastReach, Vector2.Distance(Touch.Pointer, Touch.BoundsOf(Object).Center));

    protected override void OnMouseDown()
    {
        before = Transform.LocalScale;
        Hold();
    }

    protected override void OnMouseDrag()
    {
        if (Enabled && Input.AllTouches.Count < 2)
            Resize(first * (Reach / reach));
    }

    protected override void OnMouseUp()
    {
        if (Enabled && !Input.IsCanceled && Transform.LocalScale != before)
            Released?.Invoke(Transform.LocalScale.X < before.X);
    }

    protected override void OnMouseEnter() => isOver = true;

    protected override void OnMouseExit() => isOver = false;

    protected override void OnUpdate()
    {
        if (isOver && Input.Wheel.Y != 0)
            Resize(Transform.LocalScale * (1 + (PerNotch * Input.Wheel.Y)));

        if (Input.AllTouches.Count < 2)
        {
            distance = -1;
            return;
        }

        var now = Vector2.Distance(Input.AllTouches[0].Position, Input.AllTouches[1].Position) * Touch.UnitsPerPixel;
        if (distance >= 0)
            Resize(Transform.LocalScale + new Vector3((now - distance) * ScaleFactor * PerPixel));
        distance = now;
        Hold(); // the finger that stays longer goes on from here
    }

    private void Hold() => (reach, first) = (Reach, Transform.LocalScale);

    private void Resize(Vector3 scale)
    {
        Transform.LocalScale = Vector3.Min(Vector3.Max(scale, MinScale), MaxScale) with { Z = 1 };
        ScaleBack?.Invoke();
    }
}

/// <summary>Something has to be as large as can be.</summary>
public sealed class ScaleLevelBehavior1 : LevelBehavior
{
    public TouchToScale Target = null!;

    protected override void OnStart()
    {
        Target.Released = hasShrunk =>
        {
            if (hasShrunk)
                Refuse(Target.Object);
        };
        Target.ScaleBack = () =>
        {
            var size = Target.Transform.LocalScale;
            if (size.X != Target.MaxScale.X || size.Y != Target.MaxScale.Y)
                return;

            (Target.ScaleBack, Target.Enabled) = (null, false);
            Pass();
        };
    }
}

/// <summary>Something has to fit into a frame that can be pulled larger.</summary>
public sealed class ScaleLevelBehavior : LevelBehavior
{
    public DragBehavior Target = null!;
    public TouchToScale Container = null!;

    protected override void OnStart()
    {
        Target.OnMouseDragCallBack = Container.ScaleBack = () => Judge(isLast: false);
        Target.OnMouseUpCallBack = () => Judge(isLast: true);
    }

    private void Judge(bool isLast)
    {
        var (piece, frame) = (Touch.BoundsOf(Target.Object), Touch.BoundsOf(Container.Object));
        if (frame.Contains(piece.Min) && frame.Contains(piece.Max))
        {
            Target.OnMouseDragCallBack = Target.OnMouseUpCallBack = Container.ScaleBack = null;
            Target.Enabled = Container.Enabled = false;
            Pass();
        }
        else if (isLast && frame.Contains(piece.Center))
        {
            Refuse(new Vector3(frame.Center, 0));
        }
    }
}

/// <summary>Is pulled longer, from where each pull begins.</summary>
public sealed class DragToStrech : LevelBehavior, IHandled
{
    private const float PerUnit = 0.5f / 100;
    private const float Enough = 0.94f; // looks like all

    public float maxStrech = 1.5f;

    private SpriteRenderer sr = null!;
    private BoxCollider2D touched = null!;
    private Vector2 initSize;
    private float initY;
    private float initCldHeight;
    private float begin;

    protected override void OnStart()
    {
        sr = Get<SpriteRenderer>();
        touched = (BoxCollider2D)Touch.ColliderOf(Object);
        (initSize, initY, initCldHeight) = (sr.DrawnSize, Transform.Position.Y, touched.Size.Y);
    }

    protected override void OnMouseDown() => begin = Input.Pointer.Y;

    protected override void OnMouseDrag()
    {
        if (!Enabled)
            return;

        var most = maxStrech / 2;
        var half = MathF.Min(most, MathF.Abs(Input.Pointer.Y - begin) * Touch.UnitsPerPixel * PerUnit);
        if (half > most * Enough)
            half = most;
        Transform.Place(new Vector2(Transform.Position.X, initY + half));
        sr.Size = initSize + new Vector2(0, 2 * half);
        touched.Size = touched.Size with { Y = initCldHeight + (2 * half) }; // she can be held anywhere
        if (half < most)
            return;

        Enabled = false;
        Pass();
    }
}
