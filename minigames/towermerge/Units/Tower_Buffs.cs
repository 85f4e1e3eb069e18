using Engine;

namespace TowerMerge;

/// <summary>What a skill does to a unit for a while.</summary>
public sealed class Tower_BuffConfig
{
    public int ID;
    public Tower_BuffType Type;
    public Tower_BuffTargetType TargetType;

    /// <summary>What is seen on the unit meanwhile.</summary>
    public SceneObject? ShowRes;

    public float LastTime;

    /// <summary>Seconds from one application to the next; 0 for one that begins at once.</summary>
    public float HandleTime;

    /// <summary>A share: of the life, of the pause between shots, or of the speed.</summary>
    public float Value;
}

public sealed class Tower_BuffData(Tower_BuffConfig config)
{
    public int ID => config.ID;
    public Tower_BuffType Type => config.Type;
    public Tower_BuffConfig BuffConfig => config;
    public float Value => config.Value;
    public float CurrentTime;
    public float TotalTime => config.LastTime;
    public float CurrentDamageTime;
    public float TotalDamageTime => config.HandleTime;
    public SceneObject? EffectGO;
}
