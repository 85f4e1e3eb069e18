using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Lets something happen, but not too often, such as a sound that many things make at once.</summary>
public sealed class Cooldown
{
    private float last = float.NegativeInfinity;

    /// <summary>Seconds since the last time.</summary>
    public float Passed => Time.Now - last;

    /// <returns>False if the last time is fewer seconds ago.</returns>
    public bool TryStart(float seconds)
    {
        if (Passed < seconds)
            return false;

        last = Time.Now;
        return true;
    }
}
