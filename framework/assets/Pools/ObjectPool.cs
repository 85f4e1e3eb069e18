using Engine;

namespace War.Base;

/// <summary>Lends copies of one template, which it loads once, and keeps those that come back.</summary>
public class ObjectPool<T> where T : EngineObject
{
    private readonly Stack<T> idle = [];
    private readonly HashSet<T> loans = [];
    private readonly Action<T>? actionOnGet;
    private readonly Action<T>? actionOnRelease;
    private readonly Action<T, ObjectPool<T>>? actionOnAdd;
    private readonly Action<T, ObjectPool<T>>? actionOnRemove;
    private EngineObject? template;
    private LoadState state = LoadState.LOADING;

    /// <param name="actionOnAdd">Told when an object goes on loan, before <paramref name="actionOnGet"/>.</param>
    /// <param name="actionOnRemove">Told when an object comes back, before <paramref name="actionOnRelease"/>.</param>
    public ObjectPool(
        string assetBundleName,
        string assetName,
        Action<T>? actionOnGet,
        Action<T>? actionOnRelease,
        Action<T, ObjectPool<T>>? actionOnAdd,
        Action<T, ObjectPool<T>>? actionOnRemove,
        bool autoRelease)
    {
        (AssetBundleName, AssetName) = (assetBundleName, assetName);
        (this.actionOnGet, this.actionOnRelease) = (actionOnGet, actionOnRelease);
        (this.actionOnAdd, this.actionOnRemove) = (actionOnAdd, actionOnRemove);
        if (autoRelease && !string.IsNullOrEmpty(assetBundleName))
        {
            markAutoClear = assetBundleName.Contains("art/");
            Log.Error("markAutoClear-autoRelease:" + assetBundleName);
        }

        AssetLoader.LoadAssetAsync(assetBundleName, assetName, OnResLoaded);
    }

    public string AssetBundleName { get; }

    public string AssetName { get; }

    public bool markAutoClear { get; set; }

    /// <summary>Requests that wait for an answer, and objects on loan.</summary>
    public int countActive { get; private set; }

    /// <summary>Whether it was cleared because its template had gone. Who still waits goes to its successor.</summary>
    internal bool WasCorrupted { get; private set; }

    internal string? TemplateName => template != null ? Copies.NameOf(template) : null;

    public LoadState GetLoadState() => state;

    public string GetBundleName() => AssetBundleName;

    /// <summary>Whether somebody has destroyed the template.</summary>
    public bool IsCorrupted() => state == LoadState.LOADED && template == null;

    /// <summary>Counts a request, which <see cref="Process"/> will answer.</summary>
    public void Touch() => countActive++;

    /// <summary>Answers a request with an object or, if there can't be one, with null. Who is gone by now gets no answer.</summary>
    public void Process(Action<T?>? callback)
    {
        if (callback == null || Copies.IsGone(callback))
        {
            countActive--;
            return;
        }

        var obj = Get();
        if (obj == null)
            countActive--;
        if (TryCall(callback, obj) || obj == null)
            return;

        // Now it is told that there is none, so nobody may have this one.
        if (EndLoan(obj))
        {
            countActive--;
            obj.Destroy();
        }

        TryCall(callback, null);
    }

    /// <summary>Takes an object back. A second time, nothing happens.</summary>
    public void Release(T element)
    {
        if (!EndLoan(element))
        {
            SceneObjectPool.PrintError("Object released to its pool twice.");
            return;
        }

        countActive--;
        if (element == null) // destroyed while it was on loan
            return;

        actionOnRelease?.Invoke(element);
        if (state == LoadState.STOP)
            element.Destroy();
        else
            idle.Push(element);
    }

    /// <summary>Destroys the idle objects and, if none is on loan, lets go of the template.</summary>
    /// <param name="bDestroy">Whether to do so in any case; who waits for an object gets no answer then.</param>
    /// <returns>Whether the pool is finished.</returns>
    public bool Clear(bool bDestroy)
    {
        while (idle.TryPop(out var obj))
        {
            SceneObjectPool.CheckRef(obj);
            obj.Destroy();
        }

        if (countActive != 0 && !bDestroy)
            return false;

        if (state != LoadState.STOP)
            AssetLoader.UnloadAssetBundle(AssetBundleName, unloadAllLoadedObjects: false);
        else
            SceneObjectPool.PrintError($"Clear_double-{AssetBundleName} : {state}");
        Stop();
        return true;
    }

    /// <summary>As <see cref="Clear"/>, for a pool whose template has gone, and with it the bundle.</summary>
    public bool ClearCorrupted(bool bDestory)
    {
        if (!IsCorrupted())
        {
            Log.Error("缓存池未损坏，用 Clear 方法替代 ClearCorrupted");
            return false;
        }

        while (idle.TryPop(out var obj))
            obj.DestroyNow();
        if (!bDestory)
            return false;

        WasCorrupted = true;
        Stop();
        return true;
    }

    public void AutoClear()
    {
        if (markAutoClear && countActive == 0)
            Clear(false);
    }

    public void LogDebug() => Log.Warning($"Leak:{AssetBundleName}:{idle.Count} {countActive}");

    private void OnResLoaded(object? go)
    {
        if (state != LoadState.LOADING) // cleared meanwhile
            return;

        template = go as EngineObject;
        state = template != null ? LoadState.LOADED : LoadState.LOADFAILED;
    }

    private T? Get()
    {
        if (template == null)
        {
            SceneObjectPool.PrintError($"ObjectPool Get null template-{AssetBundleName}, load state: {state}");
            return null;
        }

        var obj = Copies.Take(idle, template);
        if (obj == null)
            return null;

        loans.Add(obj);
        actionOnAdd?.Invoke(obj, this);
        actionOnGet?.Invoke(obj);
        return obj;
    }

    /// <returns>Whether the object was on loan from here.</returns>
    private bool EndLoan(T obj)
    {
        if (!loans.Remove(obj))
            return false;

        actionOnRemove?.Invoke(obj, this);
        return true;
    }

    private bool TryCall(Action<T?> callback, T? obj)
    {
        try
        {
            callback(obj);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"Process error:{template} ,{AssetBundleName}, {error}");
            return false;
        }
    }

    private void Stop()
    {
        template = null;
        state = LoadState.STOP;
    }
}
