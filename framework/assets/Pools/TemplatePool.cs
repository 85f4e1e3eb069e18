using Engine;

namespace War.Base;

/// <summary>Lends copies of one template, and keeps those that come back.</summary>
public class TemplatePool(EngineObject template)
{
    private readonly Stack<EngineObject> idle = [];

    /// <summary>Copies that were made and not destroyed by the pool.</summary>
    public int countAll { get; private set; }

    public int countInactive => idle.Count;

    public int countActive => countAll - countInactive;

    /// <summary>A copy, or null if there can't be one.</summary>
    public EngineObject? Get()
    {
        while (idle.TryPop(out var obj))
        {
            if (obj != null)
                return obj;
            countAll--; // destroyed by others
        }

        var copy = template != null ? Copies.Make(template) : null;
        if (copy != null)
            countAll++;
        return copy;
    }

    public void Release(EngineObject element, bool destroy)
    {
        if (!destroy && element != null)
        {
            idle.Push(element);
            return;
        }

        countAll--;
        if (element != null)
            element.Destroy();
    }

    /// <summary>Destroys the idle copies.</summary>
    /// <returns>Whether none is on loan.</returns>
    public bool Clear()
    {
        while (idle.TryPop(out var obj))
            Release(obj, destroy: true);
        return countActive == 0;
    }
}
