using System.Numerics;

namespace Engine;

/// <summary>Gives the rectangles right below its object their places, and sizes if it shall.</summary>
public abstract class LayoutGroup : LayoutPart, ILayoutElement
{
    private readonly (int Round, Wish Wish)[] measured = new (int, Wish)[2];

    /// <summary>The room kept free along the edges: left, lower, right and upper one.</summary>
    [Stored]
    public Vector4 Padding
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Where the members stand if there is room left, from (0, 0), the lower left, to (1, 1).</summary>
    [Stored]
    public Vector2 Alignment
    {
        get;
        set => Change(ref field, value);
    } = new(0, 1);

    private protected List<UiRect> Members { get; } = [];

    public Wish WishFor(Axis axis)
    {
        ref var known = ref measured[(int)axis];
        if (!Layout.IsRunning || known.Round != Layout.Round)
        {
            FindMembers();
            known = (Layout.Round, Measure(axis));
        }

        return known.Wish;
    }

    internal void Arrange(Axis axis)
    {
        FindMembers();
        Place(axis);
    }

    private protected abstract Wish Measure(Axis axis);

    private protected abstract void Place(Axis axis);

    private protected float PaddingOf(Axis axis) => axis == Axis.Horizontal ? Padding.X + Padding.Z : Padding.Y + Padding.W;

    private protected float RoomAlong(Axis axis) => UiRect.Size[(int)axis] - PaddingOf(axis);

    /// <summary>How far the first member is from the left or upper edge, if so much room is left over.</summary>
    private protected float StartOf(Axis axis, float surplus) => axis == Axis.Horizontal
        ? Padding.X + (surplus * Alignment.X)
        : Padding.W + (surplus * (1 - Alignment.Y));

    /// <param name="from">The distance from the left or upper edge.</param>
    /// <param name="size">Null to keep its own.</param>
    private protected static void Place(UiRect member, Axis axis, float from, float? size)
    {
        var a = (int)axis;
        var (min, max, delta, offset) = (member.AnchorMin, member.AnchorMax, member.SizeDelta, member.AnchorOffset);
        delta[a] = size ?? member.Size[a];
        min[a] = max[a] = axis == Axis.Horizontal ? 0 : 1;
        offset[a] = axis == Axis.Horizontal
            ? from + (delta[a] * member.Pivot.X)
            : -from - (delta[a] * (1 - member.Pivot.Y));
        (member.AnchorMin, member.AnchorMax, member.SizeDelta, member.AnchorOffset) = (min, max, delta, offset);
    }

    private void FindMembers()
    {
        Members.Clear();
        foreach (var child in Object.Children)
            if (child.Active && child.Transform is UiRect member && !IsIgnored(child))
                Members.Add(member);
    }

    private static bool IsIgnored(SceneObject child)
    {
        var element = child.Find<LayoutElement>();
        return element != null && element.IgnoreLayout && element.IsRunning;
    }
}
