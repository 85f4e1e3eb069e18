using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>Somebody who has to be hit, and who may strike or throw when the man comes near.</summary>
public sealed class EnemyBase : Component
{
    private const float detectLongRange = 5;
    private const float detectShortRange = 2;
    private const float Arm = 0.9f;
    private const float Farthest = 15; // from where he began; farther off he counts as beaten
    private const float Edge = 0.8f; // of his island, which he keeps away from
    private const float Aside = 48; // figures show the player a part of their faces
    private const int RocketInList = 3;
    private static readonly Vector3 offY = Vector3.UnitY;

    public EnemyType enemyType;
    public EnemyWeaponType enemyWeaponType = EnemyWeaponType.unarmed;
    public int skinType;

    /// <summary>Whether a shield bearer walks to and fro.</summary>
    public bool canMove;
    public bool looksLeft;
    public Ragdoll ragdoll = null!;
    public Animator animator = null!;

    /// <summary>Turns with him: what he holds before himself.</summary>
    public Transform front = null!;

    private readonly List<Collider3D> found = [];
    private EnemyStateMachine enemyStateMachine = null!;
    private EnemyWeaponPosTag longrangeweaponPos = null!;
    private EnemyWeaponPosTag meleeweaponPos = null!;
    private SceneObject? enemyWeaponBaseTemplate;
    private Vector3 stratPos;
    private bool hasWon;

    public bool isDead { get; private set; }

    /// <summary>The ends of the way that he may walk.</summary>
    internal float[] xRange { get; private set; } = [0, 0];

    private Vector3 Forward => looksLeft ? -Vector3.UnitX : Vector3.UnitX;

    /// <param name="hitdir">Where the blow throws him, with some force.</param>
    public void EnemyDead(Vector3 hitdir, float force)
    {
        if (isDead)
            return;

        isDead = true;
        GameManager.Instance.EnemyKilled();
        enemyStateMachine.EnemyDead();
        Get<Collider3D>().Enabled = false;
        Get<Body3D>().Type = BodyType.Kinematic;
        front.Object.Active = false;
        Figures.TurnGray(ragdoll.Object);
        foreach (var holder in ragdoll.Object.FindAll<EnemyWeaponPosTag>(In.AllChildren))
            holder.Drop(Object.Parent);
        Collapse(hitdir, force);
        EventCenter.Broadcast(MyEventType.OneEnenmyDead);
    }

    public void CrossFade(string state) => animator.CrossFade(state, 0.1f);

    /// <summary>Whether he has played that movement to its end.</summary>
    public bool CheckCurrentIsBeyondOne(string name) => animator.GetState() is var state && state.Is(name) && state.Time >= 1;

    public void ChangeDir(bool left)
    {
        looksLeft = left;
        front.SpinLocalTo(new Vector3(0, left ? 180 : 0, 0), 0.2f).For(this);
        ragdoll.Transform.SpinLocalTo(new Vector3(0, Turned, 0), 0.2f).For(this);
    }

    public bool LongRangeDetectPlayer()
    {
        var player = FindFar();
        if (player == null)
            return false;

        var isLeft = player.Transform.Position.X < Transform.Position.X;
        if (isLeft != looksLeft)
            ChangeDir(isLeft);
        return true;
    }

    public bool ShortRangeDetectPlayer() => Figures.FindPlayer(Transform.Position + offY + Forward, detectShortRange, found) != null;

    /// <summary>He throws nothing at who has gone meanwhile.</summary>
    public void LongRangeAttackPlayer()
    {
        var player = FindFar();
        if (player != null && enemyWeaponBaseTemplate != null)
            Throw(Vector3.Normalize((player.Transform.Position - Transform.Position) with { Z = 0 }), player);
    }

    public void ShortRangeAttackPlayer()
    {
        var player = Figures.FindPlayer(Transform.Position + (0.6f * offY) + (0.4f * Forward), Arm, found);
        if (player != null)
            player.PlayerDead(player.Transform.Position - Transform.Position);
    }

    /// <summary>He aims at nobody: it flies where it points.</summary>
    public void RocketFire2() => Throw(default, null);

    protected override void OnCreate() => EventCenter.AddListener(MyEventType.PlayerDead, Rejoice);

    protected override void OnDestroy() => EventCenter.RemoveListener(MyEventType.PlayerDead, Rejoice);

