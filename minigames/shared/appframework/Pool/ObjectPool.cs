using Shared = Vesk.MiniGameBase.StaticPools;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;

/// <inheritdoc/>
public class ObjectPool<T>(Func<T> func, int initPoolSize) : Shared.ObjectPool<T>(func, initPoolSize) where T : class;

/// <summary>One pool for all who need such objects.</summary>
public static class ObjectPoolStatic<T> where T : class, new()
{
    public static T Get() => Shared.ObjectPoolStatic<T>.Get();

    public static void Recycle(T element) => Shared.ObjectPoolStatic<T>.Recycle(element);
}
