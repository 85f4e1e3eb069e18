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
    private readonly Dictionary<EventKey, Subscriptions> events = [];
    private readonly Dictionary<int, HashSet<EventKey>> joined = []; // by subscriber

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
            Leave(name, suber.GetSuberId());
    }

    public void FireAction(string? key, EngineObject? targerId = null)
    {
        if (events.TryGetValue(EventKey.Of(null, key, targerId), out var subscriptions))
            subscriptions.ForEach(static (handler, _) => (handler as Action)?.Invoke(), 0);
    }

    /// <summary>Each subscriber has one handler for an event that tells a value: the first.</summary>
    public void Sub<T>(IEventSuber suber, Action<T> action, string? extraKey = null, EngineObject? targerId = null) => SubCore<T>(suber, action, extraKey, targerId);

    /// <inheritdoc cref="Sub{T}(IEventSuber, Action{T}, string?, EngineObject?)"/>
    public void Sub<T>(IEventSuber suber, Func<T, Task> action, string? extraKey = null, EngineObject? targerId = null) => SubCore<T>(suber, action, extraKey, targerId);

    /// <param name="action">Not looked at: the subscriber's handler goes, whichever it is.</param>
    public void UnSub<T>(IEventSuber suber, Delegate? action, string? extraKey = null, EngineObject? targerId = null)
    {
        var name = EventKey.Of(typeof(T), extraKey, targerId);
        if (events.ContainsKey(name))
            Leave(name, suber.GetSuberId());
        else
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
        subscriptions.ForEach(
            (handler, value) =>
            {
                if (handler is Func<T, Task> slow)
                    (tasks ??= []).Add(slow(value));
                else
                    (handler as Action<T>)?.Invoke(value);
            },
            obj);
        return tasks != null ? Task.WhenAll(tasks) : Task.CompletedTask;
    }

    /// <summary>Takes a subscriber out of every event.</summary>
    public void UnSubAll(IEventSuber suber)
    {
        if (!joined.Remove(suber.GetSuberId(), out var names))
            return;

        foreach (var name in names)
            Leave(name, suber.GetSuberId());
    }

    protected override void OnDestroy()
    {
        events.Clear();
        joined.Clear();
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
        var id = suber.GetSuberId();
        if (!events.TryGetValue(name, out var subscriptions))
            events[name] = subscriptions = new Subscriptions();
        subscriptions.Add(id, handler);
        if (!joined.TryGetValue(id, out var names))
            joined[id] = names = [];
        names.Add(name);
    }

    private void Leave(EventKey name, int suber)
    {
        if (joined.TryGetValue(suber, out var names) && names.Remove(name) && names.Count == 0)
            joined.Remove(suber);
        if (events.TryGetValue(name, out var subscriptions) && subscriptions.Remove(suber) == 0)
            events.Remove(name);
    }

    private Subscription? Find(EventKey name, IEventSuber suber) => events.GetValueOrDefault(name)?.Find(suber.GetSuberId());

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

    /// <summary>Those of one event, in their order. Handlers may subscribe and leave while they are called.</summary>
    private sealed class Subscriptions
    {
        private readonly Dictionary<int, Subscription> known = []; // by subscriber
        private readonly List<Subscription> order = [];
        private int calls; // that go on; meanwhile, nobody moves up

        public Subscription? Find(int suber) => known.GetValueOrDefault(suber);

        public void Add(int suber, Delegate handler)
        {
            var added = new Subscription { Handler = handler };
            known.Add(suber, added);
            order.Add(added);
        }

        /// <returns>How many are left.</returns>
        public int Remove(int suber)
        {
            if (known.Remove(suber, out var leaver))
                leaver.Handler = null;
            if (calls == 0 && known.Count < order.Count / 2)
                order.RemoveAll(static subscription => subscription.Handler == null);
            return known.Count;
        }

        public void ForEach<T>(Action<Delegate?, T> call, T value)
        {
            calls++;
            try
            {
                for (int i = 0, count = order.Count; i < count; i++)
                    call(order[i].Handler, value);
            }
            finally
            {
                calls--;
            }
        }
    }

    private sealed class Subscription
    {
        /// <summary>Null once its subscriber has left, perhaps while the event is being told.</summary>
        public Delegate? Handler { get; set; }
    }
}
