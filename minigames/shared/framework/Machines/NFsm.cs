using Engine;

namespace BraskG;

/// <summary>The state machine of flows and gestures; states and triggers are mostly texts.</summary>
public class NFsm<TState, TTrigger>(TState start, FiringMode mode = FiringMode.Queued) : StateMachine<TState, TTrigger>(start, mode)
    where TTrigger : notnull
{
    public NFsm<TState, TTrigger> ChangeFiringMode(FiringMode mode)
    {
        Mode = mode;
        return this;
    }

    public string GetGraphString() => ToDot();
}
