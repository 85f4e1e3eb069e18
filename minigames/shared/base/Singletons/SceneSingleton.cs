using Engine;

namespace Vesk.MiniGameBase;

/// <summary>The base of components of which there is one, found or made by <see cref="Scene.One{T}"/>, until the application quits.</summary>
[Obsolete("Use Scene.One<T>() for services, Scene.Get<T>() for what a level has.", DiagnosticId = OldNames.Singletons)]
public abstract class SceneSingleton<T> : Component where T : SceneSingleton<T>, new()
{
    private bool isKnown;

    public static bool IsApplicationQuit => Statics<State>.Now.IsOver;

    /// <summary>Null once the application quits.</summary>
    public static T? Instance
    {
        get
        {
            if (IsApplicationQuit)
                return null;

            var one = Scene.One<T>();
            if (one.isKnown)
                return one;

            one.isKnown = true;
            one.OnSingletonInit();
            return one;
        }
    }

    /// <summary>Destroys the object that carries it.</summary>
    public static void Dispose()
    {
        var one = Scene.FindAll<T>(hidden: true).Find(static one => one.isKnown);
        if (one == null)
            return;

        one.OnDispose();
        one.Object.Destroy();
    }

    /// <summary>Does nothing; to call it through <see cref="Instance"/> makes the component.</summary>
    public void StartUp()
    {
    }

    protected override void OnQuit()
    {
        Statics<State>.Now.IsOver = true;
        Dispose();
    }

    protected virtual void OnSingletonInit()
    {
    }

    protected virtual void OnDispose()
    {
    }

    [OutlivesGame]
    private sealed class State
    {
        public bool IsOver;
    }
}
