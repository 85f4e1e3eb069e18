using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ThrowPort;

/// <summary>What the player throws, and where he appears.</summary>
public sealed class WeaponCtrl : Component
{
    private const string Shield = "tag15";
    private const float Spin = 16;

    /// <summary>Whether it turns in flight, else it points ahead.</summary>
    public bool canRotate;

    /// <summary>About its own length instead.</summary>
    public bool rotateForY;
    public Collider3D _collider = null!;
    public Body3D rig = null!;
    public SceneObject hitEffectTemplate = null!;
    public SceneObject hitGEffectTemplate = null!;

    private readonly Cooldown bumps = new();
    private Clouds clouds = null!;

    /// <summary>Whether it lies on something.</summary>
    public bool isGround { get; private set; }

    public void Init(PlayerController player)
    {
        foreach (var own in player.Object.FindAll<Collider3D>(In.AllChildren))
            Physics3D.Ignore(_collider, own);
        clouds = Scene.Get<Clouds>();
    }

    /// <summary>The man who appears here needs room for his feet.</summary>
    public void LeaveGround()
    {
        if (isGround)
            Transform.Position += Vector3.UnitY;
        isGround = false;
    }

    public void Aim(Vector2 direction)
    {
        Transform.Rotation = Euler.Look(-Vector3.UnitZ, new Vector3(Vector2.Normalize(direction), 0));
        rig.AngularVelocity = default;
    }

    protected override void OnCreate() => EventCenter.AddListener<Vector2>(MyEventType.ShootWeapon, Shoot);

    protected override void OnDestroy() => EventCenter.RemoveListener<Vector2>(MyEventType.ShootWeapon, Shoot);

    protected override void OnFixedUpdate()
    {
        // Aimed at a wall from near by, its blade is in there, and it would come out on the other side.
        if (clouds.Within(Transform.Position) is var inside && inside != Transform.Position)
            Transform.Position = inside;
        isGround = Physics3D.CastRay(Transform.Position, -Vector3.UnitY, 1, LayerSet.Of(LayerIds.Ground), triggers: false) != null;
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var (hit, point) = (contact.Other.Object, contact.Points.Count > 0 ? contact.Points[0].Position : Transform.Position);
        if (hit.Layer == LayerIds.Enemy)
            Hit(hit, point);
        else if (hit.Layer == LayerIds.Ground)
            Bump(hit, point);
    }

    private void Shoot(Vector2 dir)
    {
        rig.Type = BodyType.Dynamic;
        Aim(dir);
        rig.Velocity = new Vector3(dir, 0);
        if (canRotate)
            rig.AngularVelocity = (rotateForY ? Transform.Up : Vector3.UnitZ) * (dir.X > 0 ? -Spin : Spin);
        AudioManager.Instance.PlaySound("01attack");
    }

    private void Hit(SceneObject hit, Vector3 point)
    {
        if (hit.Tag == Shield)
        {
            AudioManager.Instance.PlaySound("03block");
            hit.Transform.PunchRotation(new Vector3(0, 0, 14), 0.4f);
            return;
        }

        var way = point - Transform.Position;
        if (hit.BelongsTo<EnemyBase>(out var enemy) && !enemy.isDead)
            enemy.EnemyDead(way, 0);
        else if (hit.BelongsTo<EnemyBossStateMachine>(out var boss) && boss.canHurt)
            boss.GetHurt();
        else
            return;

        GameManager.Instance.TimeScaleChangeSlowAndCountDown();
        Figures.Show(hitEffectTemplate, point with { Z = -0.6f }, Object.Parent);
    }

    private void Bump(SceneObject hit, Vector3 point)
    {
        if (bumps.TryStart(0.3f))
        {
            Figures.Show(hitGEffectTemplate, point, Object.Parent);
            AudioManager.Instance.PlaySound("11hitwall");
        }

        if (hit.BelongsTo<PropBase>(out var prop))
            prop.TakeEffect();
    }
}
