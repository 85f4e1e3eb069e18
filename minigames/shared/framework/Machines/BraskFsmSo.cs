using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>A way out of a state: by which trigger, and from which guid to which.</summary>
public record struct BraskFsmTransition
{
    public string condition;
    public string from;
    public string to;
}

public sealed class BraskFsmState
{
    /// <summary>"any" stands for every state.</summary>
    public string name = "";

    public string guid = "";

    /// <summary>Where it stands in a drawing of the machine.</summary>
    public Vector2 postion;

    public List<BraskFsmTransition> transitionList = [];

    public override string ToString() => name;

    /// <summary>Leads to another state; there is one way to each, so an earlier one is replaced.</summary>
    public bool AddTransition(BraskFsmState next, string condition)
    {
        var added = WayTo(next, condition);
        var known = transitionList.FindIndex(way => (way.from, way.to) == (added.from, added.to));
        if (known >= 0)
            transitionList[known] = added;
        else
            transitionList.Add(added);
        return true;
    }

    public bool RemoveTransition(BraskFsmState next, string condition) => transitionList.Remove(WayTo(next, condition));

    private BraskFsmTransition WayTo(BraskFsmState next, string condition) => new() { condition = condition, from = guid, to = next.guid };
}

/// <summary>A state machine in a file of its own.</summary>
public sealed class BraskFsmSo : DataAsset
{
    public string label = "";

    /// <summary>The present state's place in the list.</summary>
    public int curIndex;

    /// <summary>That of the first state.</summary>
    public int defaultIndex;

    /// <summary>The triggers that the machine knows.</summary>
    public List<string> conditinlist = [];

    public List<BraskFsmState> stateList = [];
    public Event onIndexChange = new();

    public void OnIndexChange() => onIndexChange.Raise();

    public void AddState(BraskFsmState state)
    {
        if (!stateList.Contains(state))
            stateList.Add(state);
    }

    public bool RemoveState(BraskFsmState state) => stateList.Remove(state);

    public void AddCondition(string condition)
    {
        if (!conditinlist.Contains(condition))
            conditinlist.Add(condition);
    }

    public bool RemoveCondition(string condition) => conditinlist.Remove(condition);

    // The range of the indices.
    public float minGet() => 0;

    public float maxGet() => stateList.Count;

    public BraskFsmState? GetFsmByGuid(string guid) => stateList.Find(state => state.guid == guid);
}

public sealed class BraskFsm(BraskFsmState? anyState, BraskFsmState start, FiringMode mode) : BrkFsm<BraskFsmState?, string>(anyState, start, mode);

/// <summary>Runs the machine of a file, as a part of some component.</summary>
public sealed class BraskFsmWrapper
{
    /// <summary>Whether to work with a copy of the file's record, so that it stays as it is.</summary>
    public bool disk;

    /// <summary>Whether to log the machine and its changes.</summary>
    public bool debug;

    public BraskFsmSo? so;

    public event Action<StateChange<BraskFsmState?, string>>? onTran;

    public event Action? onEnter;

    public event Action? onExit;

    /// <summary>Null before <see cref="Init"/>.</summary>
    public BraskFsm? braskFsm { get; private set; }

    public void Init(bool activate)
    {
        if (so == null)
            return;

        if (disk)
            (so, disk) = (Assets.Copy(so), false);
        if (so.stateList.Count > 0)
            Build(so);
        if (activate)
            braskFsm?.Activate();
    }

    // What each state does when it is entered and left.
    public void OnEnter() => onEnter?.Invoke();

    public void OnExit() => onExit?.Invoke();

    private void Build(BraskFsmSo so)
    {
        var any = so.stateList.Find(state => state.name == "any");
        var machine = new BraskFsm(any, so.stateList[so.defaultIndex], FiringMode.Immediate);
        foreach (var state in so.stateList)
        {
            var setup = machine.Configure(state).OnEntry(OnEnter).OnExit(OnExit);
            foreach (var way in state.transitionList)
                setup.Permit(way.condition, so.GetFsmByGuid(way.to) ?? throw new InvalidDataException($"\"{state}\": \"{way.condition}\" leads to no state."));
        }

        if (debug)
            Log.Info(machine.GetGraphString());
        machine.TransitionCompleted += OnTran;
        braskFsm = machine;
        so.curIndex = so.defaultIndex;
        so.OnIndexChange();
    }

    private void OnTran(StateChange<BraskFsmState?, string> change)
    {
        if (debug)
            Log.Info($"{change.Source}- {change.Trigger} -> {change.Destination}");

        so!.curIndex = so.stateList.IndexOf(braskFsm!.State!); // a handler may have led on from the destination already
        so.OnIndexChange();
        onTran?.Invoke(change);
    }
}
