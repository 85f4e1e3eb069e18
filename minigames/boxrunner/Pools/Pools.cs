using Engine;
using Pirell.Comp;

namespace Pirell.Pool;

public enum Pool_Type
{
    Idle,
    Work,
}

public sealed class Pool_UnitState
{
    public Pool_Type InPool;
}

/// <summary>Something that works, rests, and works again.</summary>
public interface Pool_Unit
{
    Pool_UnitState state();

    void setParentList(object? list);

    /// <summary>Goes back to where it was taken from.</summary>
    void restore();
}

/// <summary>The units of one class, those at work and those that rest.</summary>
public abstract class Pool_UnitList<T> where T : class, Pool_Unit
{
    public SceneObject? m_template { get; private set; }

    public List<T> m_idleList { get; } = [];

    public List<T> m_workList { get; } = [];

    public int m_createdNum { get; private set; }

    public void setTemplate(SceneObject? template) => m_template = template;

    public virtual T takeUnit()
    {
        T unit;
        if (m_idleList.Count > 0)
        {
            unit = m_idleList[0];
            m_idleList.RemoveAt(0);
        }
        else
        {
            unit = createNewUnit();
            unit.setParentList(this);
            m_createdNum++;
        }

        Move(unit, m_workList, Pool_Type.Work);
        return unit;
    }

    public virtual void restoreUnit(T? unit)
    {
        if (unit == null || unit.state().InPool != Pool_Type.Work || !m_workList.Remove(unit))
            return;

        Move(unit, m_idleList, Pool_Type.Idle);
    }

    protected abstract T createNewUnit();

    protected virtual void OnUnitChangePool(T unit)
    {
    }

    private void Move(T unit, List<T> to, Pool_Type state)
    {
        to.Add(unit);
        unit.state().InPool = state;
        OnUnitChangePool(unit);
    }
}

/// <summary>A list of units for each of their classes.</summary>
public abstract class Pool_Base<UnitType, UnitList> : BaseBehavior
    where UnitType : class, Pool_Unit
    where UnitList : Pool_UnitList<UnitType>
{
    public Dictionary<Type, UnitList> m_poolTale { get; } = [];

    public UnitList getList<T>() where T : UnitType
    {
        if (!m_poolTale.TryGetValue(typeof(T), out var list))
            m_poolTale[typeof(T)] = list = createNewUnitList<T>();
        return list;
    }

    public T? takeUnit<T>() where T : class, UnitType => getList<T>().takeUnit() as T;

    protected abstract UnitList createNewUnitList<T>() where T : UnitType;
}

/// <summary>Keeps scene objects. Those that rest stand below a hidden one.</summary>
public sealed class Pool_Comp : Pool_Base<Pooled_BehaviorUnit, Pool_UnitList_Comp>
{
    public SceneObject m_work { get; private set; } = null!;

    public SceneObject m_idle { get; private set; } = null!;

    public void OnUnitChangePool(Pooled_BehaviorUnit unit) => unit.Object.SetParent(unit.state().InPool == Pool_Type.Work ? m_work : m_idle);

    protected override void OnInitFirst()
    {
        m_work = Scene.Create("work", Object);
        m_idle = Scene.Create("idle", Object);
        m_idle.Active = false;
    }

    protected override Pool_UnitList_Comp createNewUnitList<T>() => new(this, typeof(T));
}

public sealed class Pool_UnitList_Comp(Pool_Comp m_pool, Type kind) : Pool_UnitList<Pooled_BehaviorUnit>
{
    protected override void OnUnitChangePool(Pooled_BehaviorUnit unit) => m_pool.OnUnitChangePool(unit);

    protected override Pooled_BehaviorUnit createNewUnit()
    {
        var made = m_template != null ? Scene.Create(m_template, m_pool.Object) : Scene.Create(kind.Name, m_pool.Object);
        made.Name += $"_{m_createdNum}";
        var found = made.Find(kind);
        var unit = (Pooled_BehaviorUnit)(found != null ? found : made.Add(kind));
        unit.DoInit(InitState.SecondInited);
        return unit;
    }
}

public abstract class Pooled_BehaviorUnit : BaseBehavior, Pool_Unit
{
    private readonly Pool_UnitState m_unitState = new();
    private Pool_UnitList<Pooled_BehaviorUnit>? m_parentList;

    public Pool_UnitState state() => m_unitState;

    public void setParentList(object? list) => m_parentList = list as Pool_UnitList<Pooled_BehaviorUnit>;

    public void restore() => m_parentList?.restoreUnit(this);
}
