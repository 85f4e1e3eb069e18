using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>Swims after the head of its jelly, or after another cell.</summary>
public sealed class Cell : JellyPart
{
    private RoleBehaviour? role;

    public override RoleBehaviour? Owner => role;
    public bool IsAlive => role != null && role.IsAlive;

    /// <summary>What it swims after.</summary>
    public Transform? Follower { get; internal set; }

    /// <summary>To the head, as last measured.</summary>
    internal float Distance { get; set; }

    internal void SetOwner(RoleBehaviour? owner, Transform? follower) => (role, Follower) = (owner, follower);

    internal void FollowTarget(Transform target, float distance)
    {
        Follower = target;
        var goal = target.Flat() - ((target.Flat() - Place).Unit() * distance);
        var way = goal - Place;
        var speed = Math.Min(role!.MoveSpeed, way.Length() / Time.FixedStep); // it stops there, and doesn't tremble
        mBody.Velocity = way.Unit() * speed;
        KeepAhead(role.mBody.Velocity, role.Place);
    }

    /// <summary>Whoever is before the head makes room for it, or a large jelly would hardly move.</summary>
    private void KeepAhead(Vector2 velocity, Vector2 head)
    {
        var (speed, way) = (velocity.Length(), velocity.Unit());
        var missing = speed - Vector2.Dot(mBody.Velocity, way);
        if (missing > 0 && Vector2.Dot(Place - head, way) > 0)
            mBody.Velocity += way * missing;
    }
}
