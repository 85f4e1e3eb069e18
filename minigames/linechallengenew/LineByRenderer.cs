using System.Numerics;
using Engine;

namespace LineChallengeNew;

/// <summary>The path as a thing in the world: once it is complete, it falls, and others bump into it.</summary>
[Needs(typeof(LineRenderer))]
[Needs(typeof(Body2D))]
[Needs(typeof(PolygonCollider2D))]
public sealed class LineByRenderer : LineBase
{
    public Color lineColor = Color.White;
    public float lineThickness = 1;

    private readonly List<Vector3> points = [];
    private LineRenderer line = null!;
    private Body2D body = null!;

    public override void InitLine()
    {
        points.Clear();
        line.Points.Clear();
        line.SetColors(lineColor, lineColor);
        line.SetWidths(lineThickness, lineThickness);

        body.Simulated = false;
        body.Velocity = Vector2.Zero;
        Transform.Position = Vector3.Zero;
        Transform.Rotation = Quaternion.Identity;
    }

    public override void AddPoint(Vector3 point)
    {
        points.Add(point);
        line.Points.Clear();
        line.Points.AddRange(points);
    }

    /// <summary>What has been drawn stays to be seen until the next line begins.</summary>
    public override void ClearPoint() => points.Clear();

    public override void StartGame()
    {
        Get<PolygonCollider2D>().Points = FindOutline();
        body.Continuous = true;
        body.Simulated = true;
    }

    protected override void OnStart()
    {
        line = Get<LineRenderer>();
        body = Get<Body2D>();
        InitLine();
    }

    /// <summary>A closed band around the line: back along one side, then on along the other.</summary>
    private List<Vector2> FindOutline()
    {
        var outline = new List<Vector2>();
        for (var i = 0; i + 1 < points.Count; i++)
        {
            var side = SideOf(Flat(points[i + 1]) - Flat(points[i])) * lineThickness / 2;
            Add(points[i], side);
            if (i + 2 == points.Count)
                Add(points[i + 1], side);
        }

        return outline;

        void Add(Vector3 point, Vector2 side)
        {
            outline.Insert(0, Flat(point) - side);
            outline.Add(Flat(point) + side);
        }
    }
}
