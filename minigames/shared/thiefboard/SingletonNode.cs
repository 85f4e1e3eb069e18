using Engine;

namespace ThiefBoard;

/// <summary>The base of components of which a level has one: the one that was created last.</summary>
public abstract class SingletonNode<T> : Component where T : SingletonNode<T>
{
    /// <summary>Null if the level has none.</summary>
    public static T Instance => Now.Instance!;

    protected override void OnCreate() => Now.Instance = (T)this;

    private static State Now => Statics<State>.Now;

    private sealed class State { public T? Instance; }
}
