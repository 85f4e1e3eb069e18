namespace Engine;

/// <summary>How far a task is.</summary>
public enum BehaviorStatus
{
    None = 0,
    Success = 1,
    Failure = 2,
    Running = 3,
}

/// <summary>
/// A behaviour tree: what somebody does by himself, as a text, see the README. Many may follow one tree: what each is about
/// is in his <see cref="Behavior"/>.
/// </summary>
public sealed class BehaviorTree
{
    private readonly Dictionary<string, BehaviorNode> events;

    private BehaviorTree(string name, Type agent, BehaviorNode root, Dictionary<string, BehaviorNode> events, int nodes)
    {
        (Name, Agent, Root, this.events, NodeCount) = (name, agent, root, events, nodes);
    }

    public string Name { get; }

    /// <summary>The class whose methods are its tasks.</summary>
    public Type Agent { get; }

    internal BehaviorNode Root { get; }

    internal int NodeCount { get; }

    /// <param name="name">How errors call it.</param>
    /// <exception cref="InvalidDataException">The text has an error, or asks for what the agent can't do.</exception>
    public static BehaviorTree Read(string text, Type agent, string name)
    {
        var reader = new BehaviorReader(text, agent, name);
        var (root, events) = reader.ReadAll();
        return new BehaviorTree(name, agent, root, events, reader.NodeCount);
    }

    internal BehaviorNode? FindEvent(string name) => events.GetValueOrDefault(name);
}

/// <summary>The trees of one game, its clock and its frames. Trees lie in a folder of the content.</summary>
public sealed class BehaviorWorkspace(string folder, Type agent)
{
    private readonly Dictionary<string, BehaviorTree?> trees = [];

    /// <summary>For <c>wait</c>.</summary>
    public long ClockMs { get; set; }

    public uint Frame { get; set; }

    /// <summary>Null if there is no such tree or, with a report, if it has an error.</summary>
    public BehaviorTree? Load(string name)
    {
        if (trees.TryGetValue(name, out var known))
            return known;

        var path = $"{folder}/{name}.tree";
        try
        {
            var text = Assets.Find<TextAsset>(path);
            return trees[name] = text != null ? BehaviorTree.Read(text.Text, agent, path) : null;
        }
        catch (InvalidDataException error)
        {
            Log.Error(error.Message);
            return trees[name] = null;
        }
    }

    /// <summary>Forgets all trees.</summary>
    public void Unload() => trees.Clear();
}

/// <summary>One who follows a tree, a step at a time.</summary>
public sealed class Behavior
{
    private readonly BehaviorTree tree;
    private readonly long[] places; // what each node has to remember until it ends
    private BehaviorNode? interruption;
    private BehaviorNode? task;

    /// <param name="agent">Whose methods are called.</param>
    public Behavior(BehaviorTree tree, BehaviorWorkspace workspace, object agent)
    {
        if (!tree.Agent.IsInstanceOfType(agent))
            throw new ArgumentException($"{tree.Name} is for {tree.Agent.Name}, not for {agent.GetType().Name}.", nameof(agent));

        (this.tree, Workspace, Agent) = (tree, workspace, agent);
        places = new long[tree.NodeCount];
    }

    /// <summary>Whoever has begun a task last.</summary>
    public static Behavior? Current
    {
        get => Statics<State>.Now.Current.TryGetTarget(out var current) ? current : null;
        private set => Statics<State>.Now.Current.SetTarget(value);
    }

    public object Agent { get; }

    public BehaviorWorkspace Workspace { get; }

    /// <summary>How far the last task is. Whoever sets it to success or failure while the task runs ends it.</summary>
    public BehaviorStatus TaskStatus { get; set; }

    /// <summary>What came with the last event.</summary>
    public long Value { get; private set; }

    /// <summary>Goes on where the last step has ended. After the whole tree, it begins anew.</summary>
    public BehaviorStatus Step()
    {
        if (interruption == null)
            return tree.Root.Step(this);

        var status = interruption.Step(this);
        if (status != BehaviorStatus.Running)
            interruption = null;
        return status;
    }

    /// <summary>
    /// Does what the tree has for an event, at once. What takes longer stops whatever was going on, and the tree begins anew
    /// after it.
    /// </summary>
    /// <returns>Whether the tree has anything for it.</returns>
    public bool Fire(string name, long value = 0)
    {
        if (tree.FindEvent(name) is not { } reaction)
            return false;

        Value = value;
        Clear(reaction);
        var (oldTask, oldStatus) = (task, TaskStatus);
        if (reaction.Step(this) == BehaviorStatus.Running)
        {
            if (interruption != null && interruption != reaction)
                Clear(interruption);
            Clear(tree.Root);
            interruption = reaction;
        }
        else
        {
            (task, TaskStatus) = (oldTask, oldStatus);
        }

        return true;
    }

    /// <summary>The next step begins anew.</summary>
    public void Reset()
    {
        Array.Clear(places);
        (interruption, task, TaskStatus) = (null, null, BehaviorStatus.None);
    }

    internal ref long PlaceOf(BehaviorNode node) => ref places[node.Number];

    internal void Clear(BehaviorNode node)
    {
        Array.Clear(places, node.Number, node.Last - node.Number + 1);
        if (task != null && task.Number >= node.Number && task.Number <= node.Last)
            task = null;
    }

    /// <summary>Calls a task, unless somebody has ended it since the last step.</summary>
    internal BehaviorStatus Perform(BehaviorNode node, Func<object, long, BehaviorStatus> work)
    {
        if (task != node || TaskStatus is not (BehaviorStatus.Success or BehaviorStatus.Failure))
        {
            (task, TaskStatus, Current) = (node, BehaviorStatus.Running, this);
            var result = work(Agent, Value);
            if (task != node)
                return BehaviorStatus.Running; // it has caused an event that stopped it
            if (TaskStatus == BehaviorStatus.Running)
                TaskStatus = result;
        }

        var status = TaskStatus;
        if (status != BehaviorStatus.Running)
            task = null;
        return status;
    }

    /// <summary>A weak reference, so that it keeps nothing of a battle that is over.</summary>
    private sealed class State
    {
        public readonly WeakReference<Behavior?> Current = new(null);
    }
}
