using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>The pools of a game's objects: two copies of each template in its list, and those that code asks for.</summary>
public abstract class BraskPoolMgr<TGame> : BraskSceneSingleton<TGame, BraskPoolMgr<TGame>> where TGame : BraskGame<TGame>
{
    private const int FirstSize = 2;

    /// <summary>The templates; a pool is named after its reference.</summary>
    public BraskReferSo? poolRefer;

    /// <summary>Whether to log how full the pools are when that changes.</summary>
    public bool logStatus;

    /// <summary>What copies stand under, unless they are asked for elsewhere.</summary>
    public SceneObject? root;

    /// <summary>What idle copies stand under, unless it is this object.</summary>
    public SceneObject? poolDefaultParent;

    private readonly Dictionary<string, BraskObjectPool<SceneObject>> templateLookup = [];
    private readonly Dictionary<SceneObject, (Tween Timer, Action? Returned)> timed = []; // what comes back by itself
    private bool dirty;

    public override bool needAysncInit => true;

    /// <summary>Makes a pool, unless there is one of that name.</summary>
    /// <param name="template">A template, or a component of one.</param>
    public void warmPool(string poolName, EngineObject? template, int size)
    {
        var original = template is Component component ? component.Object : template as SceneObject;
        if (original == null || templateLookup.ContainsKey(poolName))
            return;

        templateLookup.Add(poolName, new BraskObjectPool<SceneObject>(() => InstantiateTemplate(original), size));
        dirty = true;
    }

    public SceneObject? spawnObject(string poolName, SceneObject? parent) => spawnObject(poolName, Vector3.Zero, Quaternion.Identity, parent);

    public SceneObject? spawnObject(string poolName, Vector3 position, Quaternion rotation, SceneObject? parent)
    {
        if (!templateLookup.TryGetValue(poolName, out var pool))
        {
            Log.Error($"no pool : {poolName}");
            return null;
        }

        var item = pool.GetItem();
        item.SetParent(parent != null ? parent : root);
        item.Transform.Position = position;
        item.Transform.Rotation = rotation;
        item.Active = true;
        dirty = true;
        return item;
    }

    /// <summary>Takes an object back, or a component's object. What comes from no pool is destroyed.</summary>
    public void releaseObject(EngineObject clone, bool returnToPool)
    {
        var item = clone is Component component ? component.Object : clone as SceneObject;
        if (item == null)
            return;

        if (timed.Remove(item, out var loan))
        {
            loan.Timer.Kill();
            loan.Returned?.Invoke();
        }

        if (!returnToPool)
            BraskGame<TGame>.DestroyBrask(item); // first, or the pool would lend it once more before it goes
        var isOurs = TakeBack(item);
        dirty |= isOurs;
        if (!returnToPool)
            return;
        if (!isOurs)
        {
            BraskGame<TGame>.DestroyBrask(item);
            return;
        }

        item.Active = false;
        item.SetParent(poolDefaultParent != null ? poolDefaultParent : Object);
    }

    public void PrintStatus()
    {
        foreach (var (name, pool) in templateLookup)
            Log.Info($"Pool {name}: {pool.CountUsedItems} of {pool.Count} in use");
    }

    /// <summary>Takes an object back after some seconds of game time, unless it comes back earlier.</summary>
    /// <param name="returned">Called in either case.</param>
    internal void ReleaseLater(SceneObject item, float seconds, Action? returned = null) =>
        timed[item] = (Tweens.CallLater(seconds, () => releaseObject(item, true)).For(this), returned);

    protected override void OnCreate() => StartRoutine(WarmAll());

    protected override void OnUpdate()
    {
        if (!logStatus || !dirty)
            return;

        PrintStatus();
        dirty = false;
    }

    protected override void OnDestroy()
    {
        foreach (var pool in templateLookup.Values)
            pool.Dispose();
        base.OnDestroy();
    }

    private bool TakeBack(SceneObject item)
    {
        foreach (var pool in templateLookup.Values)
            if (pool.ReleaseItem(item))
                return true;
        return false;
    }

    private IEnumerator<Wait> WarmAll()
    {
        var loads = new BraskLoadingHelper();
        var refers = poolRefer != null ? poolRefer.list : [];
        foreach (var refer in refers)
            refer.InitRefer(loads.NewLoadingRefer(), null);
        yield return Wait.For(StartRoutine(loads.WaitAllLoaded(nameof(BraskPoolMgr<>))));

        foreach (var refer in refers)
            warmPool(refer.name, refer.Refer, FirstSize);
        foreach (var entry in poolRefer != null ? poolRefer.data : [])
            warmPool(entry.key, entry.sceneObject, FirstSize);
        SetAysncInitBool(true);
    }

    /// <summary>Idle at first, so that it wakes at the place where it is needed.</summary>
    private SceneObject InstantiateTemplate(SceneObject template)
    {
        var copy = Scene.Create(template, root != null ? root : Object);
        copy.Active = false;
        return copy;
    }
}
