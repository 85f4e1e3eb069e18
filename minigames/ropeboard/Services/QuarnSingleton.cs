using Engine;

namespace RopeBoard;

/// <summary>The base of components of which a level has one: the one that was created last.</summary>
public abstract class QuarnSingleton<T> : Component where T : QuarnSingleton<T>
{
    /// <summary>Null if there is none.</summary>
    public static T instance => Now.One!;

    protected override void OnCreate() => Now.One = (T)this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(Now.One, this))
            Now.One = null;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public T? One;
    }
}
