using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>Copies of templates that are used again, by the names of the templates.</summary>
public sealed class PoolMgr
{
    private readonly SceneObject home;
    private readonly Dictionary<string, Kind> kinds = [];
    private readonly Dictionary<SceneObject, Kind> owners = [];

    public PoolMgr(SceneObject ga) => home = Scene.Create("PoolMgrGO", ga);

    public static PoolMgr Instance => Tower_BattleManager.Instance.Pool;

    /// <param name="preLoadCount">How many are made at once.</param>
    /// <param name="maxCount">When so many are in use, the oldest shot or effect makes room.</param>
    public void AddRes(SceneObject? res, int preLoadCount, int maxCount)
    {
        if (res == null || kinds.ContainsKey(res.Name))
            return;

        var copies = new CopyPool(res, home);
        copies.Warm(preLoadCount);
        kinds.Add(res.Name, new Kind(copies, maxCount));
    }

    public bool Has(string res) => kinds.ContainsKey(res);

    /// <returns>Null if there is no such template.</returns>
    public SceneObject? Spawn(string res, Vector3 position, Quaternion? rotation = null, SceneObject? parent = null)
    {
        if (!kinds.TryGetValue(res, out var kind))
            return null;

        if (kind.InUse.Count >= kind.Most)
            MakeRoom(kind.InUse[0]);
        var copy = kind.Copies.Take(position, rotation, parent);
        kind.InUse.Add(copy);
        owners[copy] = kind;
        return copy;
    }

    /// <inheritdoc cref="Spawn"/>
    public T? Spawn<T>(string res, Vector3 position, Quaternion? rotation = null) where T : Component
    {
        var copy = Spawn(res, position, rotation);
        return copy != null ? copy.Get<T>() : null;
    }

    /// <summary>Takes it back, and ends what was planned for it.</summary>
    public void Despawn(SceneObject copy)
    {
        if (!owners.Remove(copy, out var kind))
            return;

        kind.InUse.Remove(copy);
        kind.Copies.Return(copy);
    }

    /// <summary>Who lives can't be taken away, so there may be more of those.</summary>
    private void MakeRoom(SceneObject oldest)
    {
        var unit = oldest.Find<Tower_BaseUnit>();
        if (unit == null)
            Despawn(oldest);
        else if (unit is Tower_BaseBullet)
            unit.Despawn();
    }

    private sealed record Kind(CopyPool Copies, int Most)
    {
        public readonly List<SceneObject> InUse = [];
    }
}
