using System.Numerics;
using Engine;

namespace ColorBlock;

/// <summary>Finds what lies under a finger in a flat world.</summary>
public sealed class ColorBlockRayhsis : Component
{
    public LayerSet _layer = LayerSet.All;
    public Camera sceneCamera = null!;

    /// <param name="v">A point of the screen.</param>
    public Hit2D? GetHit(Vector2 v)
    {
        var world = sceneCamera.ScreenToWorld(v, 0);
        var point = new Vector2(world.X, world.Y);
        var collider = Physics2D.FindAt(point, _layer);
        return collider != null ? new Hit2D(collider, point, Vector2.Zero, 0) : null;
    }
}
