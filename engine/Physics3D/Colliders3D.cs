using System.Numerics;

namespace Engine;

public enum Axis3D
{
    X,
    Y,
    Z,
}

public sealed class BoxCollider3D : Collider3D
{
    private Vector3 size = Vector3.One;

    [Stored]
    public Vector3 Size
    {
        get => size;
        set => Set(ref size, value);
    }

    private protected override void Describe(ShapeBuilder3D shapes) => shapes.AddBox(Offset, size);
}

/// <summary>It stays round: of an uneven scale, the largest side counts.</summary>
public sealed class SphereCollider3D : Collider3D
{
    private float radius = 0.5f;

    [Stored]
    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    private protected override void Describe(ShapeBuilder3D shapes) => shapes.AddSphere(Offset, radius);
}

/// <summary>A cylinder with two round ends, which count to its height.</summary>
public sealed class CapsuleCollider3D : Collider3D
{
    private float radius = 0.5f;
    private float height = 2;
    private Axis3D axis = Axis3D.Y;

    [Stored]
    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    [Stored]
    public float Height
    {
        get => height;
        set => Set(ref height, value);
    }

    /// <summary>Along which it lies.</summary>
    [Stored]
    public Axis3D Axis
    {
        get => axis;
        set => Set(ref axis, value);
    }

    private protected override void Describe(ShapeBuilder3D shapes) => shapes.AddCapsule(Offset, radius, height, axis);
}
