using Engine;

namespace Pirell.Comp;

public enum InitState
{
    NothingInited,
    FirstInited,
    SecondInited,
}

public abstract class AbstractBehavior : Component;

/// <summary>Wakes in two phases: when it is made, and before its first frame, or earlier if somebody needs it.</summary>
public abstract class BaseBehavior : AbstractBehavior
{
    public InitState m_initState { get; private set; }

    /// <summary>Goes through the phases up to that one. None runs twice.</summary>
    public void DoInit(InitState target)
    {
        if (m_initState == InitState.NothingInited && target > m_initState)
        {
            m_initState = InitState.FirstInited;
            OnInitFirst();
        }

        if (m_initState == InitState.FirstInited && target > m_initState)
        {
            m_initState = InitState.SecondInited;
            OnInitSecond();
        }
    }

    protected override void OnCreate() => DoInit(InitState.FirstInited);

    protected override void OnStart() => DoInit(InitState.SecondInited);

    protected virtual void OnInitFirst()
    {
    }

    protected virtual void OnInitSecond()
    {
    }
}

/// <summary>Objects of which there is one for each name.</summary>
public static class Singletons
{
    private static Dictionary<string, BaseBehavior> All => Statics<State>.Now.All;

    /// <summary>The behaviour of that name, made if there is none; null if it is of another class.</summary>
    public static T? Get<T>(string name) where T : BaseBehavior
    {
        if (!All.TryGetValue(name, out var found) || found == null)
            All[name] = found = Scene.Create(name).Add<T>();
        return found as T;
    }

    public static void Destroy(string name)
    {
        if (All.Remove(name, out var found) && found != null)
            found.Object.DestroyNow();
    }

    public static void Clear()
    {
        foreach (var name in All.Keys.ToArray())
            Destroy(name);
    }

    private sealed class State
    {
        public readonly Dictionary<string, BaseBehavior> All = [];
    }
}
