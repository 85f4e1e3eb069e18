using Engine;

namespace War.Script;

/// <summary>
/// A component of which there is one, that outlives the scenes. It is found or made when it is first asked for. Once it has been
/// destroyed there is none until the game ends, so that nothing brings it back while everything is closed.
/// </summary>
public abstract class Singleton<T> : Component where T : Singleton<T>
{
    private static readonly Lock gate = new();
    private static T? instance;
    private static bool isOver;

    static Singleton() => Game.Ended += static () => (instance, isOver) = (null, false);

    public static T? Instance
    {
        get
        {
            if (isOver)
                return null;

            if (instance == null)
                instance = Scene.Find<T>();
            if (instance == null)
                instance = Scene.Create(typeof(T).FullName!).Add<T>();
            Scene.Keep(instance.Object);
            return instance;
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
        if (instance == null || instance == this)
            (instance, isOver) = (null, true);
    }
}
