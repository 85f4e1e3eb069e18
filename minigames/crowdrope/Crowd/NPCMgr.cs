using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CrowdRope;

/// <summary>Lets both crowds run at each other.</summary>
public sealed class NPCMgr : OneInLevel<NPCMgr>
{
    public NPCOwnCtrl NPC_OwnCtrl = null!;
    public NPCEnemyCtrl NPC_EnemyCtrl = null!;

    /// <summary>Shown where two meet.</summary>
    public SceneObject m_colliderFxTemplate = null!;

    public float m_recycleColliderFxTime = 0.5f;

    /// <summary>Whether both crowds run to one place, and not at each other.</summary>
    public bool m_isMoveToPoint;

    public Transform? m_oneMoveTarget;

    private readonly Dictionary<SceneObject, CopyPool> pools = [];

    public static NPCOwnCtrl Own => Instance.NPC_OwnCtrl;

    /// <summary>Decided when the fight begins: as many as the others are enough.</summary>
    public bool IsWin { get; private set; }

    public void Init()
    {
        NPC_OwnCtrl.Init();
        NPC_EnemyCtrl.Init();
    }

    public void SetCanAction() => NPC_OwnCtrl.IsCanAction = true;

    public void SetFighting()
    {
        IsWin = CheckIsWin();
        NPC_OwnCtrl.SetFighting(true);
        NPC_EnemyCtrl.SetFighting(true);
        GameMgr.Instance.LookAtCrowds(5);
    }

    /// <returns>The one who is farthest away, so that the crowds mix.</returns>
    public NPCEnemy? GetNearEnemyNPC(NPCOwn own) => Farthest(own.Transform.Position, NPC_EnemyCtrl.GetEnemyList());

    /// <inheritdoc cref="GetNearEnemyNPC"/>
    public NPCOwn? GetNearOwnNPC(NPCEnemy enemy) => Farthest(enemy.Transform.Position, NPC_OwnCtrl.GetOwnList());

    /// <summary>Where the winners stand, so that each of them is seen.</summary>
    internal static Vector3 StageAt(int index, int count)
    {
        const int row = 8;
        var inRow = Math.Min(count - (index / row * row), row);
        return new Vector3(((index % row) - ((inRow - 1) / 2f)) * 0.6f, 0, -0.9f + (index / row * 0.8f));
    }

    /// <summary>Their number comes along.</summary>
    internal static void BringToStage(TextMesh number) => number.Object.Parent!.Transform.MoveXTo(0, 0.4f);

    public void CreateColliderFx(Vector3 position) => CreateColliderFx(m_colliderFxTemplate, position);

    public void CreateColliderFx(SceneObject template, Vector3 position)
    {
        if (!pools.TryGetValue(template, out var pool))
            pools.Add(template, pool = new CopyPool(template, GameMgr.Instance.PoolParent));
        var shown = pool.Take(position);
        Tweens.CallLater(m_recycleColliderFxTime, () => pool.Return(shown)).For(this);
    }

    private bool CheckIsWin() => NPC_OwnCtrl.GetOwnList().Count >= NPC_EnemyCtrl.GetEnemyList().Count;

    private static T? Farthest<T>(Vector3 from, List<T> others) where T : Component
    {
        T? farthest = null;
        var distance = -1f;
        foreach (var other in others)
            if (Vector3.Distance(from, other.Transform.Position) is var away && away > distance)
                (farthest, distance) = (other, away);
        return farthest;
    }
}