    protected override void OnStart()
    {
        stratPos = Transform.Position;
        FindHolders();
        FindRange();
        ChangeDir(looksLeft);
        front.LocalAngles = new Vector3(0, looksLeft ? 180 : 0, 0);
        ragdoll.Transform.LocalAngles = new Vector3(0, Turned, 0);
        var list = EnemyReferenceList.Instance;
        if (skinType < list.enemySkinList.Count)
            ragdoll.Object.Get<Dyed>().Set("paint", list.enemySkinList[skinType]);
        animator.Controller = enemyType switch
        {
            EnemyType.sword => list.swordController,
            EnemyType.rocket => list.rocketController,
            EnemyType.shielder or EnemyType.unarmedfight => list.unarmAttackController,
            _ => list.knifeController,
        };
        enemyStateMachine = new EnemyStateMachine(this);
    }

    protected override void OnUpdate()
    {
        if (isDead || hasWon)
            return;

        enemyStateMachine.Step();
        if (Vector3.Distance(Transform.Position, stratPos) > Farthest)
        {
            GameManager.Instance.TimeScaleChangeSlowAndCountDown();
            EnemyDead(default, 0);
        }
    }

    private void Rejoice()
    {
        hasWon = true;
        if (!isDead)
            CrossFade("Joy");
    }

    private float Turned => looksLeft ? 270 - Aside : 90 + Aside;

    private PlayerController? FindFar() => Figures.FindPlayer(Transform.Position + offY, detectLongRange, found);

    private void FindHolders()
    {
        foreach (var holder in ragdoll.Object.FindAll<EnemyWeaponPosTag>(In.AllChildren))
        {
            if (holder.posTag == PosTag.meleeweapon)
                meleeweaponPos = holder;
            else
                longrangeweaponPos = holder;
            holder.Show(-1);
        }

        var thrown = EnemyReferenceList.Instance.LongWeaponList;
        front.Object.Active = enemyWeaponType == EnemyWeaponType.shielder;
        if (enemyWeaponType is <= EnemyWeaponType.boomerang or EnemyWeaponType.rocket)
        {
            var inList = enemyWeaponType == EnemyWeaponType.rocket ? RocketInList : (int)enemyWeaponType;
            enemyWeaponBaseTemplate = thrown[inList];
            longrangeweaponPos.Show(inList);
        }
        else if (enemyWeaponType <= EnemyWeaponType.sword5)
        {
            meleeweaponPos.Show(enemyWeaponType - EnemyWeaponType.sword);
        }
    }

    private void FindRange()
    {
        if (Physics3D.CastRay(Transform.Position + (0.5f * offY), -offY, 5, LayerSet.Of(LayerIds.Ground), triggers: false) is { } ground)
            xRange = [ground.Collider.Bounds.Min.X + Edge, ground.Collider.Bounds.Max.X - Edge];
    }

    private void Throw(Vector3 dir, PlayerController? player)
    {
        var place = longrangeweaponPos.Transform.Position;
        var turn = enemyWeaponType == EnemyWeaponType.rocket ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, looksLeft ? 1 : -1) : Quaternion.Identity;
        Scene.Create(enemyWeaponBaseTemplate!, place with { Z = 0 }, turn, Object.Parent).Get<EnemyWeaponBase>().WeaponAttack(dir, player);
    }

    private void Collapse(Vector3 hitdir, float force)
    {
        animator.Play("Dead");
        ragdoll.Mode = RagdollMode.Active;
        (ragdoll.State, ragdoll.MappingWeight) = (RagdollState.Dead, 1);
        foreach (var body in ragdoll.Bodies)
            body.Object.Layer = LayerIds.PlayerRagdoll; // nobody stumbles over him
        ragdoll.Bodies[0].Velocity += hitdir * force;
    }
}

/// <summary>The movements of the figure tell when its hands do something.</summary>
public sealed class AnimationEvent : Component
{
    private EnemyBase? enemyBase;
    private EnemyBossBase? enemyBossBase;

    /// <summary>A sword or fist comes down.</summary>
    public void OnHit()
    {
        if (enemyBase != null)
            enemyBase.ShortRangeAttackPlayer();
    }

    public void OnThrow()
    {
        if (enemyBase != null && enemyBase.enemyType == EnemyType.rocket)
            enemyBase.RocketFire2();
        else if (enemyBase != null)
            enemyBase.LongRangeAttackPlayer();
        else if (enemyBossBase != null)
            enemyBossBase.AttackPlayerByEvent();
    }

    protected override void OnStart() => (enemyBase, enemyBossBase) = (Find<EnemyBase>(In.Parents), Find<EnemyBossBase>(In.Parents));
}
