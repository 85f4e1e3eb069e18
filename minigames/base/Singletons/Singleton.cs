using Engine;

namespace Vesk.MiniGameBase;

/// <summary>The base of plain classes with one object, made when it is first needed.</summary>
[Obsolete("Let the entry of the game hold it, which everybody reaches by its Instance.", DiagnosticId = OldNames.Singletons)]
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    private static T? instance;

    static Singleton() => Game.Ended += static () => instance = null;

    public static T Instance
    {
        get
        {
            if (instance == null)
            {
                instance = new T();
                instance.OnSingletonInit();
            }

            return instance;
        }
    }

    /// <summary>Says farewell to the object. The next use of <see cref="Instance"/> makes another.</summary>
    public static void Dispose()
    {
        var old = instance;
        instance = null;
        old?.OnDispose();
    }

    /// <summary>Does nothing; to call it through <see cref="Instance"/> makes the object.</summary>
    public void StartUp()
    {
    }

    protected virtual void OnSingletonInit()
    {
    }

    protected virtual void OnDispose()
    {
    }
}
