using Engine;
using Vesk.MiniGameBase;

namespace CartScribble;

/// <summary>What the parts of a race tell each other by name.</summary>
public static class Events
{
    /// <summary>Something has been pressed that may have begun the race.</summary>
    public const string GAME_STATE_CHANGED = "game_state_changed";
    public const string INPUT_POINTER_DOWN = "input_pointer_down";
    public const string INPUT_POINTER_UP = "input_pointer_up";
}

/// <summary>Brings events to those who listen. Buttons name theirs in the template.</summary>
public sealed class EventManager : Component
{
    private readonly EventTable<string> listeners = new();

    public static EventManager instance => GameManager.instance.Get<EventManager>();

    public void Listen(string name, Action listener) => listeners.Register(name, listener);

    public void EmitEvent(string name) => listeners.Dispatch(name);
}
