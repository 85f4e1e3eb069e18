using System.Numerics;

namespace Engine;

/// <summary>Changes up to four numbers from what they are to what they shall be.</summary>
internal class Motion(object? target, Func<Vector4> get, Action<Vector4> set, Vector4 goal, float duration) : Tween(target, duration)
{
    private Vector4 start;
    private Vector4 way;
    private Vector4 shown; // how far from the start

    internal override IEnumerable<Delegate?> Calls => [.. base.Calls, get, set];

    internal override void Forget()
    {
        base.Forget();
        (get, set) = (static () => default, static _ => { });
    }

    private protected override void Begin()
    {
        start = get();
        way = IsRelative ? goal : goal - start;
        shown = default;
        if (IsBySpeed)
            Duration = TimeFor(way.Length());
    }

    private protected override void Place(float part, int added)
    {
        var moved = Offset(part, way) + (way * added);
        set(IsBlended ? get() + moved - shown : start + moved);
        shown = moved;
    }

    private protected virtual Vector4 Offset(float part, Vector4 way) => way * part;
}

/// <summary>Swings about the place where it began, and comes to rest there.</summary>
internal sealed class Swing : Motion
{
    private readonly float swings;
    private readonly float elasticity;

    /// <param name="strength">How far it goes at first.</param>
    /// <param name="elasticity">How far it swings to the other side: 1 as far as to this one, 0 not at all.</param>
    public Swing(object target, Func<Vector3> get, Action<Vector3> set, Vector3 strength, float duration, float swings, float elasticity)
        : base(target, () => new Vector4(get(), 0), value => set(value.AsVector3()), new Vector4(strength, 0), duration)
    {
        (this.swings, this.elasticity) = (swings, elasticity);
        Relative().Blended().Ease(Engine.Ease.Linear);
    }

    private protected override Vector4 Offset(float part, Vector4 way)
    {
        var wave = MathF.Sin(part * swings * MathF.PI) * (1 - part);
        return way * (wave < 0 ? wave * elasticity : wave);
    }
}

/// <summary>Trembles about the place where it began, less and less.</summary>
internal sealed class Shake : Motion
{
    private static uint lastSeed;

    private readonly float jolts;
    private readonly uint seed = ++lastSeed;

    /// <param name="jolts">How often it changes its direction.</param>
    public Shake(object target, Func<Vector3> get, Action<Vector3> set, Vector3 strength, float duration, float jolts)
        : base(target, () => new Vector4(get(), 0), value => set(value.AsVector3()), new Vector4(strength, 0), duration)
    {
        this.jolts = jolts;
        Relative().Blended().Ease(Engine.Ease.Linear);
    }

    /// <summary>Equal runs tremble equally, and leave <see cref="Chance"/> alone.</summary>
    public static void Reset() => lastSeed = 0;

    private protected override Vector4 Offset(float part, Vector4 way)
    {
        var jolt = (uint)(part * jolts);
        var between = (part * jolts) - jolt;
        return way * Vector4.Lerp(Direction(jolt), Direction(jolt + 1), between) * (1 - part);
    }

    private Vector4 Direction(uint jolt) =>
        jolt == 0 ? default : new Vector4(Noise(jolt, 0), Noise(jolt, 1), Noise(jolt, 2), Noise(jolt, 3));

    /// <summary>From -1 to 1, at least half of it, so that every jolt is felt, and to the other side than the one before.</summary>
    private float Noise(uint jolt, uint axis)
    {
        var mixed = ((seed * 0x9E3779B9) ^ (jolt * 0x85EBCA6B) ^ (axis * 0xC2B2AE35)) * 0x27D4EB2F;
        mixed = (mixed ^ (mixed >> 15)) * 0x2C1B3C6D;
        var size = 0.5f + ((mixed >> 8) / (float)(1 << 25));
        return ((jolt + (seed >> (int)axis)) & 1) == 0 ? size : -size;
    }
}

/// <summary>Turns the shortest way.</summary>
internal sealed class Turn(Transform target, Func<Quaternion> get, Action<Quaternion> set, Quaternion goal, float duration)
    : Tween(target, duration)
{
    private Quaternion start;
    private Quaternion end;

    private protected override void Begin()
    {
        start = get();
        end = IsRelative ? start * goal : goal;
        if (IsBySpeed)
            Duration = TimeFor(2 * MathF.Acos(Math.Min(MathF.Abs(Quaternion.Dot(start, end)), 1)) * 180 / MathF.PI);
    }

    private protected override void Place(float part, int added) => set(Quaternion.Slerp(start, end, part + added));
}

/// <summary>Lets time pass, until its end is told.</summary>
internal sealed class Interval(float seconds) : Tween(null, seconds)
{
    private protected override void Place(float part, int added)
    {
    }
}
