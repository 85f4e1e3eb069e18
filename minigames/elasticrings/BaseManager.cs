using Engine;
using Vesk.MiniGameBase;

namespace ElasticRings;

/// <summary>Complains when there is none.</summary>
public abstract class BaseManager<T> : OneInLevel<T> where T : BaseManager<T>
{
    public static new T Instance
    {
        get
        {
            if (IsNull)
            {
                Log.Error("空引用, 请检查你的场景中是否存在该单例;或者在你调用的时候该单例尚且没有Awake()");
                Log.Error($"{typeof(T).FullName}is null!!!");
            }

            return OneInLevel<T>.Instance;
        }
    }

    public static bool IsNull => OneInLevel<T>.Instance == null;
}
