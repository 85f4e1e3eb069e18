using Engine;

namespace WexoUrgentPursuit;

/// <summary>A place through which he flees.</summary>
public sealed class Surroundings : Component
{
    /// <summary>The light in its evening.</summary>
    public Color evening = Color.White;

    /// <summary>How far up he drives before he turns aside.</summary>
    public float wayOut = 430;

    /// <summary>Answers to a tap like the rest of the scenery.</summary>
    public SceneObject tree = null!;
}
