using Engine;

namespace BraskG;

/// <summary>A machine with triggers that lead somewhere from every state.</summary>
/// <param name="anyState">Stands for every state: what it permits can be fired by <see cref="FireAny"/>.</param>
public class BrkFsm<TState, TTrigger>(TState anyState, TState start, FiringMode mode) : NFsm<TState, TTrigger>(start, mode)
    where TTrigger : notnull
{
    private readonly Dictionary<TTrigger, TState> anyToSet = [];

    public void AddAnyTo(TState state, TTrigger trigger)
    {
        anyToSet.Add(trigger, state);
        Configure(anyState).Permit(trigger, state);
    }

    public void SetStateAsAny() => State = anyState;

    /// <summary>Fires a trigger that leads somewhere from every state. One that doesn't changes nothing.</summary>
    /// <param name="canReEnter">Whether a state that is present already is left and entered again.</param>
    public void FireAny(TTrigger trigger, bool Immediate, bool canReEnter)
    {
        var before = State;
        if (!canReEnter && anyToSet.TryGetValue(trigger, out var target) && EqualityComparer<TState>.Default.Equals(target, before))
            return;

        SetStateAsAny();
        if (!CanFire(trigger))
        {
            State = before;
            return;
        }

        var usual = Mode;
        if (Immediate)
            Mode = FiringMode.Immediate;
        try
        {
            Fire(trigger);
        }
        finally
        {
            Mode = usual;
        }
    }
}

public static class BrkFsmEx
{
    /// <summary>Lets a trigger lead to the configured state from every other.</summary>
    public static StateSetup<TState, TTrigger> Any<TState, TTrigger>(this StateSetup<TState, TTrigger> configuration, TTrigger trigger) where TTrigger : notnull
    {
        ((BrkFsm<TState, TTrigger>)configuration.Machine).AddAnyTo(configuration.State, trigger);
        return configuration;
    }

    /// <summary>Fires the default trigger when the machine is activated in this state.</summary>
    public static StateSetup<TState, TTrigger> OnActiveFireDefault<TState, TTrigger>(this StateSetup<TState, TTrigger> configuration) where TTrigger : struct =>
        configuration.OnActivate(() => configuration.Machine.TryFire(default));
}
