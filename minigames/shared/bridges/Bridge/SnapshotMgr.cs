using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

public sealed class SnapshotPoint
{
    public Vector2 pos;
    public bool notStatic;
}

public sealed class SnapshotConnections
{
    public Vector2 fromPos;
    public Vector2 toPos;

    /// <summary>The kind of bar.</summary>
    public string referName = "";
}

/// <summary>A bridge as it is saved.</summary>
public sealed class SnapshotMap
{
    public string levelGuid = "";
    public List<SnapshotPoint> savePoints = [];
    public List<SnapshotConnections> saveConnections = [];

    /// <summary>
    /// The same for the same bridge, in whatever order it was built: where several bars could bear a load, the physics spreads it
    /// by their order.
    /// </summary>
    public static SnapshotMap Take(SupportsMgr bridge, GridMgr grid) => new()
    {
        saveConnections = [.. bridge.connections
            .Select(static known => (Ends: known.Key.InOrder(), Bar: known.Value))
            .OrderByDescending(static known => known.Bar is Bar { isRoad: true }).ThenBy(static known => known.Ends.First).ThenBy(static known => known.Ends.Second)
            .Select(static known => new SnapshotConnections { fromPos = known.Ends.First.posInGrid, toPos = known.Ends.Second.posInGrid, referName = known.Bar.selfTemplateRefer.name })],
        savePoints = [.. grid.allPoints.Values.Order().Select(static point => new SnapshotPoint { pos = point.posInGrid, notStatic = point.notStatic })],
    };
}

/// <summary>Remembers what the player has built, step by step, and saves it if the game keeps bridges.</summary>
public sealed class SnapshotMgr : BraskSceneSingleton<BraskGame, SnapshotMgr>
{
    /// <summary>The earlier bridges, the last one on top.</summary>
    public readonly Stack<SnapshotMap> saveMapStack = [];

    /// <summary>The bridge as it is; <see cref="SyncCurrentMap"/> builds another one that is handed over.</summary>
    public SnapshotMap? curMap { get; set; }

    private static string Key => KeyOf(BraskGame.Config.curLevelIndex, BraskGame.Config.gameVersion);

    /// <summary>After each change by the player.</summary>
    public void Snapshot()
    {
        if (curMap != null)
            saveMapStack.Push(curMap);
        TakeMap();
        BraskGame.Bridge.RecacMoney(0);
    }

    /// <summary>Takes the last change back.</summary>
    public void PreStop()
    {
        if (!saveMapStack.TryPop(out var before))
            return;

        Apply(before);
        Keep(before);
    }

    /// <summary>Clears the bridge, which can be taken back.</summary>
    public void ClearCurMap()
    {
        if (BraskGame.Grid.isDefault && BraskGame.Bridge.isDefault)
            return;

        if (curMap != null)
            saveMapStack.Push(curMap);
        Clear();
    }

    /// <summary>Builds the present bridge anew. If it doesn't fit the level, it is cleared.</summary>
    public void SyncCurrentMap()
    {
        if (curMap == null)
            return;

        Apply(curMap);
        if (BraskGame.Grid.JudgePointNotSame())
            return;

        Log.Info("not same, maybe level has changed");
        saveMapStack.Push(curMap);
        Clear();
    }

    public void LoadMapFromDisk(int levelIndex, string gameVersion)
    {
        var text = BraskGame.Edition.KeepsBridges ? Preferences.GetText(KeyOf(levelIndex, gameVersion)) : "";
        Log.Info($"loading:{KeyOf(levelIndex, gameVersion)}");
        if (Read(text) is { } map && map.levelGuid == GetLevelGuid())
            curMap = map;
        else
            Clear();
    }

    /// <param name="json">A bridge that comes with the level.</param>
    public void LoadMapFroLevelMap(string json)
    {
        if (Read(json) is { } map)
            curMap = map;
        else
            Clear();
    }

    public void SaveMapToDisk(int levelIndex, string gameVersion)
    {
        if (curMap != null && BraskGame.Edition.KeepsBridges)
            Preferences.SetText(KeyOf(levelIndex, gameVersion), Json.Write(curMap));
    }

    public string GetLevelGuid() => BraskGame.Levels.curLevelTemplate!.levelGuid;

    /// <summary>Forgets all that is saved: the bridges, and what the player has learnt.</summary>
    public void ClearStoredPrefs()
    {
        var config = BraskGame.Config;
        config.InitConfigRefer();
        config.ForgetPlayer();
        for (var level = 0; level <= config.gameConfig.maxLevel; level++)
            Preferences.Delete(KeyOf(level, config.gameVersion));
    }

    /// <summary>Forgets what is saved of this level, and all steps.</summary>
    internal void Forget()
    {
        if (BraskGame.Edition.KeepsBridges)
            Preferences.Delete(Key);
        saveMapStack.Clear();
    }

    private static string KeyOf(int levelIndex, string gameVersion) => $"{gameVersion}:{levelIndex}:span_snapshot_map";

    /// <summary>Null if the text is damaged.</summary>
    private static SnapshotMap? Read(string text)
    {
        if (text == "")
            return null;

        var map = Json.Read<SnapshotMap>(text);
        if (map == null || map.savePoints.Count == 0)
            Log.Warning("A saved bridge can't be read.");
        return map is { savePoints.Count: > 0 } ? map : null;
    }

    private static void Apply(SnapshotMap map)
    {
        BraskGame.Bridge.SetAsDefault(); // else its bars would still count for the points
        BraskGame.Grid.SyncGridPointSnapShot(map.savePoints);
        BraskGame.Bridge.SyncConnectionSnapShot(map.saveConnections);
    }

    private void Clear()
    {
        BraskGame.Bridge.SetAsDefault();
        BraskGame.Grid.SetAsDefault();
        TakeMap();
    }

    private void TakeMap() => Keep(SnapshotMap.Take(BraskGame.Bridge, BraskGame.Grid));

    private void Keep(SnapshotMap map)
    {
        map.levelGuid = GetLevelGuid();
        curMap = map;
        SaveMapToDisk(BraskGame.Config.curLevelIndex, BraskGame.Config.gameVersion);
    }
}
