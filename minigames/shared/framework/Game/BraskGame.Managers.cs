using Engine;

namespace BraskG;

public abstract partial class BraskGame<TGame>
{
    /// <summary>By the short names of their classes.</summary>
    public readonly Dictionary<string, IBraskSingleton> mgrDict = [];

    /// <summary>Those for which the start waits, and whether they are ready.</summary>
    public readonly Dictionary<IBraskSingleton, bool> initDict = [];

    /// <summary>In the order in which they came.</summary>
    public readonly List<string> mgrNameList = [];

    private readonly HashSet<Component> removed = []; // they live on until the end of the frame
    private bool isInited;

    /// <summary>Raised once, when the game begins.</summary>
    public static event Action? onInited
    {
        add => Now.Inited += value;
        remove => Now.Inited -= value;
    }

    /// <summary>Whether all managers are ready, and the game has begun.</summary>
    public static bool IsInited => Instance != null && Instance.isInited;

    private static TGame Current => Instance != null ? Instance : throw new InvalidOperationException($"No {typeof(TGame).FullName} is open.");

    /// <summary>Makes a manager on an object of its own. If there is one of that name, it stays, and is returned.</summary>
    public static T? AddMgr<T>() where T : Component, IBraskSingleton
    {
        var name = Name<T>.Value;
        if (Current.Find(name) is { } known)
        {
            LogIfAsked($"mgr exist : {typeof(T).FullName}");
            return known as T;
        }

        var owner = Scene.Create(name, Current.Object);
        return AddMgrByName(owner.Add<T>(), name);
    }

    /// <inheritdoc cref="AddMgr{T}()"/>
    public static T? AddMgr<T>(T tt) where T : Component, IBraskSingleton => AddMgrByName(tt, Name<T>.Value);

    public static T? AddMgrByName<T>(T tt, string name) where T : Component, IBraskSingleton
    {
        if (Current.Find(name) is { } known)
        {
            Log.Warning($"mgr exist : {name}");
            return known as T;
        }

        Current.Register(name, tt);
        tt.Object.Name = $"{Current.mgrNameList.Count}:{name}";
        return tt;
    }

    /// <summary>As above, but leaves the object's name alone.</summary>
    public static void AddMgr(Type type, IBraskSingleton manager)
    {
        if (manager is Component component && Current.removed.Contains(component))
            return;

        if (Current.Find(NameOf(type)) == null)
            Current.Register(NameOf(type), manager);
        else
            LogIfAsked($"mgr exist : {type.FullName}");
    }

    /// <summary>The manager of that class; null if the game has none, or isn't open.</summary>
    public static T? GetMgr<T>() where T : Component, IBraskSingleton
    {
        var game = Instance;
        if (game == null)
            return null;
        if (game.Find(Name<T>.Value) is { } known)
            return known as T;

        var found = game.FindInScene<T>();
        if (found != null)
            AddMgr(typeof(T), found);
        else
            LogIfAsked($"mgr not exist : {typeof(T).FullName}");
        return found;
    }

    public static Component? GetMgrByName(string name) => Instance != null ? Instance.GetMgr(name) : null;

    public Component? GetMgrByName2(string name) => GetMgr(name);

    public Component? GetMgr(string name) => Find(name) as Component;

    /// <returns>Whether there was one.</returns>
    public static bool RemoveMgr<T>() where T : Component, IBraskSingleton
    {
        var name = Name<T>.Value;
        if (Current.Find(name) is not { } manager)
            return false;

        Current.Unregister(name, manager);
        if (manager is Component component)
        {
            Current.removed.RemoveWhere(static earlier => earlier.IsDestroyed);
            Current.removed.Add(component);
            component.Object.Destroy();
        }

        return true;
    }

    /// <summary>Calls back when the game begins: at once if it has.</summary>
    public static void RegisterOnAsyncInited(Action callback)
    {
        if (IsInited)
            callback();
        else
            onInited += callback;
    }

    public static bool IsAllAysncInited() => !Current.initDict.Any(static known => !known.Value && known.Key is not Component { IsDestroyed: true });

    /// <summary>For managers to tell that they are ready, or not any longer.</summary>
    public static void SetInitBool(IBraskSingleton manager, bool value)
    {
        if (Current.initDict.ContainsKey(manager))
            Current.initDict[manager] = value;
    }

    public static void SetInited()
    {
        if (IsInited)
            return;

        Current.isInited = true;
        var callbacks = Now.Inited;
        Now.Inited = null;
        foreach (var callback in Delegate.EnumerateInvocationList(callbacks))
            if (IsInited) // one may have closed the game
                Begin(callback);
        Log.Info("mgr inited");
    }

    /// <summary>If one manager fails, the others begin all the same.</summary>
    private static void Begin(Action callback)
    {
        try
        {
            callback();
        }
        catch (Exception error)
        {
            Log.Error(error, typeof(TGame).FullName!);
        }
    }

    /// <summary>Without the number of type parameters that generic classes bear.</summary>
    private static string NameOf(Type type) => type.Name.Split('`')[0];

    private static class Name<T>
    {
        public static string Value { get; } = NameOf(typeof(T));
    }

    private static void LogIfAsked(string text)
    {
        if (DebugMgr)
            Log.Info(text);
    }

    private void Register(string name, IBraskSingleton manager)
    {
        LogIfAsked($"add mgr : {manager.GetType().FullName}");
        mgrDict.Add(name, manager);
        mgrNameList.Add(name);
        if (manager.needAysncInit)
            initDict[manager] = manager is IBraskAsync { isAsyncInited: true };
    }

    private void Unregister(string name, IBraskSingleton manager)
    {
        mgrDict.Remove(name);
        mgrNameList.Remove(name);
        initDict.Remove(manager);
    }

    private T? FindInScene<T>() where T : Component => Scene.FindAll<T>(hidden: true).Find(manager => !removed.Contains(manager));

    /// <summary>One that was destroyed makes room for another.</summary>
    private IBraskSingleton? Find(string name)
    {
        var manager = mgrDict.GetValueOrDefault(name);
        if (manager is not Component { IsDestroyed: true })
            return manager;

        Unregister(name, manager);
        return null;
    }
}
