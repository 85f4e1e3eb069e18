using System.Numerics;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>
/// A line that a finger draws in a flat world. When it is lifted, the line is a body of exactly the shape that is seen, as
/// wide as its <see cref="LineRenderer"/>; a <see cref="Body2D"/> in the template tells how heavy it is.
/// </summary>
[Needs(typeof(LineRenderer))]
[Needs(typeof(Body2D))]
public sealed class DrawnLine : Component
{
    private const int Corners = 6;

    /// <summary>Between its points.</summary>
    public float Step = 0.1f;

    private LineRenderer line = null!;
    private Body2D body = null!;

    /// <summary>How long it is so far.</summary>
    public float Length { get; private set; }

    /// <summary>Draws on to a point of the world.</summary>
    /// <returns>False if the point is too near to the last one to change anything.</returns>
    public bool DrawTo(Vector2 point)
    {
        var place = new Vector3(point, Transform.Position.Z);
        var way = line.Points.Count > 0 ? Vector3.Distance(line.Points[^1], place) : Step;
        if (way < Step)
            return false;

        Length += line.Points.Count > 0 ? way : 0;
        line.Points.Add(place);
        return true;
    }

    /// <summary>Makes it a body, which falls from the next step on. It needs two points.</summary>
    public Body2D Release()
    {
        for (var i = 0; i < line.Points.Count; i++)
            line.Points[i] = Transform.PointToLocal(line.Points[i]);
        line.InWorldSpace = false; // now it moves along
        var edge = Add<EdgeCollider2D>();
        edge.Radius = line.Width / 2;
        edge.Points = [.. line.Points.Select(static point => new Vector2(point.X, point.Y))];
        body.Simulated = true;
        return body;
    }

    protected override void OnCreate()
    {
        (line, body) = (Get<LineRenderer>(), Get<Body2D>());
        (line.InWorldSpace, line.Rounding) = (true, Corners);
        body.Simulated = false;
    }
}
