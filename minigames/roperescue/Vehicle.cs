using System.Numerics;
using Engine;

namespace RopeRescue;

/// <summary>A vehicle without brakes, or a boulder, or somebody who can't stop. Ropes wear it down until it stands.</summary>
public sealed class Vehicle : Component
{
    private const float DriveStep = 0.02f; // what a speed is worth in units a second
    private const float RecoverTime = 0.5f;
    private const float Together = 0.07f; // ropes that cross are met at the same time, more or less
    private const float SlowestAgain = 0.7f; // the share of its speed when a rope catches it once more
    private const float Standing = 0.2f; // no faster than that, it gets nowhere
    private const float Patience = 1.5f; // before something that it can't push away

    public SoundSource audioSource = null!;
    public SoundClip impactClip = null!;
    public SoundClip reboundClip = null!;

    /// <summary>Falls faster than others while it is higher than that.</summary>
    public bool isOpenGravity;

    public float groundHeight;
    public float gravityRate = 1;

    /// <summary>Driven by a force, not by a speed.</summary>
    public bool isForceMode;

    public bool canMove = true;
    public float moveSpeed = 50;
    public int maxHp = 15;
    public float deduceHpInterval = 0.2f;
    public float delayMoveTime = 1;

    /// <summary>How hard the ropes throw it back.</summary>
    public float reboundRate = 0.3f;

    /// <summary>Somebody, with an <see cref="Animator"/> and a <see cref="Ragdoll"/> below.</summary>
    public bool isHuman;

    public bool isReboundUp;
    public bool isDynamicMode;
    public bool isReboundBack = true;
    public bool isStopPhysic;

    /// <summary>The lowest share of its speed to which wear alone brings it.</summary>
    public float deduceSpeedRate = 0.8f;

    public float deadDrag;
    public float deadAngularDrag = 0.05f;
    public ParticleSystem? emojiHappy;
    public ParticleSystem? emojiScary;

    /// <summary>What is seen of it; it rocks, or rolls.</summary>
    public Transform Look = null!;

    public bool Rolls;

    // Its faces.
    public SceneObject? Afraid;
    public SceneObject? Glad;

    private Body3D rigid = null!;
    private Tween? recovery;
    private float originSpeed;
    private float deduceHpTimer;
    private float stuckFor;
    private bool isMove;
    private int currentHp;

    /// <summary>Ropes have stopped it.</summary>
    public bool isDead { get; private set; }

    /// <summary>Those that press on it, in the last step.</summary>
    public List<Rope> collidingRopeList { get; } = [];

    public float GetDeduceSpeedRate() => moveSpeed / originSpeed;

    public void StartMove()
    {
        rigid.Type = BodyType.Dynamic;
        rigid.Continuous = isDynamicMode;
        isMove = true;
        Walk(true);
        Tweens.Kill(Look);
        audioSource.Play();
    }

    public void StopMove()
    {
        isMove = false;
        moveSpeed = 0;
        (rigid.LinearDrag, rigid.AngularDrag) = (deadDrag, deadAngularDrag);
        rigid.Continuous = false;
        audioSource.Stop();
        if (isHuman)
            CollidePedestrian();
    }

    public void AddCollideRope(Rope rope)
    {
        if (!collidingRopeList.Contains(rope))
            collidingRopeList.Add(rope);
    }

    /// <summary>No rope presses on it any more: it gets its speed back.</summary>
    public void StopCollision()
    {
        if (recovery != null || isDead || !isMove || moveSpeed >= originSpeed)
            return;

        recovery = Tweens.Number(moveSpeed, originSpeed, RecoverTime, Recover).For(this).OnComplete(() => recovery = null);
    }

    /// <summary>It has hit somebody.</summary>
    public void CollidePedestrian()
    {
        Tweens.Number(moveSpeed, 0, 0.3f, speed => moveSpeed = speed).For(this).OnComplete(() =>
        {
            isMove = false;
            if (rigid.Type == BodyType.Dynamic)
                rigid.Velocity = default;
        });
        if (!isHuman)
            return;

        rigid.Type = BodyType.Kinematic;
        Get<Collider3D>().Enabled = false;
        People.Collapse(Object, default);
        Tweens.CallLater(1, HumanDead).For(this);
    }

    public void HumanDead() => People.Hide(emojiScary);

    public void HumanScary()
    {
        if (!isHuman || !isMove)
            return;

        rigid.Velocity = default;
        isMove = false;
        Get<Animator>(In.AllChildren).SetBool("IsScary", true);
        People.Show(emojiScary);
    }

    public void HumanLive()
    {
        Get<Animator>(In.AllChildren).SetBool("IsSaved", true);
        People.Hide(emojiScary);
        People.Show(emojiHappy);
        audioSource.PlayOneShot(reboundClip);
    }

