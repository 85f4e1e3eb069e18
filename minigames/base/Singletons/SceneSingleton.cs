using Engine;

namespace Vesk.MiniGameBase;

/// <summary>
/// The base of components of which there is one: that in the scene or, if there is none, a new one on an object of its own.
/// </summary>
public abstract class SceneSingleton<T> : Component where T : SceneSingleton<T>, new()
{
    private static T? instance;

    static SceneSingleton() => Game.Ended += static () => IsApplicationQuit = false;

    public static bool IsApplicationQuit { get; private set; }

    /// <summary>Null once the application quits.</summary>
    public static T? Instance
    {
        get
        {
            if (IsApplicationQuit)
                return null;
            if (instance != null)
                return instance;

            instance = Scene.FindAll<T>(hidden: true) is [var first, ..] ? first : Create();
            instance.OnSingletonInit();
            return instance;
        }
    }

    /// <summary>Destroys the object that carries it.</summary>
    public static void Dispose()
    {
        if (instance == null)
            return;

        instance.OnDispose();
        instance.Object.Destroy();
    }

    /// <summary>Does nothing; to call it through <see cref="Instance"/> makes the component.</summary>
    public void StartUp()
    {
    }

    protected override void OnQuit()
    {
        IsApplicationQuit = true;
        Dispose();
    }

    protected virtual void OnSingletonInit()
    {
    }

    protected virtual void OnDispose()
    {
    }

    private static T Create()
    {
        var owner = Scene.Create(typeof(T).Name);
        Scene.Keep(owner);
        return owner.Add<T>();
    }
}
