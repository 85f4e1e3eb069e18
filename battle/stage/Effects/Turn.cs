using System.Numerics;

namespace War.Battle;

internal static class Turn
{
    /// <summary>The shortest turn from one direction to another; none if either has no length.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        var size = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        if (size <= 0)
            return Quaternion.Identity;

        var cosine = Vector3.Dot(from, to) / size;
        if (cosine < -0.99999f) // the other way round: on the stage, which is flat, about z
            return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);

        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to) / size, 1 + cosine));
    }
}
