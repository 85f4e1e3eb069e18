namespace Engine;

/// <summary>What a state permits and does; made by <see cref="StateMachine{TState, TTrigger}.Configure"/>.</summary>
public sealed class StateSetup<TState, TTrigger>
    where TTrigger : notnull
{
    private readonly List<StateWay<TState, TTrigger>> ways = [];

    internal StateSetup(StateMachine<TState, TTrigger> machine, TState state) => (Machine, State) = (machine, state);

    public StateMachine<TState, TTrigger> Machine { get; }

    public TState State { get; }

    internal StateSetup<TState, TTrigger>? Outer { get; private set; }

    internal StateSetup<TState, TTrigger>? First { get; private set; }

    internal Action<StateChange<TState, TTrigger>>? Entered { get; private set; }

    internal Action<StateChange<TState, TTrigger>>? Exited { get; private set; }

    internal Action? Activated { get; private set; }

    /// <summary>Lets a trigger lead to another state.</summary>
    /// <param name="guard">Asked each time whether the way is open.</param>
    public StateSetup<TState, TTrigger> Permit(TTrigger trigger, TState destination, Func<bool>? guard = null)
    {
        if (EqualityComparer<TState>.Default.Equals(State, destination))
            throw new ArgumentException($"\"{trigger}\" leads from \"{State}\" to itself. Use PermitReentry, or Ignore.");
        return Add(trigger, guard, $"{destination}", (machine, trigger) => machine.Change(destination, trigger));
    }

    /// <summary>Lets a trigger lead to a state that is found out when it is fired.</summary>
    public StateSetup<TState, TTrigger> PermitDynamic(TTrigger trigger, Func<TState> destination, Func<bool>? guard = null) =>
        Add(trigger, guard, "?", (machine, trigger) => machine.Change(destination(), trigger));

    /// <summary>Lets a trigger leave the state and enter it again.</summary>
    public StateSetup<TState, TTrigger> PermitReentry(TTrigger trigger, Func<bool>? guard = null) =>
        Add(trigger, guard, $"{State}", (machine, trigger) => machine.Change(State, trigger));

    /// <summary>Takes a trigger without doing anything.</summary>
    public StateSetup<TState, TTrigger> Ignore(TTrigger trigger, Func<bool>? guard = null) => Add(trigger, guard, null, static (_, _) => { });

    /// <summary>Lets a trigger do something without leaving the state.</summary>
    public StateSetup<TState, TTrigger> InternalTransition(TTrigger trigger, Action action, Func<bool>? guard = null) =>
        Add(trigger, guard, null, (_, _) => action());

    /// <summary>Puts this state into another one.</summary>
    public StateSetup<TState, TTrigger> SubstateOf(TState outer)
    {
        var setup = Machine.Configure(outer);
        for (var above = setup; above != null; above = above.Outer)
            if (above == this)
                throw new ArgumentException($"\"{State}\" can't stand within \"{outer}\", which stands within it.");

        Outer = setup;
        return this;
    }

    /// <summary>Says in which inner state this one begins.</summary>
    public StateSetup<TState, TTrigger> InitialTransition(TState inner)
    {
        First = Machine.Configure(inner).SubstateOf(State);
        return this;
    }

    public StateSetup<TState, TTrigger> OnEntry(Action action) => OnEntry(_ => action());

    public StateSetup<TState, TTrigger> OnEntry(Action<StateChange<TState, TTrigger>> action)
    {
        Entered += action;
        return this;
    }

    public StateSetup<TState, TTrigger> OnExit(Action action) => OnExit(_ => action());

    public StateSetup<TState, TTrigger> OnExit(Action<StateChange<TState, TTrigger>> action)
    {
        Exited += action;
        return this;
    }

    /// <summary>Runs when the machine is activated in this state.</summary>
    public StateSetup<TState, TTrigger> OnActivate(Action action)
    {
        Activated += action;
        return this;
    }

    /// <summary>The open way for a trigger, or null; several would leave the machine without a choice.</summary>
    internal StateWay<TState, TTrigger>? FindWay(TTrigger trigger)
    {
        var open = ways.Where(way => way.IsFor(trigger)).ToList();
        return open.Count < 2
            ? open.FirstOrDefault()
            : throw new InvalidOperationException($"\"{trigger}\" has several open ways from the state \"{State}\". Their guards must exclude one another.");
    }

    internal IEnumerable<string> ToDot()
    {
        yield return $"\"{State}\";";
        if (Outer != null)
            yield return $"\"{Outer.State}\" -> \"{State}\" [style=dotted, arrowhead=none];";
        foreach (var way in ways)
            yield return $"\"{State}\" -> \"{way.Destination ?? $"{State}"}\" [label=\"{way.Trigger}{(way.Guard == null ? "" : " [guarded]")}\"{(way.Destination == null ? ", style=dashed" : "")}];";
    }

    private StateSetup<TState, TTrigger> Add(TTrigger trigger, Func<bool>? guard, string? destination, Action<StateMachine<TState, TTrigger>, TTrigger> take)
    {
        ways.Add(new StateWay<TState, TTrigger>(trigger, guard, destination, take));
        return this;
    }
}

/// <param name="Destination">Its name, for drawings; null if the state stays.</param>
internal sealed record StateWay<TState, TTrigger>(TTrigger Trigger, Func<bool>? Guard, string? Destination, Action<StateMachine<TState, TTrigger>, TTrigger> Take)
    where TTrigger : notnull
{
    public bool IsFor(TTrigger trigger) => EqualityComparer<TTrigger>.Default.Equals(Trigger, trigger) && (Guard == null || Guard());
}
