using System.Reflection;
using Engine;
using Scripting;

namespace Vesk.MiniGameBase;

public delegate void OnEvent(int key, object? param);

/// <summary>Gets events without a delegate of its own.</summary>
public interface IEventSink
{
    void OnExcute(int code, object? context);
}

/// <summary>
/// The mini-games' events, by number. Listeners may come and go while an event is sent. A game's C# code hears nothing any more
/// when the game has been closed; scripts listen until they are taken off.
/// </summary>
public sealed class EventMessager : Singleton<EventMessager>
{
    private static Listeners AllListeners => Statics<Listeners>.Now;

    public static bool SendEvent(int key, object? param) => Instance.Send(key, param);

    public static bool RegisterEvent(int key, IEventSink sink) => Instance.Register(key, sink.OnExcute);

    public static void UnRegisterEvent(int key, IEventSink sink) => Instance.UnRegister(key, sink.OnExcute);

    /// <returns>False if that listener is there already.</returns>
    public bool Register(int key, OnEvent fun)
    {
        if (!AllListeners.TryGetValue(key, out var listeners))
            AllListeners[key] = listeners = new ListenerWrap();
        if (listeners.Add(fun))
            return true;

        Log.Warning("Already Register Same Event:" + key);
        return false;
    }

    public void UnRegister(int key, OnEvent fun)
    {
        if (!AllListeners.TryGetValue(key, out var listeners))
            return;

        listeners.Remove(fun);
        if (listeners.IsEmpty)
            AllListeners.Remove(key);
    }

    public void UnRegister(int key)
    {
        if (AllListeners.Remove(key, out var listeners))
            listeners.Clear();
    }

    /// <returns>Whether anybody listens to that number.</returns>
    public bool Send(int key, object? param)
    {
        if (!AllListeners.TryGetValue(key, out var listeners))
            return false;

        listeners.Send(key, param);
        return true;
    }

    /// <summary>Forgets all listeners.</summary>
    public void OnRecycled()
    {
        foreach (var listeners in AllListeners.Values)
            listeners.Clear();
        AllListeners.Clear();
    }

    /// <summary>A game is closed: what its code has left here would hear the next one.</summary>
    internal static void DropListeners(Predicate<Assembly> code)
    {
        foreach (var (key, listeners) in AllListeners.ToArray())
        {
            listeners.Drop(code);
            if (listeners.IsEmpty)
                AllListeners.Remove(key);
        }
    }

    protected override void OnDispose() => OnRecycled();

    /// <summary>The host's scripts listen, too, and to more than one game.</summary>
    [OutlivesGame]
    private sealed class Listeners() : Dictionary<int, ListenerWrap>(50);

    /// <summary>The listeners of one number, in their order.</summary>
    private sealed class ListenerWrap
    {
        private readonly List<OnEvent?> events = [];
        private int sends; // that go on; meanwhile, places are emptied, not removed

        public bool IsEmpty => events.TrueForAll(static listener => listener == null);

        public bool Add(OnEvent listener)
        {
            if (events.Contains(listener))
                return false;

            events.Add(listener);
            return true;
        }

        public void Remove(OnEvent listener)
        {
            var index = events.IndexOf(listener);
            if (index >= 0)
                events[index] = null;
            Tidy();
        }

        public void Clear() => Drop(static _ => true);

        public void Drop(Predicate<Assembly> code)
        {
            for (var i = 0; i < events.Count; i++)
                if (events[i] is { } listener && code(listener.Method.Module.Assembly))
                    events[i] = null;
            Tidy();
        }

        public void Send(int key, object? param)
        {
            sends++;
            try
            {
                for (int i = 0, end = events.Count; i < end; i++)
                {
                    if (events[i] is { } listener && (listener.Target is EngineObject { IsDestroyed: true } || ScriptState.IsOver(listener)))
                        events[i] = null; // it has gone without a word, perhaps with its game
                    events[i]?.Invoke(key, param);
                    if (events[i] != null) // who goes and comes back each time isn't told for ever
                        end = events.Count;
                }
            }
            finally
            {
                sends--;
                Tidy();
            }
        }

        private void Tidy()
        {
            if (sends == 0)
                events.RemoveAll(static listener => listener == null);
        }
    }
}
