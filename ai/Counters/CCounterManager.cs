/*
 * Tells entities how many of them are observing, camp by camp. There is one list of counters for
 * each kind, and an entity goes to the first counter whose conditions hold for it, or to a new one
 * that takes the entity's camp as its condition. Joining or leaving only starts a timer; when that
 * fires, the counter sends the number to the behaviour parts of its observers. Create has to run
 * first, because the lists don't exist before it.
 */
using BattleInterface;

namespace EntityAI;

/// <summary>The counters of all kinds. Each entity counts with the first counter that is for it.</summary>
public sealed class CCounterManager
{
    private readonly List<CCounterBase>[] counters = new List<CCounterBase>[(int)EnCounterType.Max];

    public void Create()
    {
        for (var type = 0; type < counters.Length; type++)
            counters[type] = [];
    }

    public bool AddObserver(EnCounterType type, IEntity entity)
    {
        // The slot is null until Create has run, and then nothing is kept and the answer is false.
        if (type != EnCounterType.MonsterID4 || counters[(int)type] is not { } list)
            return false;

        var counter = list.Find(counter => counter.IsFor(entity));
        if (counter == null)
            list.Add(counter = new CEntityCounter());
        counter.AddObserver(entity);
        return true;
    }

    public void RemoveObserver(IEntity entity)
    {
        // The caller doesn't say which counter holds the entity, so all are asked; a counter that
        // doesn't know it does nothing.
        foreach (var counter in counters.Skip(1).Where(static list => list != null).SelectMany(static list => list))
            counter.RemoveObserver(entity);
    }

    public void Update(EnCounterType type, int value)
    {
        if (type != EnCounterType.MonsterID4 || counters[(int)type] is not { } list)
            return;

        foreach (var counter in list)
            counter.Update(value);
    }
}

/// <summary>Something that is counted, and who wants to know.</summary>
public abstract class CCounterBase
{
    protected List<CCounterConditionCamp> Conditions { get; } = [];

    /// <summary>
    /// True for anybody while there are no conditions, since TrueForAll holds on an empty list.
    /// </summary>
    public bool IsFor(IEntity entity) => Conditions.TrueForAll(condition => condition.Holds(entity));

    public abstract void AddObserver(IEntity entity);

    public abstract void RemoveObserver(IEntity entity);

    public virtual void Update(int value)
    {
    }
}

public sealed class CCounterConditionCamp(uint camp)
{
    /// <summary>
    /// An entity without a context gives null here, which equals no camp.
    /// </summary>
    public bool Holds(IEntity entity) => entity.GetCreateEntityContext()?.CampID == camp;
}

/// <summary>Counts its own observers, those of one camp, and tells them a moment later when there are more or fewer.</summary>
public sealed class CEntityCounter : CCounterBase, ITimerHandler
{
    private readonly List<uint> observers = [];
    private IBattleField? field;

    public override void AddObserver(IEntity entity)
    {
        // The length of the list is the count, so nobody may be in it twice.
        if (observers.Contains(entity.GetSID()))
            return;

        field = entity.GetBattleField();
        if (Conditions.Count == 0 && entity.GetCreateEntityContext() is { } context)
            Conditions.Add(new CCounterConditionCamp(context.CampID));
        observers.Add(entity.GetSID());
        field.GetTimerManager()?.AddTimer(this, 0, 1, 1, "AddObserver");
    }

    public override void RemoveObserver(IEntity entity)
    {
        if (observers.Remove(entity.GetSID()))
            field?.GetTimerManager()?.AddTimer(this, 0, 1, 1, "RemoveObserver");
    }

    public void OnTimer(int ti)
    {
        // Has to come before the loop: an observer that leaves when it hears the event starts a
        // new timer, which a later removal would take away.
        field?.GetTimerManager()?.RemoveTimer(this);
        // The count is read anew for each one. If the first of three leaves on hearing 3, the next
        // two hear 2.
        foreach (var sid in observers.ToArray()) // some may leave when they hear it
            (ExternalHelper.GetEntity(field, sid)?.GetPart(1) as IAIPart)?.FireAIEvent("Event_CounterUpdate", observers.Count);
    }
}
