using Engine;

namespace ElasticRings;

/// <summary>The base of components of which the game has one: the one that was created last.</summary>
public abstract class BaseManager<T> : Component where T : BaseManager<T>
{
    public static T Instance
    {
        get
        {
            if (IsNull)
            {
                Log.Error("空引用, 请检查你的场景中是否存在该单例;或者在你调用的时候该单例尚且没有Awake()");
                Log.Error($"{typeof(T).FullName}is null!!!");
            }

            return Statics<State>.Now.Instance!;
        }
    }

    public static bool IsNull => Statics<State>.Now.Instance == null;

    protected override void OnCreate() => Statics<State>.Now.Instance = (T)this;

    private sealed class State
    {
        public T? Instance;
    }
}
