using System.Numerics;
using Engine;

namespace Vesk.SaveHuman;

/// <summary>A line that the player draws. When it is done, it becomes a thing that falls.</summary>
public sealed class LineA_SaveHuman : Component
{
    public LineRenderer lineRenderer = null!;
    public PolygonCollider2D edgeCollider = null!;
    public Body2D rigidBody = null!;
    public float pointsMinDistance = 0.1f;
    public float pointsMaxDistance = 0.3f;

    [NotStored]
    public List<Vector2> points = [];

    public int pointCount => points.Count;

    public float circleColliderRadius { get; private set; }

    /// <summary>Whether a circle on its way would meet anything.</summary>
    public static bool CircleCast(Vector2 pos, float width, Vector2 orgin, float distance, int layer)
    {
        var hit = Physics2D.Sweep(Area2D.Circle(pos, width), orgin, float.MaxValue);
        Log.Info($"pos{pos} width{width} orgin{orgin} distance{distance} layer{layer} hit{hit?.Collider}");
        return hit != null;
    }

    /// <summary>Adds a point, unless it is too near to the last one or too far from it.</summary>
    public void AddPoint(Vector2 newPoint)
    {
        if (pointCount > 0)
        {
            var distance = Vector2.Distance(newPoint, GetLastPoint());
            if (distance > pointsMaxDistance || distance < pointsMinDistance)
                return;
        }

        points.Add(newPoint);
        lineRenderer.Points.Add(new Vector3(newPoint, 0));
    }

    public Vector2 GetLastPoint() => points[^1];

    public void SetLineWidth(float width)
    {
        lineRenderer.SetWidths(width, width);
        circleColliderRadius = width * 0.5f;
    }

    public void SetLineColor(Gradient gradient) => lineRenderer.Colors = gradient;

    public void SetPointsMinDistance(float d) => pointsMinDistance = d;

    public void UsePhysics(bool on)
    {
        if (on)
            GetLineCollider();
        rigidBody.Type = on ? BodyType.Dynamic : BodyType.Kinematic;
    }

    /// <summary>A point, moved by half of the line's width to the right of the way to the next one.</summary>
    public Vector2 Cross(Vector2 next, Vector2 point)
    {
        if (next == point)
            return point;

        var way = Vector2.Normalize(next - point);
        var width = lineRenderer.Widths.Keys.Count == 0 ? lineRenderer.Width : lineRenderer.Width * lineRenderer.Widths.At(0);
        return point + (new Vector2(way.Y, -way.X) * width / 2);
    }

    /// <summary>Gives the collider the line's outline: along its right side, and back along its left.</summary>
    public void GetLineCollider()
    {
        var count = pointCount;
        if (count == 0)
            return;

        var outline = new Vector2[2 * count];
        for (var i = 0; i < count - 1; i++)
        {
            outline[i] = Cross(points[i + 1], points[i]);
            outline[count + i] = Cross(points[count - 2 - i], points[count - 1 - i]);
        }

        outline[count - 1] = points[^1];
        outline[^1] = points[0];
        edgeCollider.Points = [.. outline];
    }
}
