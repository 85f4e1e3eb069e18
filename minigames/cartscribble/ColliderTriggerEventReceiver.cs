using Engine;

namespace CartScribble;

/// <summary>Tells what comes into its trigger, and what leaves it, if it is on one of some layers.</summary>
public sealed class ColliderTriggerEventReceiver : Component
{
    public LayerSet layerMask;
    public Event<Collider3D> onTriggerEnter = new();
    public Event<Collider3D> onTriggerExit = new();

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (layerMask.Contains(other.Object.Layer))
            onTriggerEnter.Raise(other);
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (layerMask.Contains(other.Object.Layer))
            onTriggerExit.Raise(other);
    }
}
