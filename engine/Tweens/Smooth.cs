using System.Numerics;

namespace Engine;

/// <summary>Follows a goal that may change at any time: fast at first, gently in the end, and never swinging about it.</summary>
public static class Smooth
{
    /// <param name="velocity">Is kept from one step to the next, and begins with 0.</param>
    /// <param name="time">About how many seconds it is behind the goal.</param>
    public static float Step(float value, float goal, ref float velocity, float time, float step)
    {
        // A critically damped spring.
        var pull = 2 / Math.Max(time, 0.0001f);
        var rest = MathF.Exp(-pull * step);
        var way = value - goal;
        var drift = (velocity + (pull * way)) * step;
        velocity = (velocity - (pull * drift)) * rest;
        return goal + ((way + drift) * rest);
    }

    /// <inheritdoc cref="Step(float, float, ref float, float, float)"/>
    public static Vector3 Step(Vector3 value, Vector3 goal, ref Vector3 velocity, float time, float step) => new(
        Step(value.X, goal.X, ref velocity.X, time, step),
        Step(value.Y, goal.Y, ref velocity.Y, time, step),
        Step(value.Z, goal.Z, ref velocity.Z, time, step));
}
