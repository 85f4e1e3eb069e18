using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>Takes several blows, and jumps to another place after each.</summary>
public sealed class EnemyBossBase : Component
{
    private const float Sight = 6;
    private const float Flash = 0.2f;
    private const float Safe = 3; // seconds for which the shield guards him
    private const float Swing = 1.5f;
    private const float Aside = 35;

    public List<Vector3> allPosArray = [];

    /// <summary>Which of the bosses' weapons he throws.</summary>
    public int bossTpye;
    public Ragdoll ragdoll = null!;
    public Animator animator = null!;
    public EnemyWeaponPosTag weponParent = null!;
    public EnemySword handWeapon = null!;

    /// <summary>Nothing gets through it while he is angry.</summary>
    public Collider3D wudiCollider = null!;
    public SceneObject flashTemplate = null!;
    public Color Paint;

    private readonly List<Collider3D> found = [];
    private SceneObject enemyWeaponBaseTemplate = null!;
    private PlayerController? playerController;
    private int posindex;

    public bool CheckCurrentIsBeyondOne(string name) => animator.GetState() is var state && state.Is(name) && state.Time >= 1;

    public bool LongRangeDetectPlayer()
    {
        var player = Figures.FindPlayer(Transform.Position + (2 * Vector3.UnitY), Sight, found);
        if (player != null)
            playerController = player;
        return player != null;
    }

    public void IdleState()
    {
        Stand();
        animator.CrossFade("Idle", 0.1f);
    }

    public void AttackPlayer()
    {
        Stand();
        animator.CrossFade("Attack", 0.1f);
        Face();
        handWeapon.SetCollider(true);
        Tweens.CallLater(Swing, () => handWeapon.SetCollider(false)).For(this);
    }

    /// <summary>His hand lets go.</summary>
    public void AttackPlayerByEvent()
    {
        if (playerController == null || enemyWeaponBaseTemplate == null)
            return;

        var thrown = Scene.Create(enemyWeaponBaseTemplate, weponParent.Transform.Position with { Z = 0 }, Quaternion.Identity, Object.Parent);
        Physics3D.Ignore(thrown.Get<Collider3D>(), wudiCollider);
        thrown.Get<EnemyWeaponBase>().WeaponAttack(Vector3.Normalize((playerController.Transform.Position - Transform.Position) with { Z = 0 }), playerController);
    }

    /// <summary>He goes limp for a moment.</summary>
    public void GetHurt()
    {
        animator.Play("Idle");
        handWeapon.SetCollider(false);
        ragdoll.Mode = RagdollMode.Active;
        (ragdoll.MuscleWeight, ragdoll.PinWeight, ragdoll.MappingWeight) = (0.1f, 0, 1);
        EventCenter.Broadcast(MyEventType.BossHurt);
        AudioManager.Instance.PlaySound("02beattacked");
        SetPaint(Color.White);
        Tweens.CallLater(Flash, () => SetPaint(Paint)).For(this);
    }

    public void FlashToNextPos()
    {
        Figures.Show(flashTemplate, Transform.Position + Vector3.UnitY, Object.Parent);
        ragdoll.Mode = RagdollMode.Disabled;
        posindex = Math.Min(posindex + 1, allPosArray.Count - 1);
        Transform.LocalPosition = allPosArray[posindex];
        Figures.Show(flashTemplate, Transform.Position + Vector3.UnitY, Object.Parent);
        AudioManager.Instance.PlaySound("10xiu");
        Angry();
    }

    public void BossDead()
    {
        EventCenter.Broadcast(MyEventType.BossHurt);
        animator.CrossFade("Dead", 0.1f);
        wudiCollider.Object.Active = false;
        Get<Collider3D>().Enabled = false;
        ragdoll.Mode = RagdollMode.Active;
        (ragdoll.MuscleWeight, ragdoll.MappingWeight, ragdoll.State) = (1, 1, RagdollState.Dead);
        Figures.TurnGray(ragdoll.Object);
        weponParent.Drop(Object.Parent);
    }

    protected override void OnStart()
    {
        enemyWeaponBaseTemplate = EnemyReferenceList.Instance.bossWeaponList[bossTpye];
        weponParent.Show(bossTpye);
        if (bossTpye > 0)
            Paint = EnemyReferenceList.Instance.enemyBossSkinList[bossTpye - 1];
        SetPaint(Paint);
        handWeapon.SetCollider(false);
        foreach (var own in Object.FindAll<Collider3D>(In.AllChildren))
            if (own != wudiCollider)
                Physics3D.Ignore(wudiCollider, own);
        foreach (var body in ragdoll.Bodies)
            body.Object.Layer = LayerIds.PlayerRagdoll;
        wudiCollider.Object.Active = false;
    }

    private void SetPaint(Color color) => ragdoll.Object.Get<Dyed>().Set("paint", color);

    private void Angry()
    {
        animator.CrossFade("Angry", 0.1f);
        wudiCollider.Object.Active = true;
        Tweens.CallLater(Safe, () => wudiCollider.Object.Active = false).For(this);
    }

    private void Stand()
    {
        ragdoll.Mode = RagdollMode.Disabled;
        (ragdoll.PinWeight, ragdoll.MuscleWeight) = (1, 1);
    }

    private void Face()
    {
        if (playerController != null)
            ragdoll.Transform.TurnLocalTo(new Vector3(0, playerController.Transform.Position.X < Transform.Position.X ? 270 - Aside : 90 + Aside, 0), 0.5f).For(this);
    }
}
