namespace Engine;

/// <summary>A part of a figure that a <see cref="Ragdoll"/> makes solid. It hangs on the nearest one above it or, without one, on the first.</summary>
public sealed class RagdollPart
{
    /// <summary>Of the object that turns about the joint, seen from the figure.</summary>
    public string Path = "";

    /// <summary>What goes along without hanging on it, as a foot with its leg.</summary>
    public string With = "";

    /// <summary>How far its joint lets it lean to all sides, in degrees.</summary>
    public float Bend = 180;
}
