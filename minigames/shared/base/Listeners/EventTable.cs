namespace Vesk.MiniGameBase;

/// <summary>
/// Handlers by the kind, or name, of what they wait for. Those of one kind take the same type of value, or none. They may come
/// and go while they are told.
/// </summary>
public sealed class EventTable<TKind> where TKind : notnull
{
    private readonly Dictionary<TKind, Delegate> events = [];

    public void Register<T>(TKind kind, Action<T> handler) => Set(kind, Delegate.Combine(events.GetValueOrDefault(kind), handler));

    public void UnRegister<T>(TKind kind, Action<T> handler) => Set(kind, Delegate.Remove(events.GetValueOrDefault(kind), handler));

    public void Dispatch<T>(TKind kind, T value)
    {
        if (events.TryGetValue(kind, out var handlers))
            ((Action<T>)handlers)(value);
    }

    public void Register(TKind kind, Action handler) => Set(kind, Delegate.Combine(events.GetValueOrDefault(kind), handler));

    public void UnRegister(TKind kind, Action handler) => Set(kind, Delegate.Remove(events.GetValueOrDefault(kind), handler));

    public void Dispatch(TKind kind)
    {
        if (events.TryGetValue(kind, out var handlers))
            ((Action)handlers)();
    }

    public void RemoveAll() => events.Clear();

    private void Set(TKind kind, Delegate? handlers)
    {
        if (handlers != null)
            events[kind] = handlers;
        else
            events.Remove(kind);
    }
}
