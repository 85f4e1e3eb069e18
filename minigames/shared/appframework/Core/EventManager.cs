using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore;

/// <summary>The framework's own events.</summary>
public static class EventConst
{
    public const int UI_UPDATEVIEW_UPDATE_PROGRESS = 100;
    public const int APPLICATION_PAUSE = 101;
}

/// <summary>Events by numbers, whose listeners all take the same kind of value.</summary>
public static class EventManager
{
    private static Dictionary<int, Delegate> All => Statics<State>.Now.All;

    public static void AddListener<T>(int eventType, Action<T> listener) => All[eventType] = Delegate.Combine(Check<T>(eventType), listener);

    public static void RemoveListener<T>(int eventType, Action<T> listener)
    {
        if (Delegate.Remove(Check<T>(eventType), listener) is { } others)
            All[eventType] = others;
        else
            All.Remove(eventType);
    }

    public static void Broadcast<T>(int eventType, T arg) => Check<T>(eventType)?.Invoke(arg);

    private static Action<T>? Check<T>(int eventType) => All.GetValueOrDefault(eventType) switch
    {
        null => null,
        Action<T> listeners => listeners,
        _ => throw new InvalidOperationException($"广播事件错误：事件{eventType}对应委托具有不同的类型"),
    };

    private sealed class State
    {
        public readonly Dictionary<int, Delegate> All = [];
    }
}
