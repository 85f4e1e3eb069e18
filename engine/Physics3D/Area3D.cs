using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>A part of the world to look for colliders in, or to sweep through it.</summary>
public readonly struct Area3D : ISupportMappable
{
    private readonly Vector3 half; // of its straight part
    private readonly float radius; // of what is round about that

    private Area3D(Vector3 center, Vector3 half, float radius, Quaternion rotation)
    {
        Center = center;
        Rotation = rotation;
        this.half = half;
        this.radius = radius;
    }

    public Vector3 Center { get; }

    public Quaternion Rotation { get; }

    internal JBoundingBox Bounds
    {
        get
        {
            var box = new Box(-half, half).Moved(Matrix4x4.CreateFromQuaternion(Rotation));
            return new JBoundingBox(Center + box.Min - new Vector3(radius), Center + box.Max + new Vector3(radius));
        }
    }

    public static Area3D Sphere(Vector3 center, float radius) => new(center, Vector3.Zero, radius, Quaternion.Identity);

    public static Area3D Box(Vector3 center, Vector3 size) => Box(center, size, Quaternion.Identity);

    public static Area3D Box(Vector3 center, Vector3 size, Quaternion rotation) => new(center, Vector3.Abs(size) / 2, 0, rotation);

    /// <param name="from">The middle of one of its round ends.</param>
    public static Area3D Capsule(Vector3 from, Vector3 to, float radius)
    {
        var half = Vector3.Distance(from, to) / 2;
        return new Area3D((from + to) / 2, new Vector3(0, 0, half), radius, half > 0 ? Euler.Look(to - from, Vector3.UnitY) : Quaternion.Identity);
    }

    void ISupportMappable.SupportMap(in JVector direction, out JVector result)
    {
        var corner = new Vector3(MathF.CopySign(half.X, direction.X), MathF.CopySign(half.Y, direction.Y), MathF.CopySign(half.Z, direction.Z));
        var length = direction.Length();
        result = length > 0 ? corner + ((Vector3)direction * (radius / length)) : corner;
    }

    void ISupportMappable.GetCenter(out JVector point) => point = default;
}
