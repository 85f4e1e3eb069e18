using Engine;
using War.Common;

namespace War.UI.InlineSprites;

/// <summary>Keeps objects to be used again.</summary>
public class ObjectPool<T>(Action<T>? actionOnGet = null, Action<T>? actionOnRelease = null) : ClassPool<T>(actionOnGet, actionOnRelease)
    where T : class, new()
{
    /// <summary>Those that were ever made.</summary>
    public int CountAll => countAll;

    public int CountActive => countActive;

    public int CountInactive => countInactive;
}

/// <summary>One pool for each class.</summary>
public static class Pool<T> where T : class, new()
{
    public static T Get() => Statics<State>.Now.Objects.Get();

    public static void Release(T element) => Statics<State>.Now.Objects.Release(element);

    private sealed class State { public readonly ObjectPool<T> Objects = new(); }
}

/// <summary>Lends empty lists.</summary>
public static class ListPool<T>
{
    public static List<T> Get() => Statics<State>.Now.Lists.Get();

    public static void Release(List<T> toRelease) => Statics<State>.Now.Lists.Release(toRelease);

    private sealed class State { public readonly ObjectPool<List<T>> Lists = new(null, static list => list.Clear()); }
}
