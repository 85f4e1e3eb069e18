using System.Numerics;

namespace Engine;

public enum ParticleOrigin
{
    Point,

    /// <summary>A disc, from which they fly upwards, apart by the angle.</summary>
    Cone,
    Sphere,

    /// <summary>From all of it, they fly upwards.</summary>
    Box,

    /// <summary>A disc in the plane of x and y, from which they fly outwards.</summary>
    Circle,

    /// <summary>A line along x, from which they fly upwards.</summary>
    Edge,

    /// <summary>The surface of a mesh, from which they fly as it looks.</summary>
    Mesh,
}

/// <summary>Where particles begin, and which way they fly.</summary>
public sealed class ParticleShape
{
    public ParticleOrigin Origin = ParticleOrigin.Cone;

    /// <summary>Of cones, spheres and circles; half the length of an edge.</summary>
    public float Radius = 0.5f;

    /// <summary>How far from straight up those of a cone fly, in degrees.</summary>
    public float Angle = 25;

    /// <summary>The part of a circle that is used, in degrees from the right.</summary>
    public float Arc = 360;

    /// <summary>Of a box.</summary>
    public Vector3 Size = Vector3.One;

    /// <summary>Whether spheres and circles are hollow.</summary>
    public bool FromSurface;

    public Mesh? Mesh;

    /// <summary>How much chance has a say in the way, from 0 to 1.</summary>
    public float Scatter;

    /// <summary>Picks a place and a way, of length 1.</summary>
    /// <param name="isFlat">Whether both shall lie in the plane of x and y.</param>
    internal (Vector3 Place, Vector3 Way) Pick(bool isFlat)
    {
        var (place, way) = Origin switch
        {
            ParticleOrigin.Cone => PickInCone(isFlat),
            ParticleOrigin.Sphere => PickAround(AnyWay(isFlat), isFlat ? 2 : 3),
            ParticleOrigin.Box => (new Vector3(Chance.Range(-0.5f, 0.5f), Chance.Range(-0.5f, 0.5f), isFlat ? 0 : Chance.Range(-0.5f, 0.5f)) * Size, Vector3.UnitY),
            ParticleOrigin.Circle => PickAround(Turn(Chance.Range(0, Arc)), 2),
            ParticleOrigin.Edge => (new Vector3(Chance.Range(-Radius, Radius), 0, 0), Vector3.UnitY),
            ParticleOrigin.Mesh when Mesh != null && Mesh.Triangles.Count > 0 => PickOn(Mesh),
            _ => (Vector3.Zero, AnyWay(isFlat)),
        };

        if (Scatter > 0)
            way = Vector3.Lerp(way, AnyWay(isFlat), Scatter);
        return (place, way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitY);
    }

    private static Vector3 AnyWay(bool isFlat)
    {
        var around = Turn(Chance.Range(0f, 360));
        if (isFlat)
            return around;

        var z = Chance.Range(-1f, 1);
        return (around * MathF.Sqrt(1 - (z * z))) + new Vector3(0, 0, z);
    }

    private static Vector3 Turn(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return new Vector3(cos, sin, 0);
    }

    private static (Vector3 Place, Vector3 Way) PickOn(Mesh mesh)
    {
        var first = Chance.Range(0, mesh.Triangles.Count / 3) * 3;
        var a = mesh.Vertices[mesh.Triangles[first]];
        var (toB, toC) = (mesh.Vertices[mesh.Triangles[first + 1]] - a, mesh.Vertices[mesh.Triangles[first + 2]] - a);
        var (partB, partC) = (Chance.Value, Chance.Value);
        if (partB + partC > 1) // beyond the triangle, in its mirror image
            (partB, partC) = (1 - partB, 1 - partC);
        return (a + (toB * partB) + (toC * partC), Vector3.Cross(toB, toC));
    }

    private (Vector3 Place, Vector3 Way) PickInCone(bool isFlat)
    {
        // The farther from the middle they begin, the more they lean.
        var (distance, turn) = isFlat ? (Chance.Range(-1f, 1), Vector3.UnitX) : (MathF.Sqrt(Chance.Value), Turn(Chance.Range(0f, 360)));
        var across = new Vector3(turn.X, 0, turn.Y);
        var (sin, cos) = MathF.SinCos(distance * Angle * MathF.PI / 180);
        return (across * distance * Radius, (across * sin) + (Vector3.UnitY * cos));
    }

    private (Vector3 Place, Vector3 Way) PickAround(Vector3 way, int dimensions) =>
        (way * (FromSurface ? Radius : Radius * MathF.Pow(Chance.Value, 1f / dimensions)), way);
}
