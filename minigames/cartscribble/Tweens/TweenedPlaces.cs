using System.Numerics;
using Engine;

namespace CartScribble;

public enum StartStateType
{
    None,
    In,
    Out,
}

/// <summary>On a canvas it moves the offset from the anchors, and leaves z.</summary>
public sealed class TweenPosition : TweenedVector
{
    public StartStateType startState;

    /// <summary>Whether places are seen from the parent.</summary>
    public bool local = true;

    private protected override Vector3 Property
    {
        get => Transform is UiRect rect ? new Vector3(rect.AnchorOffset, 0) : local ? Transform.LocalPosition : Transform.Position;
        set
        {
            if (Transform is UiRect rect)
                rect.AnchorOffset = new Vector2(value.X, value.Y);
            else if (local)
                Transform.LocalPosition = value;
            else
                Transform.Position = value;
        }
    }

    protected override void OnCreate()
    {
        if (startState != StartStateType.None)
            ForceSetState(startState == StartStateType.In);
    }
}

/// <summary>Angles as in templates.</summary>
public sealed class TweenRotation : TweenedVector
{
    public bool startState = true;

    private protected override Vector3 Property
    {
        get => Euler.FromRotation(Transform.LocalRotation);
        set => Transform.LocalRotation = Euler.ToRotation(value);
    }

    protected override void OnCreate() => ForceSetState(startState);
}

public sealed class TweenScale : TweenedVector
{
    public bool startState;

    public TweenScale() => valueIn = new Vector3(1, 1, 0);

    private protected override bool ShowsToGoOut => false;

    private protected override Vector3 Property
    {
        get => Transform.LocalScale;
        set
        {
            Transform.LocalScale = value;
            if (Object.Parent != null && Object.Parent.Find<LineLayout>() != null)
                ((UiRect)Object.Parent.Transform).RebuildLayout();
        }
    }

    protected override void OnCreate() => ForceSetState(startState);
}

/// <summary>The size of something on a canvas, beyond its anchors.</summary>
public sealed class TweenSize : TweenedVector
{
    public bool startState;

    public TweenSize() => (valueIn, valueOut) = (new Vector3(100, 100, 0), new Vector3(50, 50, 0));

    private protected override Vector3 Property
    {
        get => new(((UiRect)Transform).SizeDelta, 0);
        set => ((UiRect)Transform).SizeDelta = new Vector2(value.X, value.Y);
    }

    protected override void OnCreate() => ForceSetState(startState);
}
