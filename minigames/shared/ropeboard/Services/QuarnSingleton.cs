using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>What the parts of a level call the <see cref="OneInLevel{T}"/>.</summary>
public abstract class QuarnSingleton<T> : OneInLevel<T> where T : QuarnSingleton<T>
{
    /// <summary>Null if there is none.</summary>
    public static T instance => Instance;
}
