namespace GenericObjectPool;

/// <summary>Keeps idle things of one kind, up to some number. The last that came back goes out first.</summary>
public class CorePool<T> where T : class, new()
{
    private readonly List<T> idle = [];
    private int maxCachedCount = 20;

    /// <summary>Taking effect when the next one comes back.</summary>
    public int MaxCachedCount
    {
        set => maxCachedCount = value;
    }

    public int Count => idle.Count;

    /// <param name="createElement">Makes one if none is idle; without it, that is a new T.</param>
    public T GetElement(Func<T>? createElement = null)
    {
        if (idle.Count == 0)
            return createElement != null ? createElement() : new T();

        var element = idle[^1];
        idle.RemoveAt(idle.Count - 1);
        return element;
    }

    /// <param name="destroyElement">For those that are too many: first the one that came back first.</param>
    public void ReleaseElement(T? element, Action<T>? destroyElement)
    {
        if (element == null) // else the next one who needs something would get that
        {
            War.Base.SceneObjectPool.PrintError("GetElement Null element");
            return;
        }

        idle.Add(element);
        while (idle.Count > maxCachedCount)
        {
            var oldest = idle[0];
            idle.RemoveAt(0);
            destroyElement?.Invoke(oldest);
        }
    }

    public void Clear(Action<T>? destroyElement)
    {
        while (idle.Count > 0)
        {
            var element = GetElement();
            destroyElement?.Invoke(element);
        }
    }
}
