using System.Diagnostics.CodeAnalysis;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore;

/// <summary>The base of plain classes of which there is one, made when it is first needed.</summary>
public abstract class SingletonBase<T> where T : SingletonBase<T>, new()
{
    public static T Instance => Statics<State>.Now.Instance ??= new T();

    public static void ClearInstance() => Statics<State>.Now.Instance = null;

    private sealed class State
    {
        public T? Instance;
    }
}

/// <summary>The base of the framework's managers. All of them are components of one object, which outlives the loading of scenes.</summary>
public abstract class BaseManager<T> : Component where T : BaseManager<T>
{
    private const string Owner = "GameManager";

    [AllowNull]
    public static T Instance
    {
        get
        {
            var known = Statics<State>.Now.Instance;
            return known != null ? known : Statics<State>.Now.Instance = Make();
        }
        set => Statics<State>.Now.Instance = value;
    }

    protected override void OnDestroy()
    {
        if (Statics<State>.Now.Instance == this)
            Instance = null;
    }

    private static T Make()
    {
        var owner = Scene.Find(Owner);
        if (owner == null)
        {
            owner = Scene.Create(Owner);
            owner.Layer = Layers.Find("L12");
            Scene.Keep(owner);
        }

        return owner.GetOrAdd<T>();
    }

    private sealed class State
    {
        public T? Instance;
    }
}
