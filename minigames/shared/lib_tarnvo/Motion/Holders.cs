using System.Numerics;
using BraskG;
using Engine;

namespace lib_Tarnvo;

/// <summary>A clip, and where its figure belongs while it plays.</summary>
public sealed class ClipWithRootMotion
{
    public ClipTransition clip = new();
    public Vector3 localPosition;
    public Vector3 localEulerAngles;
}

/// <summary>Clips by name, for scripts.</summary>
public sealed class BraskClipSet : Component
{
    public StoredDictionary<string, ClipWithRootMotion> clipDict = [];

    /// <returns>Null if there is none of that name.</returns>
    public ClipWithRootMotion? GetByName(string clipName) => clipDict.GetValueOrDefault(clipName);
}

public sealed class BraskClipEntry : Component
{
    public ClipTransition transition = new();
}

/// <summary>A list of objects and assets, for scripts.</summary>
public sealed class BraskListRefer : Component
{
    public List<EngineObject?> refers = [];
}
