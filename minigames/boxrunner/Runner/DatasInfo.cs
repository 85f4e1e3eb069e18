using System.Globalization;
using Engine;

namespace BoxRunner;

/// <summary>What the runner can meet, by its tag.</summary>
public enum Obst
{
    Obstacle,
    Boundary,
    Wall,
    Player,
    CubeHole,
    CubeHoleVictory,
    Reactive,
    CubeCorner,
    Teleport,
    CubeArrow,
    CubeStop,
    CubeDanger,
}

public static class DatasInfo
{
    public const int TileLayer = 8;

    /// <summary>For what the runner notices, but isn't stopped by.</summary>
    public const int PassedLayer = 9;

    /// <summary>For what does something to him when he stops there.</summary>
    public const int NoticedStopLayer = 11;

    /// <summary>What can stop the runner: all layers but 2, 8, 9, 10 and 19.</summary>
    public static readonly LayerSet layerMask = new(-526085);

    /// <summary>On a new day, the sign-in goes on to its next one, if the last has been collected. After all days it begins again.</summary>
    public static void TimeInfo(DateTime now)
    {
        var (data, today) = (AppData.Instance, now.ToString("yyyyMMdd", CultureInfo.InvariantCulture));
        if (data.myTime == today)
            return;

        if (data.dayHaveOk[data.yesDay])
            data.yesDay++;
        if (data.yesDay == data.dayHaveOk.Count)
        {
            data.yesDay = 0;
            data.dayHaveOk = data.dayHaveOk.ConvertAll(static _ => false);
        }

        (data.myTime, data.first) = (today, true);
    }
}
