using Engine;
using Vesk.MiniGameBase;

namespace WexoShadowTrick;

/// <summary>A plain class with one object, made when it is first needed.</summary>
public abstract class TollinSingleton<T> : Singleton<T> where T : TollinSingleton<T>, new();

/// <summary>A component of which a level has one. Who asks for it when there is none gets one made.</summary>
public abstract class TollinSceneSingleton<T> : OneInLevel<T> where T : TollinSceneSingleton<T>
{
    /// <summary>Null between levels.</summary>
    public static new T Instance
    {
        get
        {
            if (OneInLevel<T>.Instance is var one && one != null)
                return one;
            if (WexoShadowTrickEnter.Instance.gameObj is var level && level != null)
                return Scene.Create(typeof(T).Name, level).Add<T>();

            Log.Error("必须在关卡预制体创建以后，才可以调用Node单例");
            return null!;
        }
    }
}
