using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>On a level, whose children are the kinds of things in it, what lies about, and what stands around the field.</summary>
public sealed class LevelManager : HolePart
{
    private const float SinkTime = 0.2f;
    private const float Depth = 1; // from the middle of a stone to its front, at its full size
    private const float Sight = 0.08f; // around the hole, in the near view of the smallest one

    /// <summary>What the ground looks like, in games whose table has no lands.</summary>
    public int Land;

    private float[] heights = [];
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

    protected override void OnStart() => heights = [.. Object.Children[2].Children.ToArray().Select(HeightOf)];

    /// <summary>What would hide the hole, or what lies next to it, sinks into the ground.</summary>
    protected override void OnUpdate()
    {
        var stones = Object.Children[2].Children;
        for (var i = 0; i < heights.Length; i++)
        {
            var stone = stones[i].Transform;
            var (place, depth) = (stone.LocalPosition, Hides(stone) ? -heights[i] : 0);
            if (place.Y == depth)
                continue;

            var step = heights[i] * Time.Step / SinkTime;
            stone.LocalPosition = place with { Y = Math.Clamp(depth, place.Y - step, place.Y + step) };
            stone.Object.Active = stone.LocalPosition.Y > -heights[i]; // else the hole would show it
        }
    }

    private static float HeightOf(SceneObject stone) => stone.FindAll<MeshRenderer>(In.AllChildren).ToArray().Max(static part => part.Bounds.Max.Y);

    private float FindReach()
    {
        var nearest = float.PositiveInfinity;
        foreach (var stone in Object.Children[2].Children)
            nearest = MathF.Min(nearest, (stone.Transform.LocalPosition with { Y = 0 }).Length() - (Depth * stone.Transform.LocalScale.X));
        return nearest;
    }

    private static bool Hides(Transform stone)
    {
        var way = Manager.blackHole.Transform.LocalPosition - stone.LocalPosition;
        var size = stone.LocalScale.X;
        var room = Manager.blackHole.Radius + (Sight * Manager.playerMove.Rig.LocalScale.X);
        return MathF.Abs(way.X) < (2 * size) + room && way.Z > -size - Manager.blackHole.Radius && way.Z < (3 * size) + room;
    }
}
