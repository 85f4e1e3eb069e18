using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>
/// What the engine was set to before the first of the games that are open. Hosts needn't open them by an entry: scripts may
/// make the root of a game, and destroy it, in one frame with the next one.
/// </summary>
[OutlivesGame]
internal sealed class HostSettings
{
    private int games;
    private EngineSettings? before;

    private static HostSettings Now => Statics<HostSettings>.Now;

    public static void Keep()
    {
        if (Now.games++ == 0)
            Now.before = new EngineSettings();
    }

    public static void Restore()
    {
        Now.before!.Restore();
        if (--Now.games == 0)
            Now.before = null;
    }
}
