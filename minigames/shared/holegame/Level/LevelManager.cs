using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>On a level, whose children are the kinds of things in it, what lies about, and what stands around the field.</summary>
public sealed class LevelManager : HolePart
{
    private const float Ducked = 0.1f; // of its height
    private const float DuckTime = 0.2f;
    private const float Depth = 1; // from the middle of a stone to its front, at its full size

    /// <summary>What the ground looks like, in games whose table has no lands.</summary>
    public int Land;

    private float? reach;

    /// <summary>Takes away what nobody has swallowed, and what would stand between the hole and the boss.</summary>
    public void ClearWeapon()
    {
        Object.Children[1].Active = false;
        Object.Children[2].Active = false;
        Manager.onlookers.Object.Active = false;
    }

    internal bool IsFree(Vector3 place, float room)
    {
        foreach (var thing in Object.Children[1].Children)
            if (thing.Active && Vector3.DistanceSquared(thing.Transform.Position, place) < room * room)
                return false;
        return true;
    }

    /// <summary>The nearest place on the field for a hole of that size.</summary>
    internal Vector3 KeepInside(Vector3 place, float radius)
    {
        var room = (reach ??= FindReach()) - radius;
        return place.LengthSquared() > room * room ? Vector3.Normalize(place) * room : place;
    }

    protected override void OnCreate() => Manager.levelManager = this;

    /// <summary>What would hide the hole ducks.</summary>
    protected override void OnUpdate()
    {
        foreach (var stone in Object.Children[2].Children)
        {
            var size = stone.Transform.LocalScale;
            var height = size.X * (Hides(stone.Transform) ? Ducked : 1);
            if (size.Y == height)
                continue;

            var step = size.X * Time.Step / DuckTime;
            stone.Transform.LocalScale = size with { Y = Math.Clamp(height, size.Y - step, size.Y + step) };
        }
    }

    private float FindReach()
    {
        var nearest = float.PositiveInfinity;
        foreach (var stone in Object.Children[2].Children)
            nearest = MathF.Min(nearest, stone.Transform.LocalPosition.Length() - (Depth * stone.Transform.LocalScale.X));
        return nearest;
    }

    private static bool Hides(Transform stone)
    {
        var way = Manager.blackHole.Transform.LocalPosition - stone.LocalPosition;
        var (size, radius) = (stone.LocalScale.X, Manager.blackHole.Radius);
        return MathF.Abs(way.X) < (2 * size) + radius && way.Z > -size - radius && way.Z < (3 * size) + radius;
    }
}
