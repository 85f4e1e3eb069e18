using System.Numerics;

namespace War.Common;

/// <summary>
/// Turns the numbers of a <see cref="RandomCore"/> into others, vectors and rotations. Servers do the same, so the order of
/// drawing and the rounding after each step matter.
/// </summary>
public class Random
{
    private const float FullTurn = 6.2831855f;
    private const float Third = 0.33333334f;

    /// <summary>Both ends are included; the first may be the greater.</summary>
    public static float RangedRandom(RandomCore core, float min, float max)
    {
        var share = core.GetFloat();
        return (share * min) + ((1 - share) * max);
    }

    /// <summary>The first end is included, the second isn't, whichever is the greater.</summary>
    public static int RangedRandom(RandomCore core, int min, int max)
    {
        if (min == max)
            return min;

        return min < max
            ? (int)((uint)min + (core.Get() % ((uint)max - (uint)min)))
            : (int)((uint)min - (core.Get() % ((uint)min - (uint)max)));
    }

    public static float Random01(RandomCore core) => core.GetFloat();

    public static Vector3 RandomUnitVector(RandomCore core)
    {
        var z = core.GetSignedFloat();
        var angle = RangedRandom(core, 0, FullTurn);
        var radius = MathF.Sqrt(1 - (z * z));
        return new Vector3(radius * Cos(angle), radius * Sin(angle), z);
    }

    /// <summary>A direction in the plane of x and y.</summary>
    public static Vector3 RandomUnitVector2(RandomCore core)
    {
        var angle = RangedRandom(core, 0, FullTurn);
        return new Vector3(Cos(angle), Sin(angle), 0);
    }

    /// <summary>Some rotations are likelier than others, unlike with <see cref="RandomQuaternionUniformDistribution"/>.</summary>
    public static Quaternion RandomQuaternion(RandomCore core)
    {
        var x = RangedRandom(core, -1f, 1f);
        var y = RangedRandom(core, -1f, 1f);
        var z = RangedRandom(core, -1f, 1f);
        var w = RangedRandom(core, -1f, 1f);
        var length = MathF.Sqrt((x * x) + (y * y) + (z * z) + (w * w));
        if (length == 0)
            return Quaternion.Identity;

        var scale = 1 / length;
        return WithPositiveW(x * scale, y * scale, z * scale, w * scale);
    }

    public static Quaternion RandomQuaternionUniformDistribution(RandomCore core)
    {
        var share = RangedRandom(core, 0f, 1f);
        var first = RangedRandom(core, 0, FullTurn);
        var second = RangedRandom(core, 0, FullTurn);
        var (near, far) = (MathF.Sqrt(1 - share), MathF.Sqrt(share));
        return WithPositiveW(near * Sin(first), near * Cos(first), far * Sin(second), far * Cos(second));
    }

    /// <param name="extents">Half the lengths of its edges.</param>
    public static Vector3 RandomPointInsideCube(RandomCore core, Vector3 extents)
    {
        var x = RangedRandom(core, -extents.X, extents.X);
        var y = RangedRandom(core, -extents.Y, extents.Y);
        var z = RangedRandom(core, -extents.Z, extents.Z);
        return new Vector3(x, y, z);
    }

    /// <summary>A point each of whose coordinates lies beyond the inner cube, towards the outer one.</summary>
    public static Vector3 RandomPointBetweenCubes(RandomCore core, Vector3 min, Vector3 max)
    {
        var x = Between(core, min.X, max.X);
        var y = Between(core, min.Y, max.Y);
        var z = Between(core, min.Z, max.Z);
        return new Vector3(x, y, z);
    }

    public static Vector3 RandomPointInsideUnitSphere(RandomCore core)
    {
        var direction = RandomUnitVector(core);
        return direction * CubeRoot(Random01(core));
    }

    public static Vector3 RanomPointInsideEllipsoid(RandomCore core, Vector3 extents) => extents * RandomPointInsideUnitSphere(core);

    public static Vector3 RandomPointBetweenSphere(RandomCore core, float minRadius, float maxRadius)
    {
        var direction = RandomUnitVector(core);
        return direction * (((maxRadius - minRadius) * CubeRoot(core.GetFloat())) + minRadius);
    }

    /// <param name="minRange">The share of the ellipsoid's volume that stays empty in the middle.</param>
    public static Vector3 RandomPointBetweenEllipsoid(RandomCore core, Vector3 maxExtents, float minRange)
    {
        var surface = maxExtents * RandomUnitVector(core);
        return surface * CubeRoot(RangedRandom(core, minRange, 1));
    }

    public static Vector2 RandomPointInsideUnitCircle(RandomCore core)
    {
        var direction = RandomUnitVector2(core);
        var radius = MathF.Sqrt(core.GetFloat());
        return new Vector2(direction.X * radius, direction.Y * radius);
    }

    /// <summary>How much each corner of a triangle counts for a point in it.</summary>
    public static Vector3 RandomBarycentricCoord(RandomCore core)
    {
        var (u, v) = (core.GetFloat(), core.GetFloat());
        if (u + v > 1)
            (u, v) = (1 - u, 1 - v);
        return new Vector3(u, v, 1 - u - v);
    }

    private static float Between(RandomCore core, float min, float max)
    {
        var share = core.GetSignedFloat();
        var way = share * (max - min);
        return share > 0 ? min + way : way - min;
    }

    private static Quaternion WithPositiveW(float x, float y, float z, float w) => w < 0 ? new Quaternion(-x, -y, -z, -w) : new Quaternion(x, y, z, w);

    // Each system's single-precision functions have their own last bit; those in double precision, rounded, agree.
    private static float Sin(float angle) => (float)Math.Sin(angle);

    private static float Cos(float angle) => (float)Math.Cos(angle);

    private static float CubeRoot(float number) => (float)Math.Pow(number, Third);
}
