using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;

/// <summary>Keeps plain objects for their next use; the oldest is the next.</summary>
public class ObjectPool<T> where T : class
{
    private readonly Func<T> make;
    private readonly Queue<T> idle = [];

    public ObjectPool(Func<T> func, int initPoolSize)
    {
        make = func;
        for (var i = 0; i < initPoolSize; i++)
            idle.Enqueue(make());
    }

    public int Count => idle.Count;

    public virtual T Alloc() => idle.TryDequeue(out var free) ? free : make();

    public virtual void Recycle(T? item)
    {
        if (item != null)
            idle.Enqueue(item);
    }
}

/// <summary>One pool for all who need such objects.</summary>
public static class ObjectPoolStatic<T> where T : class, new()
{
    public static T Get() => Statics<State>.Now.Pool.Alloc();

    public static void Recycle(T element) => Statics<State>.Now.Pool.Recycle(element);

    private sealed class State
    {
        public readonly ObjectPool<T> Pool = new(static () => new T(), 0);
    }
}
