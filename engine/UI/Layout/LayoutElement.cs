using System.Numerics;

namespace Engine;

/// <summary>Says by hand what its object wishes of the layouts around it, width and height. Negative numbers say nothing.</summary>
public sealed class LayoutElement : LayoutPart, ILayoutElement
{
    [Stored]
    public Vector2 Least
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    [Stored]
    public Vector2 Preferred
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    /// <summary>Its share of the room that is left over.</summary>
    [Stored]
    public Vector2 Share
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    /// <summary>Whether layouts leave it where it is.</summary>
    [Stored]
    public bool IgnoreLayout
    {
        get;
        set => Change(ref field, value);
    }

    [Stored]
    public int LayoutPriority
    {
        get;
        set => Change(ref field, value);
    } = 1;

    public Wish WishFor(Axis axis) => new(Least[(int)axis], Preferred[(int)axis], Share[(int)axis]);
}
