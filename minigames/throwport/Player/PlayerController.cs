using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>The man: he holds the weapon while the finger is down, lets it fly, and appears where it is at the next touch.</summary>
public sealed class PlayerController : Component
{
    private const float Appearing = 0.15f; // until his body is solid again
    private const float Reaching = 1; // for how long his hands follow what he has thrown
    private const float Recoil = 0.3f;
    private const float Blow = 9;
    private const float Firm = 0.99f; // held wholly, he would fall over when he appears in a wall
    private const float Muscles = 0.3f;
    private const float Back = 6; // how fast he returns from before or behind the islands, for each unit
    private const float Step = 0.3f; // how far below his feet the ground may be
    private const float Aside = 0.8f; // of whom he has beaten
    private const float AsideOfBoss = 1.7f;
    private static readonly Vector3 belowWeapon = new(0, -0.7f, 0);

    public Body3D parentRig = null!;
    public Ragdoll ragdoll = null!;
    public Animator animator = null!;
    public PlayerIKCtrl playerIKCtrl = null!;
    public PlayerInput input = null!;
    public GuidePanel guide = null!;
    public ParticleSystem trail = null!;
    public SceneObject hittedEffect = null!;

    /// <summary>The hole in the air through which he comes and goes.</summary>
    public SceneObject flashTemplate = null!;

    private readonly object weightId = new();
    private WeaponCtrl weaponCtrl = null!;
    private bool isStartGame;

    public bool isHoldWeapon { get; private set; }

    /// <summary>Whether there is ground under his feet.</summary>
    public bool Stands { get; private set; } = true;

    /// <summary>Whether the finger is down.</summary>
    public bool isClick { get; private set; }

    public bool playerDie { get; private set; }

    /// <summary>His trunk.</summary>
    public Body3D rootRig => ragdoll.Bodies[0];

    public void InitPlayer(Color skin)
    {
        weaponCtrl = GameManager.Instance.weaponCtrl;
        isStartGame = isHoldWeapon = true;
        ragdoll.Object.Get<Dyed>().Set("paint", skin);
        foreach (var body in ragdoll.Bodies)
            body.Object.Layer = LayerIds.PlayerRagdoll;
        playerIKCtrl.StartIK(true, weaponCtrl.Transform);
        Hold();
    }

    /// <param name="dir">Where the blow throws him.</param>
    public void PlayerDead(Vector3 dir)
    {
        if (playerDie)
            return;

        playerDie = true;
        isStartGame = isClick = false;
        Figures.Show(hittedEffect, rootRig.Transform.Position, Object.Parent);
        Figures.TurnGray(ragdoll.Object);
        playerIKCtrl.StartIK(false);
        animator.CrossFade("Dead", 0.2f);
        Fall();
        ragdoll.Mode = RagdollMode.Active;
        ragdoll.State = RagdollState.Dead;
        (ragdoll.MappingWeight, dir.Z) = (1, 0);
        if (dir.Length() > 0)
            rootRig.Velocity += Blow * Vector3.Normalize(dir);
        trail.Object.Active = false;

        var game = GameManager.Instance;
        AudioManager.Instance.PlaySound("04kill_01");
        game.TimeScaleChangeSlowAndCountDown();
        game.GameFail();
        EventCenter.Broadcast(MyEventType.PlayerDead);
    }

    protected override void OnCreate()
    {
        input.inputMouseDownEvent += OnInputMouseDown;
        input.inputMouseKeepDownEvent += OnInputMouseKeepDown;
        input.inputMouseUpEvent += OnInputMouseUp;
        EventCenter.AddListener<Vector2>(MyEventType.ShootWeapon, ReverseForce);
        EventCenter.AddListener(MyEventType.GameOver, End);
    }

    protected override void OnDestroy()
    {
        EventCenter.RemoveListener<Vector2>(MyEventType.ShootWeapon, ReverseForce);
        EventCenter.RemoveListener(MyEventType.GameOver, End);
    }

    /// <summary>He keeps the weapon, and aims anew with the next press.</summary>
    protected override void OnTouchCancel()
    {
        if (!isClick)
            return;

        isClick = false;
        GameManager.Instance.TimeScaleChangeSlow(false);
    }

    private void OnInputMouseDown()
    {
        if (!isStartGame || !guide.MayPress)
            return;

        isClick = true;
        guide.OnPress();
        animator.SetBool("IsHold", true);
        if (!isHoldWeapon)
            Teleport();
        EventCenter.Broadcast(MyEventType.StartThrowWeapon);
    }

    private void OnInputMouseKeepDown()
    {
        if (isStartGame && isHoldWeapon && isClick)
            EventCenter.Broadcast(MyEventType.DuringThrowWeapon);
    }

    private void OnInputMouseUp()
    {
        if (!isStartGame || !isHoldWeapon || !isClick)
            return;

        isClick = false;
        var game = GameManager.Instance;
        game.TimeScaleChangeSlow(false);
        if (!guide.Allows())
            return;

        isHoldWeapon = false;
        Fall();
        animator.SetBool("IsHold", false);
        EventCenter.Broadcast(MyEventType.FinishThrowWeapon);
        Tweens.CallLater(Reaching, LetGo).For(this);
    }

