using Engine;

namespace YvexSaveSheep;

/// <summary>
/// Tells everybody what happens in a level: "LevelStart" when the stroke has become a rope, "UpdateTime" for each second of the
/// pull, then "Succeed" or "Failed". Who listens has to stop that when it is destroyed.
/// </summary>
public static class EventManager
{
    private static Dictionary<string, List<Action>> Events => Statics<Dictionary<string, List<Action>>>.Now;

    public static void AddEvent(string eventName, Action callback)
    {
        if (!Events.TryGetValue(eventName, out var handlers))
            Events.Add(eventName, handlers = []);
        handlers.Add(callback);
    }

    public static void RemoveEvent(string eventName, Action callback)
    {
        if (Events.TryGetValue(eventName, out var handlers) && handlers.Remove(callback) && handlers.Count == 0)
            Events.Remove(eventName);
    }

    public static void DispatchEvent(string eventName)
    {
        if (!Events.TryGetValue(eventName, out var handlers))
            return;

        foreach (var handler in handlers.ToArray()) // they may leave meanwhile
            handler();
    }
}
