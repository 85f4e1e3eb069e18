using Engine;

namespace ElasticRings;

/// <summary>The base of components of which the game has one: the one that was created last.</summary>
public abstract class BaseManager<T> : Component where T : BaseManager<T>
{
    public static T Instance => Statics<State>.Now.Instance!;

    protected override void OnCreate() => Statics<State>.Now.Instance = (T)this;

    private sealed class State
    {
        public T? Instance;
    }
}
