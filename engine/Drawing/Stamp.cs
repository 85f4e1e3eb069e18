using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Paints outlines into textures, white and with smooth edges.</summary>
internal static class Stamp
{
    private const int Lines = 4; // in each row of pixels

    private static readonly List<float> crossings = [];
    private static float[] cover = [];

    /// <param name="outline">In pixels from the lower left corner.</param>
    public static void Paint(Texture texture, List<Vector2> outline)
    {
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var point in outline)
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        var (first, end) = ((int)Math.Clamp(min.Y, 0, texture.Height), (int)Math.Clamp(MathF.Ceiling(max.Y), 0, texture.Height));
        if (first >= end || max.X <= 0 || min.X >= texture.Width)
            return;

        var (left, right) = ((int)MathF.Max(min.X, 0), (int)MathF.Min(MathF.Ceiling(max.X), texture.Width));
        if (cover.Length < texture.Width)
            cover = new float[texture.Width];
        for (var y = first; y < end; y++)
        {
            Array.Clear(cover, left, right - left);
            for (var line = 0; line < Lines; line++)
                CoverLine(outline, y + ((line + 0.5f) / Lines), texture.Width);
            Write(MemoryMarshal.Cast<byte, uint>(texture.Pixels.AsSpan())[((texture.Height - 1 - y) * texture.Width)..], left, right);
        }

        texture.MarkChanged(texture.Height - end, end - first);
    }

    private static void CoverLine(List<Vector2> outline, float y, int width)
    {
        crossings.Clear();
        var last = outline[^1];
        foreach (var point in outline)
        {
            if (last.Y <= y != point.Y <= y)
                crossings.Add(last.X + ((point.X - last.X) * (y - last.Y) / (point.Y - last.Y)));
            last = point;
        }

        crossings.Sort();
        for (var i = 1; i < crossings.Count; i += 2)
            CoverSpan(Math.Clamp(crossings[i - 1], 0, width), Math.Clamp(crossings[i], 0, width));
    }

    private static void CoverSpan(float from, float to)
    {
        var (first, last) = ((int)from, (int)to);
        if (first == last)
        {
            if (first < cover.Length)
                cover[first] += to - from;
            return;
        }

        cover[first] += first + 1 - from;
        for (var x = first + 1; x < last; x++)
            cover[x]++;
        if (last < cover.Length)
            cover[last] += to - last;
    }

    private static void Write(Span<uint> row, int left, int right)
    {
        for (var x = left; x < right; x++)
        {
            var opacity = (uint)MathF.Round(Math.Min(cover[x] / Lines, 1) * 255);
            if (opacity > row[x] >> 24)
                row[x] = (opacity << 24) | 0xffffff;
        }
    }
}
