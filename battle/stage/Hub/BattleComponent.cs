using Engine;

namespace War.Battle;

/// <summary>A part of the stage, to which the hub above it passes on what happens in the battle.</summary>
public abstract class BattleComponent : Component
{
    [NotStored]
    public BattleComponentHub? hub;

    public virtual void InitializeAfterLoad()
    {
    }

    public virtual void Clear()
    {
    }

    public virtual void UpdateScaler(ScreenMatch mode)
    {
    }

    public virtual void Reset()
    {
    }

    public virtual void LayoutLoaded()
    {
    }

    public virtual void NotifyDead(Role role)
    {
    }

    public virtual void NotifyRevive(Role role)
    {
    }

    public virtual void NotifyBattleBegin()
    {
    }

    public virtual void NotifyBattleEnd()
    {
    }

    protected override void OnCreate()
    {
        hub = Find<BattleComponentHub>(In.Parents);
        if (hub != null)
            hub.components.Add(this);
    }
}
