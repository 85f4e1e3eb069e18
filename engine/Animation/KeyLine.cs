using System.Numerics;

namespace Engine;

internal enum KeyStyle
{
    /// <summary>Runs smoothly through the key, flat at peaks and ends.</summary>
    Smooth,

    /// <summary>Changes its direction at once. Between two corners the line is straight.</summary>
    Corner,

    /// <summary>Holds its value until the next key.</summary>
    Step,

    /// <summary>Runs by the slopes that the key gives.</summary>
    Sloped,
}

/// <param name="SlopeBefore">With <see cref="KeyStyle.Sloped"/> only, as the next one.</param>
internal readonly record struct ClipKey(float Time, Vector4 Value, KeyStyle Style = KeyStyle.Smooth, Vector4 SlopeBefore = default, Vector4 SlopeAfter = default);

/// <summary>A line through keys of up to four numbers. It never swings beyond two smooth keys.</summary>
internal sealed class KeyLine
{
    private readonly ClipKey[] keys; // with all slopes, as changes a second

    /// <param name="loop">The length of a clip that starts over, or 0: then the line ends where it begins.</param>
    public KeyLine(IEnumerable<ClipKey> given, float loop)
    {
        var sorted = given.OrderBy(key => key.Time).ToList();
        keys = loop > 0 && sorted.Count > 1 ? Around(sorted, loop) : [.. sorted];

        var slopes = keys.Select((_, i) => Slope(i)).ToArray();
        for (var i = 0; i < keys.Length; i++)
            if (keys[i].Style == KeyStyle.Smooth)
                keys[i] = keys[i] with { SlopeBefore = slopes[i], SlopeAfter = slopes[i] };
        for (var i = 0; i + 1 < keys.Length; i++)
            BendCorners(ref keys[i], ref keys[i + 1]);

        if (loop > 0 && keys.Length > 1)
            keys = keys[Array.FindLastIndex(keys, key => key.Time <= 0)..(Array.FindIndex(keys, key => key.Time >= loop) + 1)];
    }

    public Vector4 At(float time)
    {
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time)
            next++;
        if (next == 0)
            return keys[0].Value;

        ref readonly var a = ref keys[next - 1];
        if (next == keys.Length || a.Style == KeyStyle.Step)
            return a.Value;

        ref readonly var b = ref keys[next];
        var span = b.Time - a.Time;
        var t = (time - a.Time) / span;
        var rest = 1 - t;
        return (((1 + (2 * t)) * a.Value) + (t * span * a.SlopeAfter)) * (rest * rest)
            + (((3 - (2 * t)) * b.Value) - (rest * span * b.SlopeBefore)) * (t * t);
    }

    /// <summary>The keys of the loops before and after, as far as they bear upon this one.</summary>
    private static ClipKey[] Around(List<ClipKey> keys, float loop)
    {
        if (keys[^1].Time >= keys[0].Time + loop)
            keys.RemoveAt(keys.Count - 1); // the same point as the first

        var all = new List<ClipKey>();
        for (var turn = -1; turn <= 1; turn++)
            foreach (var key in keys)
                all.Add(key with { Time = key.Time + (turn * loop) });
        return [.. all];
    }

    /// <summary>The harmonic mean of both sides; nothing at peaks and ends.</summary>
    private Vector4 Slope(int i)
    {
        if (i == 0 || i == keys.Length - 1)
            return default;

        var (before, after) = (Rise(i - 1), Rise(i));
        var slope = default(Vector4);
        for (var part = 0; part < 4; part++)
            if (before[part] * after[part] > 0)
                slope[part] = 2 * before[part] * after[part] / (before[part] + after[part]);
        return slope;
    }

    private Vector4 Rise(int i) => (keys[i + 1].Value - keys[i].Value) / Math.Max(keys[i + 1].Time - keys[i].Time, 1e-6f);

    /// <summary>Between two corners the line is straight; from a corner to a smooth key it is a parabola.</summary>
    private static void BendCorners(ref ClipKey a, ref ClipKey b)
    {
        var rise = (b.Value - a.Value) / Math.Max(b.Time - a.Time, 1e-6f);
        var (isA, isB) = (a.Style == KeyStyle.Corner, b.Style is KeyStyle.Corner or KeyStyle.Step);
        if (isA)
            a = a with { SlopeAfter = isB ? rise : (2 * rise) - b.SlopeBefore };
        if (isB)
            b = b with { SlopeBefore = isA ? rise : (2 * rise) - a.SlopeAfter };
    }
}
