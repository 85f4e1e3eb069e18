using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>What a jelly consists of: a head and cells. Each has a body, and reaches further than that to eat.</summary>
public abstract class JellyPart : Component
{
    public Body2D mBody = null!;
    public CircleCollider2D mCircleCollider = null!;
    public JellyDisc mDisc = null!;

    /// <summary>The jelly that it belongs to, or null.</summary>
    public abstract RoleBehaviour? Owner { get; }

    /// <summary>What it counts.</summary>
    public int Score { get; internal set; }

    public Vector2 Place => Transform.Flat();

    /// <summary>The radius of its body.</summary>
    public float BodySize => mCircleCollider.Radius * Transform.LocalScale.X;

    /// <summary>How far it reaches to eat.</summary>
    public float EatRange { get; internal set; }

    internal void SetSize(float size)
    {
        Transform.LocalScale = new Vector3(size, size, 1);
        mDisc.Fit(size);
    }
}
