namespace Engine;

/// <summary>Goes through those of an object's components that have ever woken, while they are told something. Who leaves at that keeps no other from hearing it.</summary>
internal struct Audience(List<Component> components)
{
    private int next;

    public Component Current { get; private set; } = null!;

    public readonly Audience GetEnumerator() => this;

    public bool MoveNext()
    {
        // Behind the transform, components stand by their ages. Younger ones that have moved up haven't heard it yet.
        next = Math.Min(next, components.Count);
        while (next > 1 && components[next - 1].InstanceId > Current.InstanceId)
            next--;
        if (next >= components.Count)
            return false;

        Current = components[next++];
        return Current.IsCreated || MoveNext();
    }
}
