using System.Numerics;
using Engine;

namespace YvexViziDiva;

/// <summary>Draws the edges of blocks as lines, each a copy of a template.</summary>
internal static class Outline
{
    /// <summary>The edges of a cell from its lower left corner, in the order of <see cref="Cell.Directions"/>.</summary>
    private static readonly (Vector3 From, Vector3 To)[] edges =
    [
        (new(0, 0, 0), new(1, 0, 0)),
        (new(0, 0, 0), new(0, 1, 0)),
        (new(0, 1, 0), new(1, 1, 0)),
        (new(1, 1, 0), new(1, 0, 0)),
    ];

    public static LineRenderer DrawEdge(LineRenderer template, SceneObject parent, Vector3 place, int side, float width) =>
        Draw(template, parent, place, edges[side].From, edges[side].To, width);

    public static LineRenderer Draw(LineRenderer template, SceneObject parent, Vector3 place, Vector3 from, Vector3 to, float width)
    {
        var line = Scene.Create(template, parent);
        line.Object.Active = true;
        line.Transform.LocalPosition = place;
        line.SetWidths(width, width);
        line.Points = [from, to];
        return line;
    }
}
