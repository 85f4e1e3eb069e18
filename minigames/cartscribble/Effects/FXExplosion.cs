using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>Throws everything near it apart, and shakes the camera if it has a <see cref="ShakeSource"/>.</summary>
public sealed class FXExplosion : Component
{
    private readonly List<Collider3D> found = [];

    public LayerSet layerMask = LayerSet.All;
    public bool explodeOnStart;

    /// <summary>Its middle, seen from the object.</summary>
    public Vector3 offset;
    public float radius = 5;

    /// <summary>The least and the greatest push.</summary>
    public Vector2 forceRange = new(500, 1000);

    /// <summary>How much it throws things up.</summary>
    public float upward = 1;

    public void Explode()
    {
        var center = Transform.PointToWorld(offset);
        Physics3D.FindIn(Area3D.Sphere(center, radius), found, layerMask, triggers: false);
        foreach (var collider in found)
        {
            if (collider.Body != null)
                collider.Body.AddExplosion(Chance.Range(forceRange.X, forceRange.Y), center, radius, upward);
        }

        var source = Find<ShakeSource>();
        if (source != null)
            source.Shake();
    }

    protected override void OnStart()
    {
        if (explodeOnStart)
            Explode();
    }
}
