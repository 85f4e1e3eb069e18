using Engine;

namespace CastleRaid;

public enum DTAEntityType
{
    None,
    PlayerDogface,
    EnemyDogface,

    /// <summary>A gate that multiplies soldiers.</summary>
    ChangeNumMUL,

    /// <summary>A gate that takes some of them.</summary>
    ChangeNumSUB,

    /// <summary>Kills whoever touches it.</summary>
    BlockNumSUB,

    /// <summary>Joins whoever comes by.</summary>
    NeutralSodier,

    /// <summary>Pushes soldiers to the side.</summary>
    RotateStick,
}

/// <summary>Tells soldiers what an object is.</summary>
public sealed class DTAType : Component
{
    public DTAEntityType entityType;
}
