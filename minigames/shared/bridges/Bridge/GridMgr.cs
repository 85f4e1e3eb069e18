using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>Knows the points of the bridge by their places on a square grid.</summary>
public sealed class GridMgr : BraskSceneSingleton<BraskGame, GridMgr>
{
    private const float SamePlace = 1e-10f; // squared

    public float gridWidth = 1;

    public readonly Dictionary<Vector2, GridPoint> allPoints = [];

    private readonly List<GridPoint> old = [];

    public static float GridWdth => BraskGame.Grid.gridWidth;

    /// <summary>Whether there are only the level's own points.</summary>
    public bool isDefault => allPoints.Values.All(static point => !point.notStatic) && JudgePointNotSame();

    /// <summary>The nearest place on the grid.</summary>
    public static Vector2 Snap(Vector2 place)
    {
        if (!BraskGame.Edition.HasGrid)
            return place;

        var width = GridWdth;
        return new Vector2(MathF.Round(place.X / width), MathF.Round(place.Y / width)) * width;
    }

    public static bool IsSame(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SamePlace;

    /// <returns>Whether it is a new one.</returns>
    public bool GetOrCreatePoint(Vector3 worldPos, out GridPoint point)
    {
        var key = new Vector2(worldPos.X, worldPos.Y);
        if (allPoints.TryGetValue(key, out point!))
        {
            point.Init2();
            return false;
        }

        CreateEndPoint(worldPos, out point);
        AddGridPoint(key, point);
        return true;
    }

    /// <summary>Makes a point that isn't a part of the bridge yet.</summary>
    public void CreateEndPoint(Vector3 worldPos, out GridPoint endPoint)
    {
        endPoint = BraskGame.PoolObject<GridPoint>("GridPoint", Object)!;
        endPoint.notStatic = true;
        endPoint.Transform.Position = worldPos with { Z = 0 };
        endPoint.Init();
    }

    /// <returns>False if the place is taken.</returns>
    public bool AddGridPoint(Vector2 key, GridPoint point)
    {
        if (!allPoints.TryAdd(key, point))
            return false;

        point.Object.Name = $"p:{key.X},{key.Y}";
        return true;
    }

    /// <param name="isEnd">Whether to take it away though a bar may hang on it.</param>
    /// <param name="isRuntime">Whether a run is under way: then it only hides.</param>
    public void DeletePoint(GridPoint point, bool isEnd, bool isRuntime = false)
    {
        if (isRuntime)
        {
            point.meshRenderer.Enabled = false;
            return;
        }

        if (!isEnd && !point.isOnly)
        {
            Log.Error($"point is only: {point.isOnly}");
            return;
        }

        var key = point.posInGrid;
        if (allPoints.TryGetValue(key, out var known) && known == point)
            allPoints.Remove(key);
        else if (!isEnd)
            return;
        Return(point);
    }

    /// <returns>False if the place is taken.</returns>
    public bool TryChangePointPosition(GridPoint p, Vector2 to)
    {
        if (allPoints.ContainsKey(to) || !allPoints.Remove(p.posInGrid))
            return false;

        p.Transform.Position = new Vector3(to, 0);
        return AddGridPoint(to, p);
    }

    /// <summary>Leaves only the level's own points.</summary>
    public void SetAsDefault() => SyncGridPointSnapShot(BraskGame.Levels.curLevelTemplateGridPointPos.ConvertAll(static place => new SnapshotPoint { pos = place }));

    public void SyncGridPointSnapShot(List<SnapshotPoint> list)
    {
        old.AddRange(allPoints.Values);
        allPoints.Clear();
        foreach (var point in old)
            if (point != null)
                Return(point);
        old.Clear();

        foreach (var saved in list)
        {
            if (!GetOrCreatePoint(new Vector3(Snap(saved.pos), 0), out var point))
                continue;

            point.notStatic = saved.notStatic;
            point.Init2();
        }
    }

    /// <summary>Whether the fixed points are those of the level.</summary>
    public bool JudgePointNotSame()
    {
        var places = BraskGame.Levels.curLevelTemplateGridPointPos;
        if (allPoints.Values.Count(static point => !point.notStatic) != places.Count)
        {
            Log.Info("point count not same");
            return false;
        }

        if (allPoints.Values.All(point => point.notStatic || places.Exists(place => IsSame(place, point.posInGrid))))
            return true;

        Log.Info("not contains");
        return false;
    }

    /// <summary>A run begins: what isn't fixed can move.</summary>
    internal void SetDynamic()
    {
        foreach (var point in allPoints.Values)
            point.SetDynamic();
    }

    private static void Return(GridPoint point)
    {
        point.notStatic = true;
        point.Release();
        BraskGame.ReturnObject(point);
    }
}
