using Engine;

namespace War.Base;

/// <summary>The cache of one kind. It keeps its objects on loan from the <see cref="SceneObjectPool"/>.</summary>
/// <param name="maxCachedCount">How many idle objects it keeps; those that came back first go first.</param>
public class CachedInfo(int maxCachedCount)
{
    /// <summary>For scripts to keep what they like.</summary>
    public EngineObject? template;

    private readonly Dictionary<EngineObject, SceneObjectInfo> known = [];
    private readonly LinkedList<SceneObjectInfo> idle = []; // the last that came back is the first

    public Dictionary<EngineObject, SceneObjectInfo> GetUsedObj() => new(known.Where(static entry => !entry.Value.IsIdle));

    public LinkedList<SceneObjectInfo> GetUnusedObj() => idle;

    /// <inheritdoc cref="CachedSceneObjectPool.GetAsyncWithCache"/>
    public void GetAsyncWithCache(string assetBundleName, string? assetName, Action<EngineObject?>? callback, bool autoRelease)
    {
        assetName ??= "";
        if (FindIdle(assetBundleName, assetName) is not { } info)
        {
            SceneObjectPool.GetAsync(assetBundleName, assetName, obj => Receive(obj, assetBundleName, assetName, callback), autoRelease);
            return;
        }

        idle.Remove(info.Place);
        callback?.Invoke(info.sceneObject);
    }

    /// <returns>Whether the object was on loan from this cache.</returns>
    public bool Release(EngineObject? obj)
    {
        if (!IsUsed(obj))
        {
            Refuse(obj);
            return false;
        }

        var info = known[obj!];
        idle.AddFirst(info.Place);
        if (obj == null) // destroyed while it was on loan
            GiveBack(info);
        while (idle.Count > maxCachedCount)
            GiveBack(idle.Last!.Value);
        return true;
    }

    public void ClearCache()
    {
        while (idle.First is { } place)
            GiveBack(place.Value);
    }

    internal bool IsUsed(EngineObject? obj) => !ReferenceEquals(obj, null) && known.TryGetValue(obj, out var info) && !info.IsIdle;

    internal void Forget(EngineObject obj)
    {
        if (known.Remove(obj, out var info) && info.IsIdle)
            idle.Remove(info.Place);
    }

    private void GiveBack(SceneObjectInfo info)
    {
        Forget(info.sceneObject!);
        SceneObjectPool.Release(info.sceneObject);
    }

    private void Receive(EngineObject? obj, string assetBundleName, string assetName, Action<EngineObject?>? callback)
    {
        if (callback != null && Copies.IsGone(callback))
        {
            if (obj != null)
                SceneObjectPool.Release(obj);
            return;
        }

        if (obj != null)
        {
            known.Add(obj, new SceneObjectInfo
            {
                time = Time.RealNow,
                assetbundleName = assetBundleName,
                assetName = assetName,
                sceneObject = obj,
                orgObjName = Copies.NameOf(obj),
            });
        }

        callback?.Invoke(obj);
    }

    /// <summary>Of several, the one that came back first.</summary>
    private SceneObjectInfo? FindIdle(string assetBundleName, string assetName)
    {
        for (var place = idle.Last; place != null; place = place.Previous)
            if (place.Value.assetbundleName == assetBundleName && place.Value.assetName == assetName && place.Value.sceneObject != null)
                return place.Value;
        return null;
    }

    /// <summary>An object that isn't on loan from here may still be on loan from the <see cref="SceneObjectPool"/>.</summary>
    private void Refuse(EngineObject? obj)
    {
        var line = $"CachedSceneObjectPool释放异常,{(obj != null ? Copies.NameOf(obj) : "")}未能找到在正在使用的对象，可能被多次释放";
        if (obj == null || known.ContainsKey(obj))
        {
            SceneObjectPool.PrintError(line);
            return;
        }

        SceneObjectPool.PrintError(line + ",对象存在，直接调用SceneObjectPool.Release(obj)");
        SceneObjectPool.Release(obj);
    }
}
