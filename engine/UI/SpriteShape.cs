using System.Numerics;

namespace Engine;

/// <summary>The ways in which a sprite fills a rectangle.</summary>
internal static class SpriteShape
{
    private const int MostTiles = 10_000;

    /// <summary>Corners keep their size; edges and middle are stretched or repeated.</summary>
    /// <param name="unit">The length of one of the sprite's pixels.</param>
    public static void AddNineParts(Shape shape, Rect place, Sprite sprite, float unit, bool isTiled, bool fillCenter, Color color)
    {
        Span<Vector2> points = stackalloc Vector2[4];
        Span<Vector2> uvs = stackalloc Vector2[4];
        Slice(place, sprite, unit, points, uvs);

        var tile = ((sprite.Size * sprite.PixelsPerUnit) - new Vector2(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W)) * unit;
        var tiles = isTiled ? (points[2] - points[1]) / tile : Vector2.One;
        if (!(tiles.X * tiles.Y <= MostTiles))
            tiles = Vector2.One;

        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (fillCenter || row != 1 || column != 1)
                    AddTiles(
                        shape,
                        new Vector2(points[column].X, points[row].Y),
                        new Vector2(points[column + 1].X, points[row + 1].Y),
                        new Vector2(uvs[column].X, uvs[row].Y),
                        new Vector2(uvs[column + 1].X, uvs[row + 1].Y),
                        new Vector2(column == 1 ? tiles.X : 1, row == 1 ? tiles.Y : 1),
                        color);
    }

    /// <summary>The part between two values, from 0 to 1, along an axis.</summary>
    public static void AddStrip(Shape shape, Rect place, Rect uv, Axis axis, float from, float to, Color color)
    {
        var (min, max) = axis == Axis.Horizontal
            ? (new Vector2(from, 0), new Vector2(to, 1))
            : (new Vector2(0, from), new Vector2(1, to));
        AddQuad(shape, place.Min + (min * place.Size), place.Min + (max * place.Size), uv.Min + (min * uv.Size), uv.Min + (max * uv.Size), color);
    }

    /// <summary>A slice of a pie.</summary>
    /// <param name="center">In fractions of the rectangle: its middle, a corner or the middle of an edge.</param>
    /// <param name="start">Where it begins, in degrees counterclockwise from the right; a multiple of 45.</param>
    /// <param name="sweep">How far it goes, negative for clockwise.</param>
    public static void AddPie(Shape shape, Rect place, Rect uv, Vector2 center, float start, float sweep, Color color)
    {
        var hub = AddPoint(shape, place, uv, center, color);
        var last = AddPoint(shape, place, uv, Rim(center, start), color);
        for (var gone = 0f; gone < Math.Abs(sweep);)
        {
            gone = Math.Min(gone + 45, Math.Abs(sweep)); // so that no corner of the rectangle is left out
            var next = AddPoint(shape, place, uv, Rim(center, start + MathF.CopySign(gone, sweep)), color);
            shape.AddTriangle(hub, last, next);
            last = next;
        }
    }

    /// <summary>The point of the edge in that direction. The corners lie at 45 degrees, whatever the shape.</summary>
    private static Vector2 Rim(Vector2 center, float degrees)
    {
        var (y, x) = MathF.SinCos(float.DegreesToRadians(degrees));
        var far = Math.Max(Math.Abs(x), Math.Abs(y));
        (x, y) = (x / far, y / far);
        return center + new Vector2(x * (x > 0 ? 1 - center.X : center.X), y * (y > 0 ? 1 - center.Y : center.Y));
    }

    private static int AddPoint(Shape shape, Rect place, Rect uv, Vector2 point, Color color) =>
        shape.AddCorner(new Vector3(place.Min + (point * place.Size), 0), uv.Min + (point * uv.Size), color);

    /// <summary>Finds the lines that cut the rectangle and the sprite into nine parts.</summary>
    private static void Slice(Rect place, Sprite sprite, float unit, Span<Vector2> points, Span<Vector2> uvs)
    {
        var uv = sprite.Uv;
        var pixels = sprite.Size * sprite.PixelsPerUnit;
        var (low, high) = (new Vector2(sprite.Border.X, sprite.Border.Y), new Vector2(sprite.Border.Z, sprite.Border.W));

        // Where there isn't room for both borders, they shrink.
        var room = Vector2.Min(Vector2.Max(place.Size, Vector2.Zero) / Vector2.Max((low + high) * unit, new Vector2(0.0001f)), Vector2.One);
        (points[0], points[1], points[2], points[3]) = (place.Min, place.Min + (low * unit * room), place.Max - (high * unit * room), place.Max);
        (uvs[0], uvs[1], uvs[2], uvs[3]) = (uv.Min, uv.Min + (low / pixels * uv.Size), uv.Max - (high / pixels * uv.Size), uv.Max);
    }

    private static void AddTiles(Shape shape, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Vector2 count, Color color)
    {
        var size = (max - min) / count;
        for (var y = 0; y < count.Y; y++)
            for (var x = 0; x < count.X; x++)
            {
                var part = Vector2.Min(count - new Vector2(x, y), Vector2.One); // the last one may be cut off
                var corner = min + (new Vector2(x, y) * size);
                AddQuad(shape, corner, corner + (part * size), uvMin, uvMin + (part * (uvMax - uvMin)), color);
            }
    }

    private static void AddQuad(Shape shape, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color color)
    {
        if (max.X > min.X && max.Y > min.Y)
            shape.AddQuad(new Rect(min, max - min), new Rect(uvMin, uvMax - uvMin), color);
    }
}
