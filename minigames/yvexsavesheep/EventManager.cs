using Engine;
using Vesk.MiniGameBase;

namespace YvexSaveSheep;

/// <summary>
/// Tells everybody what happens in a level: "LevelStart" when the stroke has become a rope, "UpdateTime" for each second of the
/// pull, then "Succeed" or "Failed", and "LevelEnd" when the level is gone. Who listens has to stop that when it is destroyed.
/// </summary>
public static class EventManager
{
    private static EventTable<string> Events => Statics<State>.Now.Events;

    public static void AddEvent(string eventName, Action callback) => Events.Register(eventName, callback);

    public static void AddEvent<T>(string eventName, Action<T> callback) => Events.Register(eventName, callback);

    public static void RemoveEvent(string eventName, Action callback) => Events.UnRegister(eventName, callback);

    public static void RemoveEvent<T>(string eventName, Action<T> callback) => Events.UnRegister(eventName, callback);

    public static void RemoveAllEvents() => Events.RemoveAll();

    public static void DispatchEvent(string eventName) => Events.Dispatch(eventName);

    public static void DispatchEvent<T>(string eventName, T arg) => Events.Dispatch(eventName, arg);

    private sealed class State
    {
        public readonly EventTable<string> Events = new();
    }
}
