using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ThrowPort;

/// <summary>What the player throws, and where he appears.</summary>
public sealed class WeaponCtrl : Component
{
    private const string Shield = "tag15";
    private const float Spin = 16;
    private const float Beside = 0.6f; // the man's middle
    private const float Tall = 2.2f; // the man with his hat
    private const float Glide = 1;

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
    private PlayerController player = null!;

    /// <summary>Whether it lies on something.</summary>
    public bool isGround { get; private set; }

    public void Init(PlayerController player)
    {
        foreach (var own in player.Object.FindAll<Collider3D>(In.AllChildren))
            Physics3D.Ignore(_collider, own);
        clouds = Scene.Get<Clouds>();
        this.player = player;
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
        isGround = FindGround(Transform.Position, 1);
        if (!player.isHoldWeapon && player.Stands)
            GlideOff(player.Transform.Position);
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var (hit, point) = (contact.Other.Object, contact.Points.Count > 0 ? contact.Points[0].Position : Transform.Position);
        if (hit.Layer == LayerIds.Enemy)
            Hit(hit, point);
        else if (hit.Layer == LayerIds.Ground)
            Bump(hit, point);
    }

    private static bool FindGround(Vector3 above, float within) =>
        Physics3D.CastRay(above, -Vector3.UnitY, within, LayerSet.Of(LayerIds.Ground), triggers: false) != null;

    /// <summary>What falls back onto the man comes to lie beside him, not in him.</summary>
    private void GlideOff(Vector3 man)
    {
        var (aside, above) = (Transform.Position.X - man.X, Transform.Position.Y - man.Y);
        if (rig.Velocity.Y > Glide || MathF.Abs(rig.Velocity.X) > 2 * Glide || MathF.Abs(aside) > 2 * Beside || above is < 0 or > Tall)
            return;

        if (MathF.Abs(aside) >= Beside)
        {
            if (isGround)
                rig.Velocity = rig.Velocity with { X = 0 }; // it doesn't slide on over the edge
            return;
        }

        var side = aside < 0 ? -1 : 1;
        if (!FindGround(man + new Vector3(side * 2 * Beside, 0.5f, 0), 1))
            side = -side;
        rig.Velocity = rig.Velocity with { X = side * Glide };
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
