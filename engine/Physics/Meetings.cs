namespace Engine;

/// <summary>Two colliders that touch or overlap, and what both sides are told about it.</summary>
internal abstract class Meeting
{
    public Component First { get; internal set; } = null!;

    public Component Second { get; internal set; } = null!;

    /// <summary>What hears of it beside the two: the objects of their bodies when they met, so that who is told of the beginning is told of the end.</summary>
    public (SceneObject OfFirst, SceneObject OfSecond) Owners { get; internal set; }

    /// <summary>The last step in which they met.</summary>
    public int LastStep { get; internal set; }

    /// <summary>Both have been told that it began, and not yet that it ended.</summary>
    public bool IsKnown { get; internal set; }

    /// <summary>Neither has left since.</summary>
    public bool Holds => IsKnown && First.IsRunning && Second.IsRunning;

    /// <summary>The same for both orders.</summary>
    public static (int Lower, int Higher) PairOf(Component a, Component b) =>
        a.InstanceId < b.InstanceId ? (a.InstanceId, b.InstanceId) : (b.InstanceId, a.InstanceId);

    /// <summary>The object of a collider's body; without one, its own.</summary>
    public static SceneObject OwnerOf(Component member)
    {
        var body = member is AnyCollider collider ? collider.Carrier : null;
        return body != null ? body.Object : member.Object;
    }

    /// <summary>Makes it as new, for the two that meet now.</summary>
    public virtual void Begin()
    {
    }

    public abstract void TellBegin();

    public abstract void TellStay();

    public abstract void TellEnd();

    /// <summary>Tells the collider's object, and its body's if that is another one. Disabled components hear it too.</summary>
    protected static void Tell<T>(Component collider, SceneObject owner, Action<Component, T> message, T argument)
    {
        Tell(collider.Object, message, argument);
        if (owner != collider.Object)
            Tell(owner, message, argument);
    }

    private static void Tell<T>(SceneObject target, Action<Component, T> message, T argument)
    {
        foreach (var component in target.Audience)
            if (target.ActiveInScene)
                component.Run(message, argument);
    }
}

/// <summary>
/// The meetings of one kind, from step to step. The physics notes all pairs that meet in a step; from that follow the
/// messages: begin, stay in every step after, end. Meetings are told in the order in which they began.
/// </summary>
internal sealed class Meetings<T> where T : Meeting, new()
{
    private readonly Dictionary<(int, int), T> byPair = [];
    private readonly List<T> all = [];
    private readonly Stack<T> spare = [];

    public ListView<T> All => new(all);

    public int Step { get; private set; }

    public void BeginStep() => Step++;

    public T? Find(Component a, Component b) => byPair.GetValueOrDefault(Meeting.PairOf(a, b));

    /// <summary>Notes that a pair meets in this step. Who has come to another body since meets anew.</summary>
    public T Note(Component a, Component b)
    {
        var pair = Meeting.PairOf(a, b);
        var (first, second) = a.InstanceId < b.InstanceId ? (a, b) : (b, a);
        var owners = (Meeting.OwnerOf(first), Meeting.OwnerOf(second));
        if (!byPair.TryGetValue(pair, out var meeting) || meeting.Owners != owners)
        {
            if (!spare.TryPop(out meeting))
                meeting = new T();
            (meeting.First, meeting.Second, meeting.Owners) = (first, second, owners);
            byPair[pair] = meeting;
            all.Add(meeting);
            meeting.Begin();
        }

        meeting.LastStep = Step;
        return meeting;
    }

    /// <summary>Tells everybody what has changed. What they do then may end other meetings of this step before they are told.</summary>
    public void Tell()
    {
        var areSomeOver = false;
        for (var i = 0; i < all.Count; i++)
        {
            var meeting = all[i];
            var wasKnown = meeting.IsKnown;
            meeting.IsKnown = meeting.LastStep == Step && meeting.First.IsRunning && meeting.Second.IsRunning;
            areSomeOver |= !meeting.IsKnown;
            if (!wasKnown && meeting.IsKnown)
                meeting.TellBegin();
            else if (meeting.IsKnown)
                meeting.TellStay();
            else if (wasKnown)
                meeting.TellEnd();
        }

        if (areSomeOver)
            Forget();
    }

    public void Clear()
    {
        byPair.Clear();
        all.Clear();
        spare.Clear();
    }

    private void Forget()
    {
        foreach (var meeting in all)
        {
            if (meeting.IsKnown)
                continue;

            var pair = Meeting.PairOf(meeting.First, meeting.Second);
            if (byPair[pair] == meeting) // and they don't meet anew
                byPair.Remove(pair);
            spare.Push(meeting);
        }

        all.RemoveAll(static meeting => !meeting.IsKnown);
    }
}
