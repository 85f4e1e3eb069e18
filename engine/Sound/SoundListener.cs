namespace Engine;

/// <summary>The player's ear in the world, mostly on a camera. If several run, the one switched on last hears.</summary>
public sealed class SoundListener : Component
{
    private static readonly List<SoundListener> running = [];

    /// <summary>Who hears, if anybody. Without an ear, sounds in the world play as if they were near.</summary>
    public static SoundListener? Current => running.Count > 0 ? running[^1] : null;

    internal static void ForgetAll() => running.Clear();

    private protected override void Switched()
    {
        if (IsRunning)
            running.Add(this);
        else
            running.Remove(this);
    }
}
