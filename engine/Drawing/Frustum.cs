using System.Numerics;

namespace Engine;

/// <summary>The room that a camera sees.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 left, right, bottom, top, near, far; // each is positive inside

    public Frustum(in Matrix4x4 toClip)
    {
        var columns = Matrix4x4.Transpose(toClip);
        (left, right) = (columns.W + columns.X, columns.W - columns.X);
        (bottom, top) = (columns.W + columns.Y, columns.W - columns.Y);
        (near, far) = (columns.Z, columns.W - columns.Z);
    }

    /// <param name="fall">How far its shadow reaches, which may be seen though it isn't.</param>
    public bool Sees(in Box box, Vector3 fall = default)
    {
        var size = box.Max - box.Min;
        if (size.X < 0)
            return false;
        if (float.IsPositiveInfinity(size.X))
            return true;

        var center = new Vector4((box.Min + box.Max) / 2, 1);
        var half = new Vector4(size / 2, 0);
        var way = new Vector4(fall, 0);
        return Reaches(left) && Reaches(right) && Reaches(bottom) && Reaches(top) && Reaches(near) && Reaches(far);

        bool Reaches(Vector4 side) => Vector4.Dot(side, center) + Vector4.Dot(Vector4.Abs(side), half) + Math.Max(Vector4.Dot(side, way), 0) >= 0;
    }
}
