namespace Engine;

/// <summary>Which colliders may meet: those whose layers do, but for pairs that ignore each other.</summary>
internal sealed class MeetingRules(LayerPairs layers)
{
    private int seenChanges;

    public static bool IsIgnored(AnyCollider a, AnyCollider b) => a.Ignored != null && a.Ignored.Contains(b);

    public static void Ignore(AnyCollider a, AnyCollider b, bool ignore)
    {
        if (IsIgnored(a, b) == ignore)
            return;

        if (ignore)
        {
            (a.Ignored ??= []).Add(b);
            (b.Ignored ??= []).Add(a);
        }
        else
        {
            a.Ignored!.Remove(b);
            b.Ignored!.Remove(a);
        }

        a.MeetAnew();
        b.MeetAnew();
    }

    public bool MayMeet(AnyCollider a, AnyCollider b) =>
        layers[a.Object.Layer, b.Object.Layer] && !IsIgnored(a, b);

    /// <summary>One of the two needs a body, of whatever type; parts of one body don't notice each other.</summary>
    public bool CanTrigger(AnyCollider trigger, AnyCollider other) =>
        trigger.Carrier != other.Carrier
        && !(other.IsTrigger && other.InstanceId < trigger.InstanceId) // that one notes the pair
        && MayMeet(trigger, other);

    /// <summary>Has the physics ask again about those whose layers have changed.</summary>
    public void CheckLayers<T>(List<T> colliders) where T : AnyCollider
    {
        foreach (var collider in colliders)
            collider.CheckLayer();
        if (seenChanges == layers.Changes)
            return;

        seenChanges = layers.Changes;
        foreach (var collider in colliders)
            collider.MeetAnew();
    }
}
