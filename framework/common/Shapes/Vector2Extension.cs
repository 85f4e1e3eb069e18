using System.Numerics;

namespace War.Common;

public static class Vector2Extension
{
    /// <summary>Above 0 if the other direction lies to the left of this one.</summary>
    public static float Cross(this Vector2 self, Vector2 other) => (self.X * other.Y) - (self.Y * other.X);
}
