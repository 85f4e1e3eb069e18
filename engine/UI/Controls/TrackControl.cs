namespace Engine;

/// <summary>Which way a value grows.</summary>
public enum Direction
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
}

/// <summary>A number that the player changes by moving a handle along a track.</summary>
public abstract class TrackControl : Control, IDrag
{
    private float value;
    private float grip; // where the pointer holds the handle, along the track

    public Event<float> Changed = new();

    [Stored]
    public float Value
    {
        get => Allowed(value);
        set
        {
            var before = Value;
            SetSilently(value);
            if (Value != before && Object.InScene)
                Changed.Raise(Value);
        }
    }

    [Stored]
    public Direction Direction
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Runs along its parent's rectangle.</summary>
    [Stored]
    public UiRect? Handle
    {
        get;
        set => Change(ref field, value);
    }

    private protected Axis Axis => Direction is Direction.LeftToRight or Direction.RightToLeft ? Axis.Horizontal : Axis.Vertical;

    private protected bool IsReversed => Direction is Direction.RightToLeft or Direction.TopToBottom;

    /// <summary>The rectangle whose length stands for all values.</summary>
    private protected virtual UiRect Track =>
        Handle != null && Handle.Object.Parent != null && Handle.Object.Parent.Transform is UiRect track ? track : UiRect;

    /// <summary>The place of the handle, from 0 to 1.</summary>
    private protected abstract float Part { get; set; }

    /// <summary>The length of the track that the handle itself takes.</summary>
    private protected virtual float HandlePart => 0;

    /// <summary>Changes the value without raising <see cref="Changed"/>.</summary>
    public void SetSilently(float newValue) => Change(ref value, newValue);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsInteractable)
            return;

        grip = 0;
        if (Handle != null && Handle.Contains(pointer.Position))
            grip = PartAt(pointer) - Part;
        else
            Follow(pointer);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsInteractable)
            Follow(pointer);
    }

    public override void OnMove(PointerEvent pointer)
    {
        var step = pointer.Move[(int)Axis] * (IsReversed ? -1 : 1);
        if (step != 0 && IsInteractable)
            Step(Math.Sign(step));
        else
            base.OnMove(pointer);
    }

    /// <summary>The nearest value that it can have.</summary>
    private protected abstract float Allowed(float number);

    /// <summary>What an arrow key does.</summary>
    private protected abstract void Step(int sign);

    /// <summary>Puts the handle where it belongs.</summary>
    private protected abstract void Arrange();

    private protected void Change<T>(ref T field, T value)
    {
        field = value;
        if (IsRunning)
            Arrange();
    }

    private protected override void Switched()
    {
        base.Switched();
        if (IsRunning)
            Arrange();
    }

    /// <summary>Lays a rectangle over a part of the track.</summary>
    private protected void Stretch(UiRect bar, float from, float to)
    {
        if (IsReversed)
            (from, to) = (1 - to, 1 - from);
        var (min, max) = (bar.AnchorMin, bar.AnchorMax);
        (min[(int)Axis], max[(int)Axis]) = (from, to);
        (bar.AnchorMin, bar.AnchorMax) = (min, max);
    }

    private void Follow(PointerEvent pointer) => Part = Math.Clamp(PartAt(pointer) - grip, 0, 1);

    private float PartAt(PointerEvent pointer)
    {
        var track = Track;
        if (track.LocalPoint(pointer.Position) is not { } point)
            return Part;

        var part = (point - track.Rect.Min)[(int)Axis] / Math.Max(track.Size[(int)Axis], 0.001f);
        if (IsReversed)
            part = 1 - part;
        return HandlePart < 1 ? (part - (HandlePart / 2)) / (1 - HandlePart) : 0;
    }
}
