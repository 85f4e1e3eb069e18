using System.Numerics;
using Engine;

namespace War.Game;

/// <summary>What a ray meets in space.</summary>
public static class PhysicsUtility
{
    private const float Farthest = 100_000;

    /// <param name="layerMask">A bit for each layer that counts.</param>
    public static bool Raycast(Vector3 origin, Vector3 direction, float maxDistance, int layerMask, out Hit3D hitInfo)
    {
        var hit = Physics3D.CastRay(origin, direction, maxDistance, new LayerSet(layerMask));
        hitInfo = hit.GetValueOrDefault();
        return hit != null;
    }

    /// <returns>-1 if there is nothing.</returns>
    public static float RaycastDist(Vector3 origin, Vector3 direction, float maxDistance, int layerMask) =>
        Raycast(origin, direction, maxDistance, layerMask, out var hit) ? hit.Distance : -1;

    public static bool Linecast(Vector3 start, Vector3 end, int layerMask) => Physics3D.CastLine(start, end, new LayerSet(layerMask)) != null;

    /// <summary>The place of a layer that is seen at a point of the screen; zero if there is none.</summary>
    /// <param name="layer">-1 for "Terrain".</param>
    public static Vector3 ScreenPosToWorldPos(float screenPosX, float screenPosY, int layer)
    {
        var camera = Camera.Main;
        if (camera == null)
            return Vector3.Zero;

        var ray = camera.RayThrough(new Vector2(screenPosX, screenPosY));
        var layers = layer == -1 ? LayerSet.Of("Terrain") : LayerSet.Of(layer);
        return Physics3D.CastRay(ray.Origin, ray.Direction, Farthest, layers)?.Point ?? Vector3.Zero;
    }
}
