using Engine;

namespace BraskG;

/// <summary>Who subscribes to events.</summary>
public interface IEventSuber
{
    /// <summary>Whether it ever has, and so has to leave them at its end.</summary>
    bool isEventSuber { get; set; }

    int GetSuberId();
}

/// <summary>
/// The events of a game. Each has a name and a target, which is the game's main object unless another is given; some tell a
/// value, and then its type and an extra key stand for the name.
/// </summary>
public sealed class DelegateMgr<TGame> : BraskSceneSingleton<TGame, DelegateMgr<TGame>> where TGame : BraskGame<TGame>
{
    // The arrays are replaced when they change, so that handlers may subscribe and leave while they are called.
    private readonly Dictionary<EventKey, Subscription[]> events = [];

    private static bool KeepsFirst => BraskGame<TGame>.Instance != null && BraskGame<TGame>.Instance.KeepsFirstHandler;

    public void SubAcion(IEventSuber suber, Action action, string? key, EngineObject? targerId = null)
    {
        var name = EventKey.Of(null, key, targerId);
        var known = Find(name, suber);
        if (known == null)
            Add(name, suber, action);
        else if (!KeepsFirst)
            known.Handler = Delegate.Combine(known.Handler, action);
    }

    public void UnSubAction(IEventSuber suber, Action action, string? key, EngineObject? targerId = null)
    {
        var name = EventKey.Of(null, key, targerId);
        if (!events.ContainsKey(name))
            Log.Info($"不存在delegate： {key}");

        var known = Find(name, suber);
        if (known == null)
            return;

        known.Handler = KeepsFirst ? null : Delegate.Remove(known.Handler, action);
        if (known.Handler == null)
            Remove(name, known);
    }

    public void FireAction(string? key, EngineObject? targerId = null)
    {
        foreach (var subscription in events.GetValueOrDefault(EventKey.Of(null, key, targerId)) ?? [])
            (subscription.Handler as Action)?.Invoke();
    }

    /// <summary>Each subscriber has one handler for an event that tells a value: the first.</summary>
    public void Sub<T>(IEventSuber suber, Action<T> action, string? extraKey = null, EngineObject? targerId = null) => SubCore<T>(suber, action, extraKey, targerId);

    /// <inheritdoc cref="Sub{T}(IEventSuber, Action{T}, string?, EngineObject?)"/>
    public void Sub<T>(IEventSuber suber, Func<T, Task> action, string? extraKey = null, EngineObject? targerId = null) => SubCore<T>(suber, action, extraKey, targerId);

    /// <param name="action">Not looked at: the subscriber's handler goes, whichever it is.</param>
    public void UnSub<T>(IEventSuber suber, Delegate? action, string? extraKey = null, EngineObject? targerId = null)
    {
        var name = EventKey.Of(typeof(T), extraKey, targerId);
        var known = Find(name, suber);
        if (known != null)
            Remove(name, known);
        else if (!events.ContainsKey(name))
            Log.Info($"不存在delegate： {name.Name}");
    }

    /// <summary>Doesn't wait for handlers that take their time.</summary>
    public void Fire<T>(T obj, string? extraKey = null, EngineObject? targerId = null) => FireAsync(obj, extraKey, targerId);

    /// <returns>Done when all handlers are; null if there are none.</returns>
    public Task? FireAsync<T>(T obj, string? extraKey = null, EngineObject? targerId = null)
    {
        if (!events.TryGetValue(EventKey.Of(typeof(T), extraKey, targerId), out var subscriptions))
            return null;

        List<Task>? tasks = null;
        foreach (var subscription in subscriptions)
        {
            if (subscription.Handler is Func<T, Task> slow)
                (tasks ??= []).Add(slow(obj));
            else
                (subscription.Handler as Action<T>)?.Invoke(obj);
        }

        return tasks != null ? Task.WhenAll(tasks) : Task.CompletedTask;
    }

    /// <summary>Takes a subscriber out of every event.</summary>
    public void UnSubAll(IEventSuber suber)
    {
        foreach (var name in events.Keys.ToArray())
            if (Find(name, suber) is { } known)
                Remove(name, known);
    }

    protected override void OnDestroy()
    {
        events.Clear();
        base.OnDestroy();
    }

    private void SubCore<T>(IEventSuber suber, Delegate action, string? extraKey, EngineObject? targerId)
    {
        var name = EventKey.Of(typeof(T), extraKey, targerId);
        if (Find(name, suber) == null)
            Add(name, suber, action);
    }

    private void Add(EventKey name, IEventSuber suber, Delegate handler)
    {
        suber.isEventSuber = true;
        events[name] = [.. events.GetValueOrDefault(name) ?? [], new Subscription { Suber = suber.GetSuberId(), Handler = handler }];
    }

    private void Remove(EventKey name, Subscription subscription)
    {
        subscription.Handler = null;
        var others = Array.FindAll(events[name], other => other != subscription);
        if (others.Length > 0)
            events[name] = others;
        else
            events.Remove(name);
    }

    private Subscription? Find(EventKey name, IEventSuber suber)
    {
        var id = suber.GetSuberId();
        return events.TryGetValue(name, out var subscriptions) ? Array.Find(subscriptions, subscription => subscription.Suber == id) : null;
    }

    /// <param name="Value">The type of the value that it tells, or null.</param>
    private readonly record struct EventKey(Type? Value, string? Name, int Target)
    {
        public static EventKey Of(Type? value, string? key, EngineObject? target)
        {
            EngineObject? owner = ReferenceEquals(target, null) ? BraskGame<TGame>.Instance : target;
            var name = key?.Trim();
            if (value != null)
                name = string.IsNullOrEmpty(name) ? value.Name : $"{value.Name}_{name}";
            return new EventKey(value, name, ReferenceEquals(owner, null) ? 0 : owner.InstanceId);
        }
    }

    private sealed class Subscription
    {
        public required int Suber { get; init; }

        /// <summary>Null once it is removed, perhaps while the event is being told.</summary>
        public Delegate? Handler { get; set; }
    }
}
