namespace Engine;

/// <summary>Follows a goal that may change at any time: fast at first, gently in the end, and never swinging about it.</summary>
public static class Smooth
{
    /// <param name="velocity">Is kept from one step to the next, and begins with 0.</param>
    /// <param name="time">About how many seconds it is behind the goal.</param>
    public static float Step(float value, float goal, ref float velocity, float time, float step)
    {
        // A spring with just so much damping that it doesn't swing.
        var pull = 2 / Math.Max(time, 0.0001f);
        var rest = MathF.Exp(-pull * step);
        var way = value - goal;
        var drift = (velocity + (pull * way)) * step;
        velocity = (velocity - (pull * drift)) * rest;
        return goal + ((way + drift) * rest);
    }
}
