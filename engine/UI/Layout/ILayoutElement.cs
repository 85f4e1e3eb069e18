namespace Engine;

public enum Axis
{
    Horizontal,
    Vertical,
}

/// <summary>The size that something needs, the one that it likes, and its share of what is left over. A negative one says nothing.</summary>
public readonly record struct Wish(float Least = 0, float Preferred = 0, float Share = -1);

/// <summary>
/// A component that knows how large its object should be: <see cref="ContentSize"/> and the layouts ask it. When the
/// answer changes, it calls <see cref="UiRect.SetLayoutDirty"/>.
/// </summary>
public interface ILayoutElement
{
    /// <summary>Of several on an object, the one with the highest number that says something counts; of equal ones, the largest wish.</summary>
    int LayoutPriority => 0;

    /// <summary>All widths are settled before the first height is asked, so that it may depend on the width.</summary>
    Wish WishFor(Axis axis);
}