    public void PlayCollideAudio() => audioSource.PlayOneShot(impactClip);

    protected override void OnCreate()
    {
        rigid = Get<Body3D>();
        rigid.Type = BodyType.Kinematic;
        currentHp = maxHp;
        originSpeed = moveSpeed;
        deduceHpTimer = deduceHpInterval - Together;
    }

    protected override void OnStart()
    {
        var level = LevelGameController.Instance;
        level.startGameEvent += () => Tweens.CallLater(delayMoveTime, StartMove).For(this);
        level.gameWinEvent += audioSource.Stop;
        level.gameWinEvent += Rest;
        level.gameFailEvent += audioSource.Stop;
        Show(glad: false);
        if (!Rolls)
            Look.TurnLocalTo(new Vector3(-2.5f, 0, 0), 0.35f).Ease(Ease.InOutSine).Loops(-1, Loop.BackAndForth);
    }

    protected override void OnFixedUpdate()
    {
        if (!LevelGameController.Instance.isGameOver && !isDead && collidingRopeList.Count > 0)
            Wear();
        if (isMove && canMove && moveSpeed > 0)
        {
            Drive();
            if (stuckFor > Patience && !LevelGameController.Instance.isGameOver)
                GiveUp();
        }

        if (Rolls && rigid.Type == BodyType.Dynamic)
        {
            var speed = rigid.Velocity;
            Look.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, speed.Z * Time.Step / 0.9f) * Look.Rotation;
        }
    }

    /// <summary>Two that meet head-on would push each other for ever.</summary>
    protected override void OnContactBegin3D(Contact3D contact)
    {
        var other = contact.Other.Find<Vehicle>(In.Parents);
        if (other != null && isMove && other.isMove && Vector3.Dot(Transform.Forward, other.Transform.Forward) < -0.5f)
            LevelGameController.Instance.VehicleCollide(this);
    }

    private void Recover(float speed) => moveSpeed = collidingRopeList.Count > 0
        ? originSpeed * MathF.Max(SlowestAgain, currentHp / (float)maxHp)
        : speed;

    private void Wear()
    {
        if (deduceHpTimer < deduceHpInterval)
        {
            deduceHpTimer += Time.Step;
            return;
        }

        currentHp -= Rope.LossTo(collidingRopeList.Count, deduceHpTimer, deduceHpInterval);
        deduceHpTimer = 0;
        moveSpeed = originSpeed * MathF.Max(deduceSpeedRate, currentHp / (float)maxHp);
        if (currentHp < 1)
            GiveUp();
    }

    /// <summary>It stands for good. Ropes throw it back.</summary>
    private void GiveUp()
    {
        var level = LevelGameController.Instance;
        isDead = true;
        isMove = false;
        moveSpeed = 0;
        recovery?.Kill();
        level.vehicleList.Remove(this);
        Walk(false);
        rigid.Continuous = false;
        audioSource.Stop();
        audioSource.PlayOneShot(reboundClip);
        Show(glad: true);
        if (isReboundUp || isReboundBack)
        {
            var way = isReboundUp ? Transform.Up : -Transform.Forward;
            rigid.Frozen |= Frozen.TurnX | Frozen.TurnZ;
            rigid.AddImpulse(way * originSpeed * MathF.Max(reboundRate, 0) * collidingRopeList.Count);
        }

        foreach (var rope in collidingRopeList)
            rope.StopCollision();
        collidingRopeList.Clear();
        if (level.isDelayJudgeResult)
            level.DelayJudgeResult();
        else if (level.VehiclesIsDead())
            level.GameWin();
    }

    private void Drive()
    {
        // A rope that holds it wears it down; a vehicle that stands in its way would hold it for ever.
        stuckFor = collidingRopeList.Count == 0 && rigid.Velocity.Length() < Standing ? stuckFor + Time.Step : 0;
        if (isForceMode)
        {
            rigid.AddForce(Transform.Forward * moveSpeed);
            return;
        }

        rigid.Velocity = Transform.Forward * moveSpeed * DriveStep;
        if (isOpenGravity && Transform.Position.Y > groundHeight)
            rigid.Velocity += Physics3D.Gravity * rigid.Mass * gravityRate * DriveStep;
    }

    private void Rest()
    {
        if (isHuman)
            HumanLive();
        if (!isStopPhysic)
            return;

        isMove = false;
        rigid.Velocity = default;
        rigid.Type = BodyType.Kinematic;
    }

    private void Walk(bool on)
    {
        if (isHuman)
            Get<Animator>(In.AllChildren).SetBool("IsWalk", on);
    }

    private void Show(bool glad)
    {
        if (Afraid != null)
            Afraid.Active = !glad;
        if (Glad != null)
            Glad.Active = glad;
    }
}
