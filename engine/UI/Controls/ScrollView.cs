using System.Numerics;

namespace Engine;

public enum ScrollMovement
{
    /// <summary>Without an end.</summary>
    Free,

    /// <summary>Can be pulled beyond its ends, and comes back.</summary>
    Elastic,

    /// <summary>Stops at its ends.</summary>
    Clamped,
}

/// <summary>A window onto something larger, which the player drags about. Add a <see cref="RectMask"/> to hide what is outside.</summary>
[Needs(typeof(UiRect))]
public class ScrollView : Component, IPrepareDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    private const float RestSpeed = 1; // below that it stands still
    private const float SeenSpeed = 500; // above that nobody aims at what goes by

    private int finger;

    private Vector2 pressPoint;
    private Vector2 pressOffset;
    private Vector2 lastOffset;
    private Vector2? snapOffset;
    private Vector2 velocity;
    private Vector2 shownPosition = new(float.NaN);

    /// <summary>What is moved.</summary>
    public UiRect? Content;

    /// <summary>The window, if it isn't this object's own rectangle.</summary>
    public UiRect? Viewport;

    public bool Horizontal = true;
    public bool Vertical = true;
    public ScrollMovement Movement = ScrollMovement.Elastic;

    /// <summary>The seconds in which it comes back from beyond an end.</summary>
    public float Elasticity = 0.1f;

    /// <summary>Whether it glides on when it is let go.</summary>
    public bool Inertia = true;

    /// <summary>The part of its speed that is left after a second.</summary>
    public float DecelerationRate = 0.135f;

    /// <summary>How far a notch of the wheel moves it.</summary>
    public float ScrollSensitivity = 80;

    /// <summary>If it isn't 0, the content comes to rest only at multiples of this size.</summary>
    public Vector2 PageSize;

    [Stored]
    public Scrollbar? HorizontalBar
    {
        get;
        set => Change(ref field, value, FollowHorizontalBar);
    }

    [Stored]
    public Scrollbar? VerticalBar
    {
        get;
        set => Change(ref field, value, FollowVerticalBar);
    }

    /// <summary>Whether bars are hidden while everything fits into the window.</summary>
    public bool HideUnneededBars = true;

    /// <summary>Tells the new <see cref="NormalizedPosition"/>.</summary>
    public Event<Vector2> Moved = new();

    public bool IsDragging { get; private set; }

    /// <summary>In units a second.</summary>
    public Vector2 Velocity
    {
        get => velocity;
        set => velocity = value;
    }

    /// <summary>From (0, 0), where the lower left end of the content is seen, to (1, 1).</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var (view, content) = Measure();
            return PositionOf(view, content);
        }

        set
        {
            var (view, content) = Measure();
            if (Content == null)
                return;

            var hidden = Vector2.Max(content.Size - view.Size, Vector2.Zero);
            SetContentOffset(Content.AnchorOffset + view.Min - (value * hidden) - content.Min);
            StopMovement();
        }
    }

    protected UiRect Window => Viewport != null ? Viewport : (UiRect)Transform;

    public void StopMovement()
    {
        velocity = Vector2.Zero;
        snapOffset = null;
    }

    /// <summary>A touch of what glides stops it, and clicks nothing.</summary>
    public virtual void OnPrepareDrag(PointerEvent pointer)
    {
        if (velocity.Length() > SeenSpeed)
            pointer.Clicked = null;
        StopMovement();
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (Content == null || !IsRunning || Window.LocalPoint(pointer.Position) is not { } point)
            return;

        (IsDragging, finger) = (true, pointer.Id); // the last one counts
        snapOffset = null;
        (pressPoint, pressOffset) = (point, Content.AnchorOffset);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!IsDragging || pointer.Id != finger || Content == null || Window.LocalPoint(pointer.Position) is not { } point)
            return;

        var wanted = pressOffset + point - pressPoint;
        var beyond = Beyond(wanted - Content.AnchorOffset);
        if (Movement == ScrollMovement.Clamped)
            wanted += beyond;
        if (Movement == ScrollMovement.Elastic)
            wanted += beyond - Resist(beyond);
        SetContentOffset(wanted);
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.Id != finger)
            return;

        IsDragging = false;
        if (PageSize != Vector2.Zero && Content != null)
            snapOffset = FindPage();
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        if (Content == null)
            return;

        // Without a vertical way, the wheel moves it sideways.
        var turned = Vertical ? new Vector2(-pointer.Scroll.X, -pointer.Scroll.Y) : new Vector2(pointer.Scroll.Y - pointer.Scroll.X, 0);
        var wanted = Content.AnchorOffset + (turned * ScrollSensitivity);
        if (Movement != ScrollMovement.Free)
            wanted += Beyond(wanted - Content.AnchorOffset);
        SetContentOffset(wanted);
        StopMovement();
        if (PageSize != Vector2.Zero)
            snapOffset = FindPage();
    }

    /// <summary>Every movement goes through here, with the content's new <see cref="UiRect.AnchorOffset"/>.</summary>
    protected virtual void SetContentOffset(Vector2 offset)
    {
        if (Content == null)
            return;

        var now = Content.AnchorOffset;
        Content.AnchorOffset = new Vector2(Horizontal ? offset.X : now.X, Vertical ? offset.Y : now.Y);
    }

    protected internal override void OnLateUpdate()
    {
        if (Content == null || Time.RealStep <= 0)
            return;

        if (IsDragging)
            velocity = Vector2.Lerp(velocity, Inertia ? (Content.AnchorOffset - lastOffset) / Time.RealStep : Vector2.Zero, Math.Min(Time.RealStep * 10, 1));
        else
            Glide(Time.RealStep);
        lastOffset = Content.AnchorOffset;
        TellPosition();
    }

    private protected override void Switched()
    {
        IsDragging = false;
        StopMovement();
        shownPosition = new Vector2(float.NaN);
        lastOffset = Content != null ? Content.AnchorOffset : default;
        Listen(HorizontalBar, FollowHorizontalBar);
        Listen(VerticalBar, FollowVerticalBar);
    }

    private void Change(ref Scrollbar? bar, Scrollbar? value, Action<float> follow)
    {
        if (bar != null)
            bar.Changed.Remove(follow);
        bar = value;
        Listen(bar, follow);
    }

    private void Listen(Scrollbar? bar, Action<float> follow)
    {
        if (bar == null)
            return;

        bar.Changed.Remove(follow);
        if (IsRunning)
            bar.Changed.Add(follow);
    }

    private void FollowHorizontalBar(float value) => NormalizedPosition = NormalizedPosition with { X = value };

    private void FollowVerticalBar(float value) => NormalizedPosition = NormalizedPosition with { Y = value };

    private void Glide(float step)
    {
        var offset = Content!.AnchorOffset;
        var beyond = Movement == ScrollMovement.Free ? Vector2.Zero : Beyond(Vector2.Zero);
        if (velocity == Vector2.Zero && beyond == Vector2.Zero && snapOffset == null)
            return;

        var moved = offset;
        for (var axis = 0; axis < 2; axis++)
        {
            if (beyond[axis] != 0 && Movement == ScrollMovement.Elastic)
                (moved[axis], velocity[axis]) = Spring(offset[axis], offset[axis] + beyond[axis], velocity[axis], step);
            else if (snapOffset is { } page)
                (moved[axis], velocity[axis]) = Spring(offset[axis], page[axis], velocity[axis], step);
            else
                moved[axis] += Slow(ref velocity, axis, step);
        }

        if (Movement == ScrollMovement.Clamped)
            moved += Beyond(moved - offset);
        if (moved == offset)
            StopMovement();
        SetContentOffset(moved);
    }

    private float Slow(ref Vector2 speed, int axis, float step)
    {
        speed[axis] = Inertia ? speed[axis] * MathF.Pow(DecelerationRate, step) : 0;
        if (Math.Abs(speed[axis]) < RestSpeed)
            speed[axis] = 0;
        return speed[axis] * step;
    }

    /// <summary>Pulls towards a place, without swinging past it.</summary>
    private (float Place, float Speed) Spring(float from, float to, float speed, float step)
    {
        var stiffness = 2 / Math.Max(Elasticity, 0.0001f);
        var left = from - to;
        var push = (speed + (stiffness * left)) * step;
        var decay = MathF.Exp(-stiffness * step);
        var place = to + ((left + push) * decay);
        speed = (speed - (stiffness * push)) * decay;
        return Math.Abs(place - to) < 0.1f && Math.Abs(speed) < RestSpeed ? (to, 0) : (place, speed);
    }

    /// <summary>Beyond an end, the content follows the finger less and less.</summary>
    private Vector2 Resist(Vector2 beyond)
    {
        var view = Window.Size;
        return new Vector2(Resist(beyond.X, view.X), Resist(beyond.Y, view.Y));

        static float Resist(float way, float room) =>
            room <= 0 ? 0 : (1 - (1 / ((Math.Abs(way) * 0.55f / room) + 1))) * room * Math.Sign(way);
    }

    /// <summary>The window and the content, both as the window sees them.</summary>
    private (Rect View, Rect Content) Measure()
    {
        Layout.Update(); // the content may have grown in this frame
        var view = Window.Rect;
        if (Content == null)
            return (view, view);

        var min = Window.PointToLocal(Content.PointToWorld(new Vector3(Content.Rect.Min, 0)));
        var max = Window.PointToLocal(Content.PointToWorld(new Vector3(Content.Rect.Max, 0)));
        return (view, new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y));
    }

    /// <summary>The way back from beyond an end, if the content were moved so far. What is smaller than the window stays at its upper left.</summary>
    private Vector2 Beyond(Vector2 move)
    {
        var (view, content) = Measure();
        var (min, max) = (content.Min + move, content.Max + move);
        var way = Vector2.Zero;
        if (Horizontal)
            way.X = min.X > view.Min.X || content.Width <= view.Width ? view.Min.X - min.X : Math.Max(view.Max.X - max.X, 0);
        if (Vertical)
            way.Y = max.Y < view.Max.Y || content.Height <= view.Height ? view.Max.Y - max.Y : Math.Min(view.Min.Y - min.Y, 0);
        return new Vector2(Math.Abs(way.X) < 0.01f ? 0 : way.X, Math.Abs(way.Y) < 0.01f ? 0 : way.Y);
    }

    /// <summary>The nearest place to rest, seen from where it would glide to.</summary>
    private Vector2 FindPage()
    {
        var (view, content) = Measure();
        var start = new Vector2(view.Min.X - content.Min.X, view.Max.Y - content.Max.Y); // the way back to the first page
        var target = Content!.AnchorOffset;
        for (var axis = 0; axis < 2; axis++)
        {
            if (PageSize[axis] <= 0)
                continue;

            var gone = (velocity[axis] * 0.2f) - start[axis];
            var page = MathF.Round(gone / PageSize[axis]) * PageSize[axis];
            var last = axis == 0 ? Math.Min(view.Width - content.Width, 0) : Math.Max(content.Height - view.Height, 0);
            target[axis] += start[axis] + (axis == 0 ? Math.Clamp(page, last, 0) : Math.Clamp(page, 0, last));
        }

        return target;
    }

    private void TellPosition()
    {
        var (view, content) = Measure();
        var position = PositionOf(view, content);
        ShowBar(HorizontalBar, position.X, view.Width, content.Width);
        ShowBar(VerticalBar, position.Y, view.Height, content.Height);
        if (position == shownPosition)
            return;

        var isFirst = float.IsNaN(shownPosition.X);
        shownPosition = position;
        if (!isFirst)
            Moved.Raise(position);
    }

    private void ShowBar(Scrollbar? bar, float position, float room, float length)
    {
        if (bar == null)
            return;

        bar.Object.Active = !HideUnneededBars || length > room + 0.01f;
        bar.Size = length > 0 ? room / length : 1;
        bar.SetSilently(position);
    }

    private static Vector2 PositionOf(Rect view, Rect content)
    {
        var (hidden, gone) = (content.Size - view.Size, view.Min - content.Min);
        return new Vector2(Part(gone.X, hidden.X), Part(gone.Y, hidden.Y));

        static float Part(float gone, float hidden) => hidden > 0.01f ? gone / hidden : gone > 0 ? 1 : 0;
    }
}
