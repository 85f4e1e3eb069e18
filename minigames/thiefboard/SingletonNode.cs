using Engine;

namespace ThiefBoard;

/// <summary>The base of components of which a level has one: the one that was created last.</summary>
public abstract class SingletonNode<T> : Component where T : SingletonNode<T>
{
    private static T? instance;

    static SingletonNode() => Game.Ended += static () => instance = null;

    /// <summary>Null if the level has none.</summary>
    public static T Instance => instance!;

    protected override void OnCreate() => instance = (T)this;
}
