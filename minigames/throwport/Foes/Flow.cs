namespace ThrowPort;

/// <summary>What somebody does in a state.</summary>
internal abstract class FlowState
{
    /// <summary>Whether it says itself, by <see cref="Flow{T}.Leave"/>, when it may be left; until then, changes wait.</summary>
    public virtual bool NeedsExitTime => false;

    public virtual void Enter()
    {
    }

    public virtual void Step()
    {
    }

    public virtual void Exit()
    {
    }
}

/// <summary>States of which one is active. It leaves by the first of its ways whose condition holds; triggers lead away too.</summary>
internal sealed class Flow<T> where T : struct, Enum
{
    private readonly Dictionary<T, FlowState> states = [];
    private readonly List<(T From, T To, Func<bool> Condition)> ways = [];
    private readonly List<(string Trigger, T? From, T To)> triggers = [];
    private T? pending;

    public T Active { get; private set; }

    public void Add(T id, FlowState state) => states[id] = state;

    public void Join(T from, T to, Func<bool> condition) => ways.Add((from, to, condition));

    /// <param name="from">Any state, if not told.</param>
    public void On(string trigger, T to, T? from = null) => triggers.Add((trigger, from, to));

    public void Begin(T first)
    {
        Active = first;
        states[first].Enter();
    }

    public void Step()
    {
        foreach (var (from, to, condition) in ways)
            if (from.Equals(Active) && condition())
            {
                Request(to, waits: true);
                break;
            }

        states[Active].Step();
    }

    public void Fire(string trigger)
    {
        foreach (var (name, from, to) in triggers)
            if (name == trigger && (from == null || from.Value.Equals(Active)))
            {
                Request(to, waits: from != null);
                return;
            }
    }

    /// <summary>The active state may be left now.</summary>
    public void Leave()
    {
        if (pending is { } next)
            Change(next);
    }

    private void Request(T to, bool waits)
    {
        if (waits && states[Active].NeedsExitTime)
            pending = to;
        else
            Change(to);
    }

    private void Change(T to)
    {
        pending = null;
        states[Active].Exit();
        Active = to;
        states[to].Enter();
    }
}
