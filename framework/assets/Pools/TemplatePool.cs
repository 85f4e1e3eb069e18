using Engine;

namespace War.Base;

/// <summary>Lends copies of one template, and keeps those that come back.</summary>
/// <param name="actionOnAdd">Told when a copy goes on loan, before <paramref name="actionOnGet"/>.</param>
/// <param name="actionOnRemove">Told when a copy comes back or is destroyed, before <paramref name="actionOnRelease"/>.</param>
public class TemplatePool<T>(
    EngineObject template,
    Action<T>? actionOnGet = null,
    Action<T>? actionOnRelease = null,
    Action<T, TemplatePool<T>>? actionOnAdd = null,
    Action<T, TemplatePool<T>>? actionOnRemove = null)
    where T : EngineObject
{
    private readonly Stack<T> idle = [];
    private readonly HashSet<T> loans = [];

    public int countAll => countActive + countInactive;

    public int countInactive => idle.Count;

    public int countActive => loans.Count;

    /// <summary>A copy, or null if there can't be one. Scene objects outlive the loading of scenes.</summary>
    public T? Get()
    {
        var obj = Copies.Take(idle, template);
        if (obj == null)
            return null;

        if (obj is SceneObject sceneObject && sceneObject.Parent == null) // one that has come back may stand in a tree of others
            Scene.Keep(sceneObject);
        loans.Add(obj);
        actionOnAdd?.Invoke(obj, this);
        actionOnGet?.Invoke(obj);
        return obj;
    }

    /// <summary>Takes a copy back. A second time, nothing happens.</summary>
    /// <param name="destroy">Whether it will not be needed again.</param>
    public void Release(T element, bool destroy)
    {
        if (!loans.Remove(element))
        {
            SceneObjectPool.PrintError("Object released to its pool twice.");
            return;
        }

        actionOnRemove?.Invoke(element, this);
        if (element == null) // destroyed by others
            return;

        if (destroy)
        {
            element.Destroy();
            return;
        }

        actionOnRelease?.Invoke(element);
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
