using System.Numerics;
using Native = nkast.Aether.Physics2D.Common;

namespace Engine;

/// <summary>The physics library has vectors of its own.</summary>
internal static class NativeVectors
{
    public static Native.Vector2 ToNative(this Vector2 vector) => new(vector.X, vector.Y);

    public static Vector2 ToEngine(this Native.Vector2 vector) => new(vector.X, vector.Y);
}
