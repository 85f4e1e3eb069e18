using System.Globalization;
using Engine;

/// <summary>Once there is one, each line of the log begins with its time, until the game ends.</summary>
public sealed class DebugLoggerOverride
{
    public DebugLoggerOverride()
    {
        Log.Format = static text => DateTime.Now.ToString("mm:ss.fff", CultureInfo.InvariantCulture) + "←" + text;
        Game.Ended += Restore;
    }

    private static void Restore()
    {
        Game.Ended -= Restore;
        Log.Format = null;
    }
}
