using Engine;

namespace TamvoLot;

/// <summary>How cars drive, and how things rock when they are hit.</summary>
public sealed class GameConfigurations : DataAsset
{
    public float maxSpeed;
    public float acceleration;

    /// <summary>The stages in which something that was hit rocks, one after the other.</summary>
    public List<CollisionData> collisionData = [];
}

public struct CollisionData
{
    public Ease easeFunction;
    public float duration;

    /// <summary>How far it leans, in degrees.</summary>
    public float offset;
}
