using System.Numerics;

namespace CrowdRope;

public static class Tools
{
    /// <summary>Points of an ellipse that lies flat, from its side at x on.</summary>
    /// <param name="density">The degrees from one to the next.</param>
    /// <param name="angle">Where it ends; there is no point there.</param>
    public static List<Vector3> GetGraphPath(Vector3 center, float minorAxis, float majorAxix, float density, float angle)
    {
        var points = new List<Vector3>();
        for (var i = 0; i * density < angle; i++)
        {
            var (sin, cos) = MathF.SinCos(i * density * MathF.PI / 180);
            points.Add(center + new Vector3(cos * minorAxis, 0, sin * majorAxix));
        }

        return points;
    }
}
