using Engine;

namespace ThrowPort;

public delegate void CallBack();

public delegate void CallBack<in T>(T arg);

public enum MyEventType
{
    StartThrowWeapon,
    DuringThrowWeapon,
    FinishThrowWeapon,

    /// <summary>With the velocity, a <see cref="System.Numerics.Vector2"/>.</summary>
    ShootWeapon,
    GameOver,
    OneEnenmyDead,
    BossHurt,
    PlayerDead,
}

/// <summary>What happens in a level, for whoever wants to know. An event has one kind of listener: with a value, or without.</summary>
public static class EventCenter
{
    private static Dictionary<MyEventType, Delegate> Table => Statics<State>.Now.Table;

    public static void AddListener(MyEventType eventType, CallBack callBack) => Add(eventType, callBack);

    public static void AddListener<T>(MyEventType eventType, CallBack<T> callBack) => Add(eventType, callBack);

    public static void RemoveListener(MyEventType eventType, CallBack callBack) => Remove(eventType, callBack);

    public static void RemoveListener<T>(MyEventType eventType, CallBack<T> callBack) => Remove(eventType, callBack);

    public static void Broadcast(MyEventType eventType) => Find<CallBack>(eventType)?.Invoke();

    public static void Broadcast<T>(MyEventType eventType, T arg) => Find<CallBack<T>>(eventType)?.Invoke(arg);

    private static void Add(MyEventType eventType, Delegate callBack)
    {
        var present = Table.GetValueOrDefault(eventType);
        if (present != null && present.GetType() != callBack.GetType())
            throw new InvalidOperationException($"尝试为事件{eventType}添加不同类型的委托，当前事件所对应的委托是{present.GetType()}，要添加的委托类型为{callBack.GetType()}");

        Table[eventType] = Delegate.Combine(present, callBack);
    }

    private static void Remove(MyEventType eventType, Delegate callBack)
    {
        if (!Table.TryGetValue(eventType, out var present))
            throw new InvalidOperationException($"移除监听错误：没有事件码{eventType}");
        if (present.GetType() != callBack.GetType())
            throw new InvalidOperationException($"移除监听错误：尝试为事件{eventType}移除不同类型的委托，当前委托类型为{present.GetType()}，要移除的委托类型为{callBack.GetType()}");

        if (Delegate.Remove(present, callBack) is { } rest)
            Table[eventType] = rest;
        else
            Table.Remove(eventType);
    }

    private static T? Find<T>(MyEventType eventType) where T : Delegate =>
        !Table.TryGetValue(eventType, out var present) ? null
        : present as T ?? throw new InvalidOperationException($"广播事件错误：事件{eventType}对应委托具有不同的类型");

    private sealed class State
    {
        public readonly Dictionary<MyEventType, Delegate> Table = [];
    }
}
