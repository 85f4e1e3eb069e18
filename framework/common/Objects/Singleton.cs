using Engine;

namespace War.Script;

/// <summary>
/// A component of which there is one, that outlives the scenes. It is found or made when it is first asked for. Once it has been
/// destroyed there is none until the game ends, so that nothing brings it back while everything is closed.
/// </summary>
public abstract class Singleton<T> : Component where T : Singleton<T>
{
    private static readonly Lock gate = new();

    public static T? Instance
    {
        get
        {
            if (Now.IsOver)
                return null;

            if (Now.Instance == null)
                Now.Instance = Scene.Find<T>();
            if (Now.Instance == null)
                Now.Instance = Scene.Create(typeof(T).FullName!).Add<T>();
            Scene.Keep(Now.Instance.Object);
            return Now.Instance;
        }
    }

    /// <summary>For several threads. It must have been asked for on the main thread before, where objects are made.</summary>
    public static T? InstanceThreadSafe
    {
        get
        {
            lock (gate)
                return Instance;
        }
    }

    protected override void OnDestroy()
    {
        if (Now.Instance == null || Now.Instance == this)
            (Now.Instance, Now.IsOver) = (null, true);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public T? Instance;
        public bool IsOver;
    }
}
