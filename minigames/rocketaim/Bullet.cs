using System.Numerics;
using Engine;

namespace RocketAim;

/// <summary>A shell. What it does depends on the name of what it hits.</summary>
public sealed class Bullet : Component
{
    private const double HitFoe = 1000; // milliseconds until the last shell is judged
    private const double HitThing = 1800;

    /// <summary>By <see cref="Burst"/>.</summary>
    public List<SceneObject> explosion = [];

    /// <summary>By <see cref="Sound"/>.</summary>
    public List<SoundClip> audioClips = [];

    /// <summary>Its smoke, which stays a while when it has burst.</summary>
    public ParticleSystem trail = null!;

    /// <summary>The seconds that it flies at most.</summary>
    public float existTime = 5;

    /// <summary>The mass that bursts against what it hits.</summary>
    public float push = 1.8f;

    private readonly List<Enemy> frightened = [];
    private Body2D body = null!;
    private SoundSource audioSource = null!;
    private Collider2D? shooter; // while it leaves him
    private int tid;
    private bool isOver;

    public enum Burst
    {
        Usual,
        Wood,
    }

    public enum Sound
    {
        Launch,
        Wood,
        Stone,
        Weight,
        Jelly,
    }

    private static RocketAimLevel Level => RocketAimLevel.Instance;

    public void Launch(Vector2 velocity, Collider2D from)
    {
        shooter = from;
        Physics2D.Ignore(Get<Collider2D>(), from);
        body.Velocity = velocity;
        Turn();
        Play(Sound.Launch);
        tid = Level.tiemSvc.AddTimerTask(_ => End(0), existTime * 1000);
    }

    protected override void OnCreate() => (body, audioSource) = (Get<Body2D>(), Level.explosionRoot.Get<SoundSource>());

    protected override void OnUpdate()
    {
        Turn();
        if (shooter == null || body.Velocity.Y > 0)
            return;

        Physics2D.Ignore(Get<Collider2D>(), shooter, ignore: false); // it may fall back on him
        shooter = null;
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (isOver)
            return;

        var other = contact.Other.Object;
        switch (other.Name)
        {
            case Things.Jelly:
                Play(Sound.Jelly);
                other.Transform.PunchScale(new Vector3(0.15f, 0, 0), 0.6f, 3);
                return;
            case Things.Weight:
                Play(Sound.Weight);
                return;
            case Things.Wood:
                Play(Sound.Wood);
                Release(contact);
                Explode(other, Burst.Wood);
                return;
            case Things.Stone:
                Play(Sound.Stone);
                Release(contact);
                break;
            case Things.Foe:
                other.Get<Enemy>().Die(-contact.RelativeVelocity); // however slow it was
                break;
            case Things.Bolt:
                Play(Sound.Weight);
                Level.ClearFreeze();
                other.Active = false;
                break;
        }

        Explode(other, Burst.Usual);
    }

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (other.Object.Find<Pill>() is var pill && pill != null)
            pill.Drop();
        var enemy = FoeNear(other);
        if (enemy == null)
            return;

        enemy.Dodge(true);
        frightened.Add(enemy);
    }

    protected override void OnTriggerEnd2D(Collider2D other)
    {
        if (FoeNear(other) is var enemy && enemy != null && frightened.Remove(enemy))
            enemy.Dodge(false);
    }

    private static Enemy? FoeNear(Collider2D area) => area.Object.Find<Enemy>(In.Parents);

    /// <summary>All that was held in place may fall, and what was hit gets the push: as long as it was held, it couldn't take it.</summary>
    private void Release(Contact2D contact)
    {
        Level.ClearFreeze();
        contact.Other.Body!.AddImpulse(-contact.RelativeVelocity * push, contact.Points.Count > 0 ? contact.Points[0].Position : Transform.Position.Flat());
    }

    private void Explode(SceneObject other, Burst burst)
    {
        Get<Collider2D>().Enabled = false; // or it would push whoever falls
        Level.tiemSvc.DelTimerTask(tid);
        Scene.Create(explosion[(int)burst], Transform.Position, Quaternion.Identity, Level.explosionRoot).Destroy(2);
        End(other.Name == Things.Foe ? HitFoe : HitThing);
    }

    /// <param name="wait">Milliseconds until the level is judged, if no shell is left nor in the air.</param>
    private void End(double wait)
    {
        isOver = true;
        if (Level.BulletNum == 0 && Level.explosionRoot.FindAll<Bullet>(In.Children).TrueForAll(static shell => shell.isOver))
            Level.JudgeFail(wait);
        foreach (var enemy in frightened)
            enemy.Dodge(false);
        trail.Stop();
        trail.Object.SetParent(Level.explosionRoot);
        trail.Object.Destroy(2);
        Object.Destroy();
    }

    private void Turn() => Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(body.Velocity.Y, body.Velocity.X));

    private void Play(Sound sound) => audioSource.PlayOneShot(audioClips[(int)sound]);
}
