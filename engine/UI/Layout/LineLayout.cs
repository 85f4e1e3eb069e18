namespace Engine;

/// <summary>Puts its members side by side.</summary>
public sealed class HorizontalLayout : LineLayout
{
    private protected override Axis Line => Axis.Horizontal;
}

/// <summary>Puts its members one below the other.</summary>
public sealed class VerticalLayout : LineLayout
{
    private protected override Axis Line => Axis.Vertical;
}

/// <summary>What both directions have in common. Members keep their sizes unless it shall control them.</summary>
public abstract class LineLayout : LayoutGroup
{
    [Stored]
    public float Spacing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Whether the last member comes first.</summary>
    [Stored]
    public bool Reverse
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Whether members get the width that they wish.</summary>
    [Stored]
    public bool ControlWidth
    {
        get;
        set => Change(ref field, value);
    }

    [Stored]
    public bool ControlHeight
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Whether members share the width that is left over.</summary>
    [Stored]
    public bool ExpandWidth
    {
        get;
        set => Change(ref field, value);
    }

    [Stored]
    public bool ExpandHeight
    {
        get;
        set => Change(ref field, value);
    }

    private protected abstract Axis Line { get; }

    private protected override Wish Measure(Axis axis)
    {
        var total = default(Wish);
        foreach (var member in Members)
        {
            var wish = WishOf(member, axis);
            total = axis == Line
                ? new Wish(total.Least + wish.Least, total.Preferred + wish.Preferred, total.Share + wish.Share)
                : new Wish(Math.Max(total.Least, wish.Least), Math.Max(total.Preferred, wish.Preferred), Math.Max(total.Share, wish.Share));
        }

        var more = PaddingOf(axis) + (axis == Line ? GapsBetween(Members.Count) : 0);
        return total with { Least = total.Least + more, Preferred = total.Preferred + more };
    }

    private protected override void Place(Axis axis)
    {
        if (axis == Line)
            PlaceAlong(axis);
        else
            PlaceAcross(axis);
    }

    private void PlaceAlong(Axis axis)
    {
        var wished = WishFor(axis);
        var room = UiRect.Size[(int)axis];
        var surplus = room - wished.Preferred;

        // With too little room, all are between their least and their preferred size, by the same part.
        var part = wished.Preferred > wished.Least ? Math.Clamp((room - wished.Least) / (wished.Preferred - wished.Least), 0, 1) : 1;
        var unit = surplus > 0 && wished.Share > 0 ? surplus / wished.Share : 0;

        var from = StartOf(axis, unit > 0 ? 0 : Math.Max(surplus, 0));
        for (var i = 0; i < Members.Count; i++)
        {
            var member = Members[Reverse ? Members.Count - 1 - i : i];
            var wish = WishOf(member, axis);
            var size = float.Lerp(wish.Least, wish.Preferred, part) + (unit * wish.Share);
            PlaceIn(member, axis, from, size);
            from += size + Spacing;
        }
    }

    private void PlaceAcross(Axis axis)
    {
        var room = RoomAlong(axis);
        foreach (var member in Members)
        {
            var wish = WishOf(member, axis);
            var size = wish.Share > 0 ? Math.Max(room, wish.Least) : Math.Clamp(room, wish.Least, wish.Preferred);
            PlaceIn(member, axis, StartOf(axis, room - size), size);
        }
    }

    /// <summary>A member that keeps its size stands in its part of the room as <see cref="LayoutGroup.Alignment"/> says.</summary>
    private void PlaceIn(UiRect member, Axis axis, float from, float size)
    {
        if (Controls(axis))
        {
            Place(member, axis, from, size);
            return;
        }

        var aligned = axis == Axis.Horizontal ? Alignment.X : 1 - Alignment.Y;
        Place(member, axis, from + ((size - member.Size[(int)axis]) * aligned), null);
    }

    private Wish WishOf(UiRect member, Axis axis)
    {
        var size = member.Size[(int)axis];
        var wish = Controls(axis) ? Layout.WishOf(member, axis) : new Wish(size, size, 0);
        var expands = axis == Axis.Horizontal ? ExpandWidth : ExpandHeight;
        return expands ? wish with { Share = Math.Max(wish.Share, 1) } : wish;
    }

    private bool Controls(Axis axis) => axis == Axis.Horizontal ? ControlWidth : ControlHeight;

    private float GapsBetween(int count) => Math.Max(count - 1, 0) * Spacing;
}
