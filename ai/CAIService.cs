using BattleInterface;
using Engine;

namespace EntityAI;

/// <summary>
/// Gives the monsters of a battle field their behaviour. The field makes it, calls <see cref="OnUpdate"/> in each of its frames,
/// and asks for a part for each entity; the parts run the trees.
/// </summary>
public sealed class CAIService(IBattleField? oBattleField) : IAIService
{
    private readonly CBehaviourManager behaviours = new();
    private readonly CCounterManager counters = new();

    /// <returns>Null if there is no service to make it.</returns>
    public IAIPart? CreateAIPart(IEntity oEntity)
    {
        if (behaviours.Workspace is { } workspace)
            return new CAIPart(new CEntityController(workspace));

        oBattleField?.Log(2, $"CreateAgent FAIL!  sid={oEntity.GetSID()}  id={oEntity.GetPropValue(ENTITYPROP.prop_id)}", 0);
        return null;
    }

    public bool Create()
    {
        if (oBattleField == null)
            return false;

        behaviours.Create();
        counters.Create();
        return true;
    }

    /// <summary>Forgets the trees.</summary>
    public void Close() => behaviours.Close();

    /// <summary>Before the parts' own updates.</summary>
    public void OnUpdate()
    {
        oBattleField?.GetBattleMap()?.InvalidateKdTree();
        behaviours.OnUpdate();
    }

    public bool AddCounterObserver(EnCounterType enCounterType, IEntity oEntity) => counters.AddObserver(enCounterType, oEntity);

    public void RemoveCounterObserver(IEntity oEntity) => counters.RemoveObserver(oEntity);

    public void UpdateCounter(EnCounterType enCounterType, int nValue) => counters.Update(enCounterType, nValue);
}

/// <summary>The trees of one battle field, and their time.</summary>
public sealed class CBehaviourManager
{
    /// <summary>Where the trees lie in the content.</summary>
    public const string Folder = "data/ai";

    /// <summary>Null before <see cref="Create"/> and after <see cref="Close"/>.</summary>
    public BehaviorWorkspace? Workspace { get; private set; }

    public void Create() => Workspace = new BehaviorWorkspace(Folder, typeof(CEntityController)) { ClockMs = Environment.TickCount64 };

    public void OnUpdate()
    {
        if (Workspace == null)
            return;

        Workspace.ClockMs = Environment.TickCount64;
        Workspace.Frame++;
    }

    public void Close()
    {
        Workspace?.Unload();
        Workspace = null;
    }
}
