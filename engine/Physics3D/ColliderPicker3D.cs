namespace Engine;

/// <summary>Finds the 3D collider under the mouse, triggers too.</summary>
internal sealed class ColliderPicker3D : IColliderPicker
{
    public SceneObject? Pick(Ray ray, LayerSet layers, out float distance)
    {
        var hit = Physics3D.HasColliders ? Physics3D.CastRay(ray.Origin, ray.Direction, layers: layers) : null;
        distance = hit?.Distance ?? float.PositiveInfinity;
        return hit?.Collider.Object;
    }
}
