using System.Numerics;

namespace Engine;

// Its stretches, from one attachment to the next. When they are taut, they pull the attached bodies.
public sealed partial class ParticleRope
{
    private const float Slack = 0.002f; // of its length, before it pulls straight
    private const float Recovery = 2; // how fast it draws bodies in when it is longer than it is to be
    private const float FastestWinding = 10; // at which they follow when it is made shorter

    private readonly List<(int From, int To)> stretches = [];
    private float[] straightPulls = []; // in this part of the step, by the particle where a stretch begins
    private float[] straightLengths = []; // as the step began, by the same
    private float woundIn; // since the last step
    private float shortening; // how much shorter a straight line may get in this one

    /// <summary>To be called as a step begins, when it is known what holds the rope.</summary>
    private void FindStretches(float seconds)
    {
        shortening = (Recovery * seconds) + MathF.Min(woundIn, FastestWinding * seconds);
        woundIn = 0;
        stretches.Clear();
        var last = -1;
        for (var i = 0; i < count; i++)
        {
            if (held[i] != null)
            {
                if (last >= 0)
                    stretches.Add((last, i));
                last = i;
            }

            if (isCut[i])
                last = -1;
        }

        foreach (var (from, to) in stretches)
        {
            straightLengths[from] = FindStraight(from, to, out _, out _);
            if ((hasLoad && Compliance == 0) || Leans(from) || Leans(to))
                Spread(from, to, straightLengths[from]);
        }
    }

    /// <summary>Lets the pieces of a stretch get as long as its straight line: light particles can't help it.</summary>
    private void Spread(int from, int to, float distance) => Array.Fill(pieces, MathF.Max(Piece, distance / (to - from)), from, to - from);

    /// <summary>Whether it is held by a body that may be kept from going along.</summary>
    private bool Leans(int i) => held[i]?.Pulled is { Touches: true };

    /// <summary>
    /// Between two attachments a taut rope is a straight line from touch to touch. When that line is longer than the rope, the
    /// attached bodies are pulled directly: a heavy load then doesn't hang on a thousand light particles.
    /// </summary>
    private void PullStraight(float seconds)
    {
        foreach (var (from, to) in stretches)
            PullStraight(from, to, seconds);
        for (var i = 0; i < count; i++)
        {
            if (held[i] == null)
                continue;

            KeepNear(i, -1);
            KeepNear(i, 1);
        }
    }

    private float FindStraight(int from, int to, out int first, out int last)
    {
        (first, last) = (-1, from);
        var (corner, distance) = (from, 0f);
        for (var i = from + 1; i <= to; i++)
        {
            if (i < to && !touching[i])
                continue;

            distance += Vector3.Distance(positions[corner], positions[i]);
            first = first < 0 ? i : first;
            last = i < to ? i : last;
            corner = i;
        }

        return distance;
    }

    private void PullStraight(int from, int to, float seconds)
    {
        var distance = FindStraight(from, to, out var first, out var last);
        Spread(from, to, distance);
        var tooLong = distance - (Piece * (to - from) * (1 + Slack));
        var (atStart, atEnd) = (positions[first] - positions[from], positions[last] - positions[to]);
        if ((tooLong <= 0 && straightPulls[from] == 0) || atStart.LengthSquared() < 1e-12f || atEnd.LengthSquared() < 1e-12f)
            return;

        (atStart, atEnd) = (Vector3.Normalize(atStart), Vector3.Normalize(atEnd));
        var yield = Yield(from, atStart, atStart) + Yield(to, atEnd, atEnd);
        if (yield < 1e-9f)
            return;

        // A bit of softness, the less, the heavier the load, lets several ropes agree that can't all reach.
        var elasticity = (held[from]!.Compliance + held[to]!.Compliance + (Compliance * (to - from))) / (seconds * seconds);
        var softness = (yield * 5) + elasticity;

        // If something is in a load's way, the rope doesn't draw it as fast as it would have to, but is strained as if it did.
        // An elastic one draws softly by itself.
        var pull = PullFor(MathF.Min(tooLong, distance - straightLengths[from] + (shortening * (1 + (elasticity / yield)))));
        var strained = straightPulls[from] == 0 ? PullFor(tooLong) : pull;
        for (var i = from; i < to; i++)
            strain[i] += strained / seconds;
        straightPulls[from] += pull;
        PullBody(from, atStart * pull, seconds);
        PullBody(to, atEnd * pull, seconds);

        float PullFor(float tooLong) => MathF.Max((tooLong - (softness * straightPulls[from])) / (yield + softness), -straightPulls[from]);
    }

    private void PullBody(int i, Vector3 pull, float seconds)
    {
        Push(i, pull, seconds);
        if (held[i]!.Pulled is { } body)
            body.Hangs = true;
    }

    /// <summary>No particle is farther from an attached one than the rope between them is long.</summary>
    private void KeepNear(int fixedOne, int direction)
    {
        if (Compliance > 0)
            return;

        var most = 0f;
        for (var i = fixedOne + direction; i >= 0 && i < count && held[i] == null && !isCut[Math.Min(i, i - direction)]; i += direction)
        {
            most += pieces[Math.Min(i, i - direction)] * (1 + Slack);
            var way = positions[i] - positions[fixedOne];
            var distance = way.Length();
            if (distance > most)
                positions[i] -= way * ((distance - most) / distance);
        }
    }
}
