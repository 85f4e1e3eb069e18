namespace VeskBrainTeaser.SampleFrame02;

/// <summary>What the parts of the game tell each other, by name. All listeners of one name take the same kind of value.</summary>
public sealed class EventManager : BaseManager<EventManager>
{
    private readonly Dictionary<string, Delegate> events = [];

    public void AddListener(string name, Action action) => Add(name, action);

    public void AddListener<T>(string name, Action<T> action) => Add(name, action);

    public void RemoveListener(string name, Action action) => Remove(name, action);

    public void RemoveListener<T>(string name, Action<T> action) => Remove(name, action);

    public void TriggerEvent(string name) => (events.GetValueOrDefault(name) as Action)?.Invoke();

    public void TriggerEvent<T>(string name, T info) => (events.GetValueOrDefault(name) as Action<T>)?.Invoke(info);

    public void Clear() => events.Clear();

    private void Add(string name, Delegate action) => events[name] = Delegate.Combine(events.GetValueOrDefault(name), action);

    private void Remove(string name, Delegate action)
    {
        if (!events.TryGetValue(name, out var all))
            return;

        if (Delegate.Remove(all, action) is { } others)
            events[name] = others;
        else
            events.Remove(name);
    }
}
