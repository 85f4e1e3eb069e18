using System.Numerics;
using Engine;

namespace RocketAim;

/// <summary>Stands like a wooden toy until something hits him hard; then he flies off and lies there.</summary>
public abstract class Fighter : Component
{
    private const float Push = 0.6f; // of the blow's speed
    private const float Fastest = 0.8f; // at his feet, about which he turns: or he would lie outside the picture
    private const float Hop = 2.5f;
    private const float Turn = 120; // degrees a second

    public Animation ani = null!;

    /// <summary>His body when he has fallen.</summary>
    public SceneObject ragdallTemplate = null!;

    /// <summary>Dust.</summary>
    public SceneObject bloodTemplate = null!;

    /// <summary>The speed of a blow that he survives.</summary>
    public float maxSpeed;

    public bool isDie { get; private set; }

    protected static RocketAimLevel Level => RocketAimLevel.Instance;

    /// <param name="blow">How fast he was hit.</param>
    public void Die(Vector2 blow)
    {
        if (isDie)
            return;

        isDie = true;
        Level.PlayAudio(LevelClip.Death);
        ani.Object.Active = false;
        Get<Collider2D>().Enabled = false;
        Get<Body2D>().Type = BodyType.Static;
        Fall(blow);
        OnDie();
    }

    protected abstract void OnDie();

    /// <summary>What lies there looks like him.</summary>
    protected virtual void Dress(SceneObject fallen)
    {
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (contact.RelativeSpeed > maxSpeed)
            Die(contact.RelativeVelocity);
    }

    private void Fall(Vector2 blow)
    {
        var fallen = Scene.Create(ragdallTemplate, Level.explosionRoot);
        fallen.Transform.Position = Transform.Position;
        fallen.Transform.LocalScale = Transform.LocalScale;
        Dress(fallen);
        var body = fallen.Get<Body2D>();
        var side = Math.Clamp(blow.X * Push, -Fastest, Fastest);
        body.Velocity = new Vector2(side, Hop);
        body.AngularVelocity = side > 0 ? -Turn : Turn;
        Scene.Create(bloodTemplate, Transform.Position + Vector3.UnitY, Quaternion.Identity, Level.explosionRoot).Destroy(2);
    }
}
