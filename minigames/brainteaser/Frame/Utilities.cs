using System.Numerics;
using Engine;

namespace VeskBrainTeaser.SampleFrame02.Scripts.Utilities.Utilities;

public static class Utilities
{
    /// <summary>Where the pointer is in the world.</summary>
    public static Vector3 GetWorldMousePos(Camera? camera = null) => ScreenToWorldPos(new Vector3(Input.Pointer, 0), camera);

    /// <param name="pos">Its z is the distance before the camera.</param>
    public static Vector3 ScreenToWorldPos(Vector3 pos, Camera? camera = null)
    {
        var seeing = camera != null ? camera : Camera.Main;
        return seeing != null ? seeing.ScreenToWorld(new Vector2(pos.X, pos.Y), pos.Z) : Vector3.Zero;
    }

    public static Vector3 WorldToScreenPos(Vector3 pos, Camera? camera = null)
    {
        var seeing = camera != null ? camera : Camera.Main;
        return seeing != null ? seeing.WorldToScreen(pos) : Vector3.Zero;
    }

    /// <summary>Whether two lines cross or touch each other, and where.</summary>
    public static bool LineIntersect(Vector3 srcStart, Vector3 srcEnd, Vector3 dstStart, Vector3 dstEnd, out Vector3 intersection)
    {
        intersection = Vector3.Zero;
        var (source, target) = (srcEnd - srcStart, dstEnd - dstStart);
        if (Vector3.Dot(Vector3.Cross(dstStart - srcStart, source), Vector3.Cross(dstEnd - srcStart, source)) > 0
            || Vector3.Dot(Vector3.Cross(srcStart - dstStart, target), Vector3.Cross(srcEnd - dstStart, target)) > 0)
            return false;

        var direction = Vector3.Normalize(target);
        var (first, second) = (Foot(srcStart), Foot(srcEnd));
        var (before, after) = (Vector3.Distance(srcStart, first), Vector3.Distance(srcEnd, second));
        intersection = before + after > 0 ? Vector3.Lerp(first, second, before / (before + after)) : first;
        return true;

        Vector3 Foot(Vector3 point) => dstStart + (direction * Vector3.Dot(point - dstStart, direction));
    }

    /// <summary>Turns a vector clockwise.</summary>
    public static Vector3 RotateZ(Vector3 src, float deg)
    {
        var (sin, cos) = MathF.SinCos(deg * MathF.PI / 180);
        return new Vector3((src.X * cos) + (src.Y * sin), (src.Y * cos) - (src.X * sin), src.Z);
    }

    /// <summary>Whether two points are farther apart than that.</summary>
    public static bool CompareDistance(Vector3 start, Vector3 end, float distance) => Vector3.DistanceSquared(start, end) > distance * distance;

    /// <summary>Carries a number over from one range to another.</summary>
    public static float Remap(float src, float from1, float to1, float from2, float to2) => ((src - from1) / (to1 - from1) * (to2 - from2)) + from2;
}

public static class Utilities2D
{
    private static readonly float sameDistance = 1e-10f; // squared

    /// <summary>Lays a bar from one point to another.</summary>
    /// <param name="stdLength">Its length, upright, at its usual size.</param>
    public static void VectorStretch(Vector3 start, Vector3 end, Transform transform, float stdLength)
    {
        if (stdLength == 0)
        {
            Log.Error("length is zero");
            return;
        }

        transform.LocalScale = new Vector3(1, Vector3.Distance(start, end) / stdLength, 1);
        transform.Angles = VectorRotate(end - start);
        transform.Position = (start + end) / 2;
    }

    /// <summary>How something upright has to be turned to point there.</summary>
    public static Vector3 VectorRotate(Vector3 dir)
    {
        var up = dir == Vector3.Zero ? 0 : Vector3.Normalize(dir).Y;
        var angle = MathF.Acos(Math.Clamp(up, -1, 1)) * 57.29578f;
        return new Vector3(0, 0, dir.X <= 0 ? angle : -angle);
    }

    /// <param name="rect">Its x and y are its middle.</param>
    public static bool RectContains(Rect rect, Vector3 point) =>
        MathF.Abs(point.X - rect.X) <= rect.Width / 2 && MathF.Abs(point.Y - rect.Y) <= rect.Height / 2;

    /// <summary>The size of one of the two parts into which a straight cut divides a rectangle; 0 if it doesn't go right through.</summary>
    /// <param name="rect">Its x and y are its middle.</param>
    /// <param name="intersectPos">Where the cut meets the edges.</param>
    public static float DividedRectArea(Rect rect, Vector3 start, Vector3 end, out Vector3[] intersectPos)
    {
        intersectPos = new Vector3[2];
        if (RectContains(rect, start) || RectContains(rect, end))
            return 0;

        var (width, height) = (rect.Width, rect.Height);
        var (left, right) = (rect.X - (width / 2), rect.X + (width / 2));
        var (bottom, top) = (rect.Y - (height / 2), rect.Y + (height / 2));
        Vector3 topLeft = new(left, top, 0), topRight = new(right, top, 0), bottomRight = new(right, bottom, 0), bottomLeft = new(left, bottom, 0);
        var written = 0;
        var onLeft = Meet(bottomLeft, topLeft, intersectPos);
        var onTop = Meet(topLeft, topRight, intersectPos);
        var onRight = Meet(topRight, bottomRight, intersectPos);
        var onBottom = Meet(bottomRight, bottomLeft, intersectPos);

        return (onTop, onBottom, onLeft, onRight) switch
        {
            (null, null, null, null) => 0,
            ({ } t, { } b, _, _) => height * (t + width - b) / 2,
            ({ } t, _, { } l, _) => t * (height - l) / 2,
            ({ } t, _, _, var r) => (r ?? 0) * (width - t) / 2,
            (_, { } b, null, var r) => (height * width) - (b * (height - (r ?? 0)) / 2),
            (_, { } b, { } l, _) => (height * width) - (l * (width - b) / 2),
            (_, _, var l, var r) => width * ((r ?? 0) + height - (l ?? 0)) / 2,
        };

        float? Meet(Vector3 from, Vector3 to, Vector3[] points)
        {
            if (!Utilities.LineIntersect(start, end, from, to, out var point))
                return null;

            if (written < points.Length && !Array.Exists(points, known => Vector3.DistanceSquared(known, point) < sameDistance))
                points[written++] = point;
            return Vector3.Distance(point, from);
        }
    }
}
