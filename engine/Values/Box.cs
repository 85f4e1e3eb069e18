using System.Numerics;

namespace Engine;

/// <summary>An upright box in space.</summary>
public record struct Box(Vector3 Min, Vector3 Max)
{
    /// <summary>Holds nothing; grows with what is added.</summary>
    public static readonly Box Empty = new(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));

    public static readonly Box Everything = new(new Vector3(float.NegativeInfinity), new Vector3(float.PositiveInfinity));

    public readonly Vector3 Center => (Min + Max) / 2;

    public readonly Vector3 Size => Max - Min;

    public readonly bool IsEmpty => Max.X < Min.X;

    public static Box Around(Vector3 center, Vector3 size) => new(center - (size / 2), center + (size / 2));

    public static Box Of(ReadOnlySpan<Vector3> points)
    {
        var bounds = Empty;
        foreach (var point in points)
            bounds = bounds.With(point);
        return bounds;
    }

    public readonly Box With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public readonly Box With(in Box other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public readonly bool Contains(Vector3 point) => Vector3.Clamp(point, Min, Max) == point;

    public readonly bool Meets(in Box other) =>
        Vector3.Max(Min, other.Min) is var low && Vector3.Min(Max, other.Max) is var high && low.X <= high.X && low.Y <= high.Y && low.Z <= high.Z;

    /// <summary>The box around this one after a change of place.</summary>
    public readonly Box Moved(in Matrix4x4 by)
    {
        if (IsEmpty || float.IsInfinity(Size.X))
            return this;

        var half = Size / 2;
        var center = Vector3.Transform(Center, by);
        var reach = Vector3.Abs(new Vector3(by.M11, by.M12, by.M13) * half.X)
            + Vector3.Abs(new Vector3(by.M21, by.M22, by.M23) * half.Y)
            + Vector3.Abs(new Vector3(by.M31, by.M32, by.M33) * half.Z);
        return new Box(center - reach, center + reach);
    }
}
