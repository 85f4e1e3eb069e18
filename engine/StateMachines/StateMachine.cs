namespace Engine;

public enum FiringMode
{
    /// <summary>A trigger fired during a change of state is carried out within that change.</summary>
    Immediate = 0,

    /// <summary>It waits until that change is complete.</summary>
    Queued = 1,
}

/// <param name="Trigger">What has caused the change.</param>
public readonly record struct StateChange<TState, TTrigger>(TState Source, TState Destination, TTrigger Trigger)
{
    public bool IsReentry => EqualityComparer<TState>.Default.Equals(Source, Destination);
}

/// <summary>
/// A finite state machine. It knows in which state something is, and which trigger leads where:
/// <c>game.Configure("Ready").Permit("Start", "Running").OnExit(HideHint); game.TryFire("Start");</c>
/// States and triggers are mostly texts. A state can stand within another, and does then what that one permits as well.
/// </summary>
public class StateMachine<TState, TTrigger>(TState start, FiringMode mode = FiringMode.Queued)
    where TTrigger : notnull
{
    private readonly List<StateSetup<TState, TTrigger>> setups = [];
    private readonly Queue<(TTrigger Trigger, bool IsTried)> queue = [];
    private bool isWorking;

    /// <summary>When the state has changed, before the new one's entry actions.</summary>
    public event Action<StateChange<TState, TTrigger>>? Transitioned;

    /// <summary>When the entry actions have run too.</summary>
    public event Action<StateChange<TState, TTrigger>>? TransitionCompleted;

    public TState State { get; protected set; } = start;

    public FiringMode Mode { get; protected set; } = mode;

    /// <summary>Called with state and trigger if a fired trigger leads nowhere. Unless set, that is an error.</summary>
    public Action<TState, TTrigger>? Unhandled { get; set; }

    /// <summary>Says what a state permits and does. May be called again to add to it.</summary>
    public StateSetup<TState, TTrigger> Configure(TState state)
    {
        var setup = Find(state);
        if (setup == null)
            setups.Add(setup = new StateSetup<TState, TTrigger>(this, state));
        return setup;
    }

    /// <summary>Whether the present state, or one in which it stands, has an open way for a trigger.</summary>
    public bool CanFire(TTrigger trigger) => FindWay(trigger) != null;

    /// <summary>Fires a trigger if the present state permits it, and tells whether it did.</summary>
    public bool TryFire(TTrigger trigger)
    {
        if (!CanFire(trigger))
            return false;

        Fire(trigger, isTried: true);
        return true;
    }

    /// <summary>As <see cref="TryFire"/>, but a trigger that leads nowhere is an error.</summary>
    public void Fire(TTrigger trigger) => Fire(trigger, isTried: false);

    /// <summary>Runs the activation actions of the present state, after those of the states in which it stands.</summary>
    public void Activate()
    {
        foreach (var setup in Chain(State).Reverse())
            setup.Activated?.Invoke();
    }

    /// <summary>The machine as a drawing, in the DOT language.</summary>
    public string ToDot()
    {
        var lines = setups.SelectMany(setup => setup.ToDot()).Append($"start [label=\"\", shape=point]; start -> \"{State}\";");
        return $"digraph {{\nnode [shape=Mrecord]; rankdir=\"LR\";\n{string.Join("\n", lines)}\n}}";
    }

    internal StateSetup<TState, TTrigger>? Find(TState? state) =>
        setups.Find(setup => EqualityComparer<TState>.Default.Equals(setup.State, state));

    /// <summary>A state and those in which it stands, from the inside out.</summary>
    private IEnumerable<StateSetup<TState, TTrigger>> Chain(TState state)
    {
        for (var setup = Find(state); setup != null; setup = setup.Outer)
            yield return setup;
    }

    private StateWay<TState, TTrigger>? FindWay(TTrigger trigger) =>
        Chain(State).Select(setup => setup.FindWay(trigger)).FirstOrDefault(way => way != null);

    private void Fire(TTrigger trigger, bool isTried)
    {
        if (Mode == FiringMode.Immediate)
        {
            Process(trigger);
            return;
        }

        queue.Enqueue((trigger, isTried));
        if (isWorking)
            return;

        isWorking = true;
        try
        {
            while (queue.TryDequeue(out var next))
                if (!next.IsTried || CanFire(next.Trigger)) // those that waited before it may have changed the state
                    Process(next.Trigger);
        }
        finally
        {
            isWorking = false;
        }
    }

    private void Process(TTrigger trigger)
    {
        var way = FindWay(trigger);
        if (way != null)
            way.Take(this, trigger);
        else if (Unhandled != null)
            Unhandled(State, trigger);
        else
            throw new InvalidOperationException($"\"{trigger}\" leads nowhere from the state \"{State}\". Permit it there, or use TryFire.");
    }

    /// <summary>Leaves a state for another, or for itself.</summary>
    internal void Change(TState destination, TTrigger trigger)
    {
        var change = new StateChange<TState, TTrigger>(State, destination, trigger);
        var (left, entered) = (Chain(State).ToList(), Chain(destination).ToList());
        var shared = change.IsReentry ? [.. left.Skip(1)] : left.Intersect(entered).ToList();

        foreach (var setup in left.Except(shared))
            setup.Exited?.Invoke(change);
        State = destination;
        Transitioned?.Invoke(change);
        foreach (var setup in entered.Except(shared).Reverse())
            setup.Entered?.Invoke(change);

        Descend(trigger);
        TransitionCompleted?.Invoke(change);
    }

    /// <summary>Goes on to the inner state in which the present one begins, if it says so.</summary>
    private void Descend(TTrigger trigger)
    {
        while (Find(State) is { First: { } first })
        {
            var change = new StateChange<TState, TTrigger>(State, first.State, trigger);
            State = first.State;
            Transitioned?.Invoke(change);
            first.Entered?.Invoke(change);
        }
    }
}
