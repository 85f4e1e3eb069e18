using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Mirrors the part of an effect that belongs to its goal.</summary>
public sealed class DestConfig : Component
{
    public bool CanX_Rotation;
    public bool CanY_Rotation;
    public bool CanZ_Rotation;

    /// <summary>Without this one, the other two count for nothing.</summary>
    public bool CanX_Scale;
    public bool CanY_Scale;
    public bool CanZ_Scale;

    public void SetSceneObjectInfo()
    {
        Transform.LocalAngles += 180 * new Vector3(CanX_Rotation ? 1 : 0, CanY_Rotation ? 1 : 0, CanZ_Rotation ? 1 : 0);
        if (CanX_Scale)
            Transform.LocalScale *= new Vector3(-1, CanY_Scale ? -1 : 1, CanZ_Scale ? -1 : 1);
    }
}
