namespace Engine;

/// <summary>Goes through an object's components while they are told something. Who leaves at that keeps no other from hearing it.</summary>
internal struct Audience(List<Component> components)
{
    private int next;

    public Component Current { get; private set; } = null!;

    public readonly Audience GetEnumerator() => this;

    public bool MoveNext()
    {
        if (next > 0 && (next > components.Count || !ReferenceEquals(components[next - 1], Current)))
            next--; // it has left, or one before it
        if (next >= components.Count)
            return false;

        Current = components[next++];
        return true;
    }
}
