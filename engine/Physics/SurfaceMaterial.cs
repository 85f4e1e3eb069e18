namespace Engine;

/// <summary>How a collider's surface feels. Colliders without one have the default values.</summary>
public sealed class SurfaceMaterial : DataAsset
{
    internal static readonly SurfaceMaterial Default = new();

    /// <summary>0 is ice, 1 is rubber.</summary>
    public float Friction = 0.4f;

    /// <summary>How much of its speed a thing keeps when it bounces off: 0 to 1.</summary>
    public float Bounciness;
}
