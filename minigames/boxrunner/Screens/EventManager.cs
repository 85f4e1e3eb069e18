using Engine;

namespace BoxRunner;

public enum EventKey
{
    EventNone,
    EventLanguageChange,
    EventLoadAssetBundle,
    EventUpdateLoadProgress,
    EventShowDel,
    EventHideDel,
    EventFreshRedPacket,
}

/// <summary>Lets the screens tell each other what has happened.</summary>
public sealed class EventManager
{
    private readonly Dictionary<EventKey, Action?> eventDic = [];

    public static EventManager Instance => Statics<EventManager>.Now;

    public void AddEvent(EventKey key, Action callback) => eventDic[key] = eventDic.GetValueOrDefault(key) + callback;

    public void DelEvent(EventKey key, Action callback)
    {
        if (eventDic.TryGetValue(key, out var callbacks))
            eventDic[key] = callbacks - callback;
    }

    public void TriggerEvent(EventKey key)
    {
        if (eventDic.GetValueOrDefault(key) is { } callbacks)
            callbacks();
        else
            Log.Error("this event list is null:" + key);
    }
}
