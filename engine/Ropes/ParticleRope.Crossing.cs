using System.Numerics;

namespace Engine;

// How it meets other ropes.
public sealed partial class ParticleRope
{
    internal void ListPieces(List<RopeCrossings.Piece> pieces, float seconds)
    {
        var pulled = 0f; // what holds a rope may jerk it along
        foreach (var grip in held)
            pulled = grip != null ? MathF.Max(pulled, Vector3.Distance(grip.From, grip.To)) : pulled;
        for (var i = 0; i < count - 1; i++)
        {
            if (isCut[i])
                continue;

            var reach = new Vector3(Radius + pulled + (MathF.Max(velocities[i].Length(), velocities[i + 1].Length()) * seconds));
            pieces.Add(new(this, i, Vector3.Min(positions[i], positions[i + 1]) - reach, Vector3.Max(positions[i], positions[i + 1]) + reach));
        }
    }

    /// <summary>Pushes two pieces apart, to the sides on which they were before.</summary>
    internal static void KeepApart(ParticleRope a, int i, ParticleRope b, int j)
    {
        var thickness = a.Radius + b.Radius;
        var way = FindWay(a.positions, i, b.positions, j, out var s, out var t);
        var distance = way.Length();
        if (distance < thickness * 2)
        {
            a.GoRound(i);
            b.GoRound(j);
        }

        if (distance >= thickness && distance >= Vector3.Distance(a.before[i], a.positions[i]) + Vector3.Distance(b.before[j], b.positions[j]))
            return;

        var wayBefore = FindWay(a.before, i, b.before, j, out _, out _);
        var haveCrossed = Vector3.Dot(way, wayBefore) < 0;
        if (distance >= thickness && !haveCrossed)
            return;

        var normal = distance > 1e-6f && !haveCrossed ? way / distance : wayBefore.LengthSquared() > 1e-12f ? Vector3.Normalize(wayBefore) : Vector3.UnitZ;
        var depth = thickness - Vector3.Dot(way, normal);
        var (a0, a1, b0, b1) = (a.LooseAt(i) * (1 - s), a.LooseAt(i + 1) * s, b.LooseAt(j) * (1 - t), b.LooseAt(j + 1) * t);
        var yield = (a0 * (1 - s)) + (a1 * s) + (b0 * (1 - t)) + (b1 * t);
        if (yield < 1e-9f)
            return;

        // They rub on each other, too.
        var slide = Vector3.Lerp(b.positions[j] - b.before[j], b.positions[j + 1] - b.before[j + 1], t)
            - Vector3.Lerp(a.positions[i] - a.before[i], a.positions[i + 1] - a.before[i + 1], s);
        slide -= normal * Vector3.Dot(slide, normal);
        var length = slide.Length();
        var push = normal * depth;
        if (length > 1e-9f)
            push -= slide * MathF.Min(1, (a.Friction + b.Friction) / 2 * depth / length);

        push /= yield;
        a.positions[i] -= push * a0;
        a.positions[i + 1] -= push * a1;
        b.positions[j] += push * b0;
        b.positions[j + 1] += push * b1;
    }

    /// <summary>A rope that carries something goes round others as round a solid, else light particles would have to bear the load.</summary>
    private void GoRound(int piece)
    {
        if (hasLoad)
            touching[piece] = touching[piece + 1] = true;
    }

    private float LooseAt(int i) => held[i] == null ? lightness : 0;

    /// <summary>The shortest way from one piece to another, and where on them it begins and ends.</summary>
    private static Vector3 FindWay(Vector3[] a, int i, Vector3[] b, int j, out float s, out float t)
    {
        var (first, second, between) = (a[i + 1] - a[i], b[j + 1] - b[j], a[i] - b[j]);
        var (aa, bb, ab) = (first.LengthSquared(), second.LengthSquared(), Vector3.Dot(first, second));
        var (ac, bc) = (Vector3.Dot(first, between), Vector3.Dot(second, between));
        var across = (aa * bb) - (ab * ab);
        s = across > 1e-12f ? Math.Clamp(((ab * bc) - (ac * bb)) / across, 0, 1) : 0.5f;
        t = bb > 1e-12f ? ((ab * s) + bc) / bb : 0;
        if (t is < 0 or > 1)
        {
            t = Math.Clamp(t, 0, 1);
            s = aa > 1e-12f ? Math.Clamp(((ab * t) - ac) / aa, 0, 1) : 0;
        }

        return b[j] + (second * t) - (a[i] + (first * s));
    }
}
