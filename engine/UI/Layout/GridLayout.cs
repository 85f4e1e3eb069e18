using System.Numerics;

namespace Engine;

/// <summary>Puts its members into rows of cells of one size.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Stored]
    public Vector2 CellSize
    {
        get;
        set => Change(ref field, value);
    } = new(100);

    [Stored]
    public Vector2 Spacing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>How many columns there are; 0 for as many as fit.</summary>
    [Stored]
    public int Columns
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>How many rows there are, if the number of columns isn't given.</summary>
    [Stored]
    public int Rows
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Whether the next member stands beside or below the one before.</summary>
    [Stored]
    public Axis StartAxis
    {
        get;
        set => Change(ref field, value);
    }

    private int ColumnCount => Columns > 0 ? Columns
        : Rows > 0 ? DivideUp(Members.Count, Rows)
        : Math.Max((int)((RoomAlong(Axis.Horizontal) + Spacing.X + 0.001f) / (CellSize.X + Spacing.X)), 1);

    private protected override Wish Measure(Axis axis)
    {
        if (axis == Axis.Vertical)
        {
            var height = LengthOf(DivideUp(Members.Count, ColumnCount), axis);
            return new Wish(height, height);
        }

        var isFree = Columns <= 0 && Rows <= 0;
        var least = LengthOf(isFree ? 1 : ColumnCount, axis);
        return new Wish(least, isFree ? LengthOf((int)MathF.Ceiling(MathF.Sqrt(Members.Count)), axis) : least);
    }

    private protected override void Place(Axis axis)
    {
        var columns = ColumnCount;
        var rows = DivideUp(Members.Count, columns);
        var used = axis == Axis.Horizontal ? Math.Min(columns, Members.Count) : rows;
        var start = StartOf(axis, UiRect.Size[(int)axis] - LengthOf(used, axis));
        for (var i = 0; i < Members.Count; i++)
        {
            var (column, row) = StartAxis == Axis.Horizontal ? (i % columns, i / columns) : (i / rows, i % rows);
            var step = CellSize[(int)axis] + Spacing[(int)axis];
            Place(Members[i], axis, start + ((axis == Axis.Horizontal ? column : row) * step), CellSize[(int)axis]);
        }
    }

    private float LengthOf(int cells, Axis axis) =>
        PaddingOf(axis) + (cells * CellSize[(int)axis]) + (Math.Max(cells - 1, 0) * Spacing[(int)axis]);

    private static int DivideUp(int count, int by) => (count + by - 1) / Math.Max(by, 1);
}