    private void LetGo()
    {
        if (!isHoldWeapon)
            playerIKCtrl.StartIK(false);
    }

    private void Teleport()
    {
        var game = GameManager.Instance;
        game.TimeScaleChangeSlow(true);
        Figures.Show(flashTemplate, ragdoll.Object.Get<Transform>().Position + ragdoll.Bodies[0].Transform.Position - ragdoll.Transform.Position, Object.Parent);
        weaponCtrl.LeaveGround();
        isHoldWeapon = true;
        ragdoll.Mode = RagdollMode.Disabled;
        Hold();
        Figures.Show(flashTemplate, Transform.Position - belowWeapon, Object.Parent);
        trail.Object.Active = true;
        playerIKCtrl.StartIK(true, weaponCtrl.Transform);
        AudioManager.Instance.PlaySound("10xiu");
        Tweens.CallLater(Appearing, BecomeSolid).For(this);
        guide.OnTeleport(Transform.Position.Y);
    }

    private void BecomeSolid()
    {
        if (isStartGame)
            ragdoll.Mode = RagdollMode.Active;
    }

    protected override void OnFixedUpdate()
    {
        if (isHoldWeapon && isStartGame)
            Follow();
        if (ragdoll.State == RagdollState.Dead) // he tumbles where he is seen, neither behind the islands nor before them
            rootRig.Velocity = rootRig.Velocity with { Z = -Back * rootRig.Transform.Position.Z };

        var hasGround = FindGround(Transform.Position + (Step * Vector3.UnitY), 2 * Step) != null;
        if (hasGround == Stands || ragdoll.State == RagdollState.Dead)
            return;

        Stands = hasGround;
        animator.SetBool("Stands", Stands);
        if (!isHoldWeapon)
            Fall();
    }

    private void Follow() => Transform.Position = weaponCtrl.Transform.Position with { Z = 0 } + belowWeapon;

    /// <summary>He hangs on the weapon, which carries him along.</summary>
    private void Hold()
    {
        parentRig.Type = BodyType.Kinematic;
        Follow();
        Tweens.Kill(weightId);
        (ragdoll.PinWeight, ragdoll.MuscleWeight, ragdoll.MappingWeight) = (Firm, Muscles, 0.8f);
    }

    /// <summary>He goes limp within a second, and is himself again as soon as he has ground under his feet.</summary>
    private void Fall()
    {
        parentRig.Type = BodyType.Dynamic;
        Tweens.Kill(weightId);
        ragdoll.MappingWeight = 1;
        var (pin, muscles, seconds) = Stands ? (Firm, Muscles, 0.3f) : (0.15f, 0.1f, 1);
        Tweens.To(ragdoll, () => ragdoll.PinWeight, value => ragdoll.PinWeight = value, pin, seconds).Ease(Ease.InOutCubic).Id(weightId).For(this);
        Tweens.To(ragdoll, () => ragdoll.MuscleWeight, value => ragdoll.MuscleWeight = value, muscles, seconds).Ease(Ease.InOutCubic).Id(weightId).For(this);
    }

    private void ReverseForce(Vector2 dir) => parentRig.Velocity = new Vector3(-Recoil * dir, 0);

    /// <summary>Nothing can happen to him any more.</summary>
    private void End()
    {
        isStartGame = isClick = false;
        if (playerDie)
            return;

        playerDie = true;
        Fall();
        ragdoll.Mode = RagdollMode.Disabled;
        playerIKCtrl.StartIK(false);
        animator.SetBool("IsHold", false);
        if (GameManager.Instance.isWon)
            Celebrate();
    }

    /// <summary>He appears once more, beside the last one whom he has beaten. Where nothing can carry him, he cheers when he has landed.</summary>
    private void Celebrate()
    {
        animator.SetBool("Won", true);
        var hit = weaponCtrl.Transform.Position with { Z = 0 } + Vector3.UnitY;
        var distance = Scene.Find<EnemyBossBase>() == null ? Aside : AsideOfBoss;
        var aside = new Vector3(Transform.Position.X < hit.X ? -distance : distance, 0, 0);
        if ((FindGround(hit + aside, 4) ?? FindGround(hit - aside, 4) ?? FindGround(hit - (2 * aside), 4)) is not { } ground)
            return;

        Figures.Show(flashTemplate, Transform.Position - belowWeapon, Object.Parent);
        parentRig.Type = BodyType.Kinematic;
        Transform.Position = ground.Point;
        Figures.Show(flashTemplate, Transform.Position - belowWeapon, Object.Parent);
    }

    private static Hit3D? FindGround(Vector3 above, float within) =>
        Physics3D.CastRay(above, -Vector3.UnitY, within, LayerSet.Of(LayerIds.Ground), triggers: false);
}
