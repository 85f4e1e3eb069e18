using Engine;
using Vesk.MiniGameBase;

namespace TrampolineRace;

public static class EventDefine
{
    /// <summary>A ball has fallen through a goal, which is told with it.</summary>
    public const int GoalTrigger = 101;
}

/// <summary>Tells what happens in a race, for whoever wants to know.</summary>
public sealed class EventManager
{
    private readonly EventTable<int> events = new();

    public static EventManager Instance => Statics<EventManager>.Now;

    public void AddListener(int eventId, Action<GoalTrigger> callBack) => events.Register(eventId, callBack);

    public void RemoveListener(int eventId, Action<GoalTrigger> callBack) => events.UnRegister(eventId, callBack);

    public void Broadcast(int eventId, GoalTrigger goal) => events.Dispatch(eventId, goal);
}
