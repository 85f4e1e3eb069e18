using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Where an object stands below its parent.</summary>
public record struct TransformSnapshot(Vector3 pos, Quaternion rotate, Vector3 scale)
{
    internal static TransformSnapshot Of(Transform transform) => new(transform.LocalPosition, transform.LocalRotation, transform.LocalScale);

    internal readonly void ApplyTo(Transform transform) =>
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (pos, rotate, scale);

    internal readonly TransformSnapshot MovedBy(Vector3 way) => this with { pos = pos + way };

    internal readonly TransformSnapshot MovedBy(in TransformSnapshot motion, bool isMirrored) =>
        new(pos + (isMirrored ? motion.pos with { X = -motion.pos.X } : motion.pos), rotate * motion.rotate, scale * motion.scale);
}
