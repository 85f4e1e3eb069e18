namespace Engine;

/// <summary>
/// How a movement spreads over its time. "In" begins slowly, "Out" ends slowly, "InOut" does both. Back overshoots,
/// Elastic swings, Bounce jumps like a ball.
/// </summary>
public enum Ease
{
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
}

/// <summary>The formulas behind the names.</summary>
public static class Easing
{
    /// <summary>How much of the way is done after a part of the time, both from 0 to 1.</summary>
    public static float At(Ease ease, float part)
    {
        if (ease == Ease.Linear)
            return part;

        // Each family has one formula, for its "In"; the others are that one turned about.
        var (family, side) = Math.DivRem((int)ease - 1, 3);
        return side switch
        {
            0 => In(family, part),
            1 => 1 - In(family, 1 - part),
            _ => part < 0.5f ? In(family, 2 * part) / 2 : 1 - (In(family, 2 - (2 * part)) / 2),
        };
    }

    private static float In(int family, float t) => family switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => t <= 0 ? 0 : t >= 1 ? 1 : MathF.Pow(2, 10 * (t - 1)),
        6 => 1 - MathF.Sqrt(MathF.Max(1 - (t * t), 0)),
        7 => t <= 0 ? 0 : t >= 1 ? 1 : -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
        8 => t * t * ((2.70158f * t) - 1.70158f), // goes back by a tenth of the way
        _ => InBounce(t),
    };

    private static float InBounce(float t)
    {
        // Four parabolas, each jump lower and shorter than the one before.
        const float height = 7.5625f;
        var left = 1 - t;
        var (middle, floor) = left switch
        {
            < 1 / 2.75f => (0f, 0f),
            < 2 / 2.75f => (1.5f / 2.75f, 0.75f),
            < 2.5f / 2.75f => (2.25f / 2.75f, 0.9375f),
            _ => (2.625f / 2.75f, 0.984375f),
        };
        return 1 - ((height * (left - middle) * (left - middle)) + floor);
    }
}
