using Engine;

namespace War.Battle;

/// <summary>Whoever plays a battle on a stage, as far as the stage knows it.</summary>
public abstract class StagePlayer : Component
{
    public BattleLayoutDirectory? layoutDirectory;

    /// <summary>Without it, there is no background.</summary>
    public BattleBackgroundDirectory? backgroundDirectory;

    /// <summary>The canvas below the bars.</summary>
    public Canvas? UICanvas;

    /// <summary>That of the texts with which actors are introduced.</summary>
    public int fontSize = 26;

    /// <summary>The stage, while a layout is loaded.</summary>
    [NotStored]
    public BattleComponentHub? hub;

    [NotStored]
    public BattleRandom? random;

    [NotStored]
    public DimPlaneRenderer? dimPlaneRenderer;

    /// <summary>The actors who are lit while the stage is dim.</summary>
    [NotStored]
    public HashSet<uint> lightTargetsSet = [];

    /// <summary>Whether an actor's next skill may begin before his last one has ended.</summary>
    public bool EnableInterruptSkillBySelf { get; set; }

    /// <summary>An actor stands on his place.</summary>
    public abstract void RoleLoaded(Role role);
}
