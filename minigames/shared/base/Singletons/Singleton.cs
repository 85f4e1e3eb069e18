using Engine;

namespace Vesk.MiniGameBase;

/// <summary>The base of plain classes with one object, made when it is first needed.</summary>
[Obsolete("Let the entry of the game hold it, which everybody reaches by its Instance.", DiagnosticId = OldNames.Singletons)]
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    public static T Instance
    {
        get
        {
            var now = Statics<State>.Now;
            if (now.Instance != null)
                return now.Instance;

            now.Instance = new T();
            now.Instance.OnSingletonInit();
            return now.Instance;
        }
    }

    /// <summary>Says farewell to the object. The next use of <see cref="Instance"/> makes another.</summary>
    public static void Dispose()
    {
        var old = Statics<State>.Now.Instance;
        Statics<State>.Now.Instance = null;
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

    private sealed class State
    {
        public T? Instance;
    }
}
