using System.Numerics;

namespace HoleGame;

/// <summary>On a level, whose children are the kinds of things in it, what lies about, and what stands around the field.</summary>
public sealed class LevelManager : HolePart
{
    private float reach = float.PositiveInfinity;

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
        var room = reach - radius;
        return place.LengthSquared() > room * room ? Vector3.Normalize(place) * room : place;
    }

    protected override void OnCreate()
    {
        Manager.levelManager = this;
        foreach (var stone in Object.Children[2].Children)
            reach = MathF.Min(reach, stone.Transform.LocalPosition.Length());
    }
}
