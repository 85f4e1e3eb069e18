using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>An image that can be touched only inside the polygon on its object; without one, nowhere.</summary>
public class IrregularImage : Image, IRaycastFilter
{
    [NotStored]
    public PolygonCollider2D? polygon;

    /// <summary>The size of the canvas for which it was drawn.</summary>
    [NotStored]
    public Vector2 referenceRes;

    /// <summary>The polygon's units in one of the canvas.</summary>
    [NotStored]
    public float invScale = 1;

    public bool Accepts(Vector2 screenPoint) =>
        polygon != null && UiRect.LocalPoint(screenPoint) is { } point && IsInside(polygon.Points, point * invScale);

    protected override void OnStart()
    {
        polygon = Find<PolygonCollider2D>();
        var scaler = Find<CanvasScaler>(In.Parents);
        referenceRes = scaler != null ? scaler.ReferenceSize : new Vector2(Screen.Width, Screen.Height);
        if (scaler != null)
            invScale = 1 / scaler.ReferencePixelsPerUnit;
    }

    /// <summary>Whether a line from the point to the right crosses an odd number of edges.</summary>
    private static bool IsInside(List<Vector2> corners, Vector2 point)
    {
        var isInside = false;
        for (var i = 0; i < corners.Count; i++)
        {
            var (a, b) = (corners[i], corners[(i + 1) % corners.Count]);
            if ((a.Y <= point.Y) != (b.Y <= point.Y) && point.X < a.X + ((point.Y - a.Y) * (b.X - a.X) / (b.Y - a.Y)))
                isInside = !isInside;
        }

        return isInside;
    }
}
