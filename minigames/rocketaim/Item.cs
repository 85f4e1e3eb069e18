using System.Numerics;
using Engine;

namespace RocketAim;

/// <summary>The names by which the things of a level are known.</summary>
internal static class Things
{
    public const string Foe = "Enemy";
    public const string Jelly = "guodong";
    public const string Wood = "mutou";
    public const string Stone = "shitou";
    public const string Keg = "zhayaotong";
    public const string Weight = "pill";
    public const string Bolt = "clear";
}

/// <summary>A thing that can fall, and is heard when it lands. A keg blows up.</summary>
public sealed class Item : Component
{
    private const float radius = 0.5f; // of the blast, from the keg's rim
    private const float Blow = 8;

    /// <summary>The speed of a blow that leaves it alone.</summary>
    public float maxSpeed = 2;

    /// <summary>Only kegs have one.</summary>
    public SceneObject? explosion;

    private readonly List<Collider2D> colliders = [];
    private bool isExploded;

    /// <summary>Knocks on wood, and all that was held in place may fall. Templates wire it.</summary>
    public void HitWood()
    {
        RocketAimLevel.Instance.PlayAudio(LevelClip.Wood);
        RocketAimLevel.Instance.ClearFreeze();
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        var other = contact.Other.Object;
        var isHard = contact.RelativeSpeed > maxSpeed;
        if (explosion != null && !isExploded && (isHard || other.Find<Bullet>() != null))
            Blast(explosion, other);
        if (isHard)
            RocketAimLevel.Instance.PlayAudio(Object.Name switch { Things.Wood => LevelClip.Wood, Things.Stone => LevelClip.Stone, _ => LevelClip.Thing });
    }

    private void Blast(SceneObject effect, SceneObject other)
    {
        var bounds = Get<Collider2D>().Bounds;
        Physics2D.FindIn(Area2D.Box(bounds.Center, bounds.Size + new Vector2(2 * radius)), colliders, triggers: false);
        foreach (var collider in colliders)
            if (collider.Object.Find<Enemy>() is var enemy && enemy != null)
                enemy.Die(Blow * Vector2.Normalize(enemy.Transform.Position.Flat() - Transform.Position.Flat() + new Vector2(0, 0.01f)));

        Scene.Create(effect, new Vector3(bounds.Center, 0), Quaternion.Identity, RocketAimLevel.Instance.explosionRoot).Destroy(2);
        if (other.Name == Things.Wood)
            return; // a block only makes it spit

        isExploded = true;
        Camera.Main!.Shake(0.25f);
        Get<SpriteRenderer>().Enabled = false;
        Object.Destroy(0.1f);
    }
}

/// <summary>The rope on which a weight hangs. A shell cuts it.</summary>
public sealed class Pill : Component
{
    private const double Gone = 2000;

    public Body2D weight = null!;
    public SceneObject rope = null!;
    public SoundClip snap = null!;

    /// <summary>What else lets go with the rope.</summary>
    public Event cut = new();

    internal void Drop()
    {
        if (!rope.Active)
            return;

        rope.Active = false;
        RocketAimLevel.Instance.explosionRoot.Get<SoundSource>().PlayOneShot(snap);
        weight.Type = BodyType.Dynamic;
        cut.Raise();
        RocketAimLevel.Instance.SetObjDely(Gone, weight.Object);
    }
}

/// <summary>Leaves an effect behind when its object vanishes.</summary>
public sealed class LifeToEnd : Component
{
    public SceneObject explosionTemplate = null!;

    protected override void OnDisable()
    {
        var isLevelGone = Object.Active || Object.Parent == null || !Object.Parent.ActiveInScene;
        if (!isLevelGone)
            Scene.Create(explosionTemplate, Transform.Position, Quaternion.Identity, Object.Parent).Destroy(2);
    }
}

/// <summary>Gives a thing its size: the picture, the collider and the weight.</summary>
public sealed class Block : Component
{
    public Vector2 Size = Vector2.One;

    /// <summary>The mass of a square unit.</summary>
    public float Density = 1;

    protected override void OnCreate()
    {
        Get<SpriteRenderer>().Size = Get<BoxCollider2D>().Size = Size;
        if (Find<Body2D>() is var body && body != null)
            body.Mass = Size.X * Size.Y * Density;
    }
}
