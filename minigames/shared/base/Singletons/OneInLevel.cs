using Engine;

namespace Vesk.MiniGameBase;

/// <summary>The base of managers of which a level has one: the one that was created last.</summary>
public abstract class OneInLevel<T> : Component where T : OneInLevel<T>
{
    /// <summary>Null between levels.</summary>
    public static T Instance => Statics<State>.Now.One!;

    protected override void OnCreate() => Statics<State>.Now.One = (T)this;

    private sealed class State
    {
        public T? One;
    }
}
