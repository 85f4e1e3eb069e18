namespace Engine;

/// <summary>
/// Gives a solid colours of its own, without a file of its own. They go by the names that the solid's file has for them,
/// as "paint", and hold for all below the object, also for what it puts on later.
/// </summary>
public sealed class Dyed : Component
{
    public Dictionary<string, Color> Colors = [];

    /// <summary>Counts the changes.</summary>
    internal int Version { get; private set; }

    public void Set(string name, Color color)
    {
        Colors[name] = color;
        Apply();
    }

    /// <summary>Makes changes of <see cref="Colors"/> seen, and dyes what was hung on the object meanwhile.</summary>
    public void Apply()
    {
        Version++;
        foreach (var renderer in Object.FindAll<MeshRenderer>(In.AllChildren))
            renderer.Dye = this;
    }

    protected internal override void OnEnable() => Apply();
}
