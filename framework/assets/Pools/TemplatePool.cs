using Engine;

namespace War.Base;

/// <summary>Lends copies of one template, and keeps those that come back.</summary>
public class TemplatePool(EngineObject template)
{
    private readonly Stack<EngineObject> idle = [];
    private readonly HashSet<EngineObject> loans = [];

    public int countAll => countActive + countInactive;

    public int countInactive => idle.Count;

    public int countActive => loans.Count;

    /// <summary>A copy, or null if there can't be one.</summary>
    public EngineObject? Get()
    {
        EngineObject? obj = null;
        while (obj == null && idle.TryPop(out var next)) // some may have been destroyed
            obj = next;
        if (obj == null && template != null)
            obj = Copies.Make(template);
        if (obj != null)
            loans.Add(obj);
        return obj;
    }

    /// <summary>Takes a copy back. A second time, nothing happens.</summary>
    /// <param name="destroy">Whether it will not be needed again.</param>
    public void Release(EngineObject element, bool destroy)
    {
        if (!loans.Remove(element))
            SceneObjectPool.PrintError("Object released to its pool twice.");
        else if (destroy && element != null)
            element.Destroy();
        else if (element != null) // not destroyed by others
            idle.Push(element);
    }

    /// <summary>Destroys the idle copies.</summary>
    /// <returns>Whether none is on loan.</returns>
    public bool Clear()
    {
        while (idle.TryPop(out var obj))
            obj.Destroy();
        return countActive == 0;
    }
}
