using System.Numerics;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Tells what the pointer does to the collider of its object, by name.</summary>
public sealed class MouseEventBehavior : Component
{
    public Event<string> onMouseEvent = new();

    protected override void OnMouseDown() => onMouseEvent.Raise("OnMouseDown");

    protected override void OnMouseUp() => onMouseEvent.Raise("OnMouseUp");

    protected override void OnMouseEnter() => onMouseEvent.Raise("OnMouseEnter");

    protected override void OnMouseExit() => onMouseEvent.Raise("OnMouseExit");
}

/// <summary>Finds the first 3D collider on a ray.</summary>
public sealed class PhysicsRaycast : Component
{
    /// <param name="queryTriggerInteraction">Whether triggers count.</param>
    public bool Raycast(Vector3 origin, Vector3 direction, out Hit3D hitInfo, float maxDistance, LayerSet layerMask, bool queryTriggerInteraction)
    {
        var hit = Physics3D.CastRay(origin, direction, maxDistance, layerMask, queryTriggerInteraction);
        hitInfo = hit.GetValueOrDefault();
        return hit != null;
    }
}
