using War.Base;

namespace War.Common;

/// <summary>Keeps plain objects to be used again.</summary>
public class ClassPool<T>(Action<T>? actionOnGet = null, Action<T>? actionOnRelease = null) where T : class, new()
{
    private readonly Stack<T> idle = [];
    private readonly HashSet<T> isIdle = new(ReferenceEqualityComparer.Instance);

    /// <summary>Those that were ever made.</summary>
    public int countAll { get; private set; }

    public int countInactive => idle.Count;

    public int countActive => countAll - countInactive;

    public T Get()
    {
        if (idle.TryPop(out var element))
        {
            isIdle.Remove(element);
        }
        else
        {
            element = new T();
            countAll++;
        }

        actionOnGet?.Invoke(element);
        return element;
    }

    /// <summary>Takes an object back. A second time, nothing happens.</summary>
    public void Release(T element)
    {
        if (!isIdle.Add(element))
        {
            SceneObjectPool.PrintError("Object released to its pool twice.");
            return;
        }

        actionOnRelease?.Invoke(element);
        idle.Push(element);
    }
}
