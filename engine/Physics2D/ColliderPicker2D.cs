using System.Numerics;

namespace Engine;

/// <summary>Finds the 2D collider under the mouse, triggers too. Each lies in the plane of its object.</summary>
internal sealed class ColliderPicker2D : IColliderPicker
{
    public SceneObject? Pick(Ray ray, LayerSet layers, out float distance)
    {
        distance = float.PositiveInfinity;
        SceneObject? nearest = null;
        Physics2D.Sync();
        foreach (var collider in Physics2D.Colliders)
        {
            if (!layers.Contains(collider.Object.Layer) || !collider.IsInPhysics)
                continue;

            var way = (collider.Transform.Position.Z - ray.Origin.Z) / ray.Direction.Z;
            if (!(way >= 0 && way < distance))
                continue;

            var point = ray.Origin + (ray.Direction * way);
            if (Physics2D.Contains(collider, new Vector2(point.X, point.Y)))
                (nearest, distance) = (collider.Object, way);
        }

        return nearest;
    }
}
