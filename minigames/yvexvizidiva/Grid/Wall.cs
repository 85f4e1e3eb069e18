using System.Numerics;
using Engine;

namespace YvexViziDiva;

/// <summary>A solid block. It has an outline where no other one joins it.</summary>
public sealed class Wall : FixedNode
{
    private const float Width = 0.04f;
    private const float Front = -3.01f;
    private const float Back = 7.01f;
    private static readonly Vector3 frontCorner = new(-0.5f, -0.48f, Front);
    private static readonly Vector3 backCorner = new(-0.52f, -0.48f, Back);
    private static readonly Vector3 middleCorner = new(-0.52f, -0.48f, 0);

    /// <summary>Where the edges begin that lead from front to back, each between a side and the next.</summary>
    private static readonly Vector2[] corners = [new(-0.01f, 0), new(-0.01f, 1), new(1.01f, 1), new(1.01f, 0)];

    /// <summary>What a line is copied from; without it, there is no outline.</summary>
    public LineRenderer? line;

    /// <summary>Shown where one can stand on it. Nothing grows below spikes.</summary>
    public SceneObject? top;

    /// <summary>Whether each side is free: below, left, above, right.</summary>
    [NotStored]
    public bool[] nearbyStateArr = new bool[Cell.Directions.Length];

    private bool isDrawn;

    public void UpdateNearbyState()
    {
        for (var side = 0; side < nearbyStateArr.Length; side++)
            nearbyStateArr[side] = Grid.Find(gridIndex + Cell.Directions[side]) is not Wall;
    }

    public void DrawLine()
    {
        if (isDrawn)
            return;

        isDrawn = true;
        UpdateNearbyState();
        if (top != null)
            top.Active = Grid.Find(gridIndex + Cell.Up) is not (Wall or Dici);
        for (var side = 0; line != null && side < nearbyStateArr.Length; side++)
            if (nearbyStateArr[side])
                DrawSide(line, side);
    }

    private void DrawSide(LineRenderer template, int side)
    {
        Outline.DrawEdge(template, Object, frontCorner, side, Width);
        Outline.DrawEdge(template, Object, backCorner, side, Width);
        if (!nearbyStateArr[(side + 1) % nearbyStateArr.Length])
            return;

        var corner = corners[side];
        Outline.Draw(template, Object, middleCorner, new Vector3(corner, -3.06f), new Vector3(corner.X, corner.Y + 0.001f, Back), Width);
    }
}
