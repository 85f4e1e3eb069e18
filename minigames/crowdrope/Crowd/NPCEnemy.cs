using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>The rivals, who wait in the snow.</summary>
public sealed class NPCEnemyCtrl : Component
{
    public SceneObject m_npcEnemy = null!;
    public Transform m_bornTra = null!;
    public int m_bornNumber = 10;
    public int m_maxRow = 5;

    /// <summary>To the next one in a row, to the left, and to the next row.</summary>
    public Vector2 m_bornOffset = new(0.5f, 0.75f);

    public TextMesh m_text = null!;

    private readonly List<NPCEnemy> m_npcList = [];

    public List<NPCEnemy> GetEnemyList() => m_npcList;

    public void Init()
    {
        for (var i = 0; i < m_bornNumber; i++)
        {
            var place = m_bornTra.Position + (NPCBase.PlaceInCrowd(i, m_maxRow, m_bornOffset) * new Vector3(-1, 1, 1));
            var look = NPCBase.Facing(new Vector3((i * 7 % 5 * 0.1f) - 0.2f, 0, -1));
            var enemy = Scene.Create(m_npcEnemy, place, look, GameMgr.Instance.PoolParent).Get<NPCEnemy>();
            enemy.Object.Name = $"NPC_Enemy_{i}";
            enemy.m_anim.Speed = 0.85f + (i * 3 % 5 * 0.07f);
            enemy.m_anim.Play(i % 3 == 0 ? "guard" : "idle");
            m_npcList.Add(enemy);
        }

        SetNumberText();
    }

    public void SetFighting(bool isFighting)
    {
        foreach (var enemy in m_npcList)
            enemy.SetFighting(isFighting);
    }

    public void RedecuFightNumber(NPCEnemy npc)
    {
        m_npcList.Remove(npc);
        SetNumberText();
        if (m_npcList.Count == 0)
            GameMgr.Instance.SetGameOver();
    }

    public void SetWin()
    {
        Get<SoundSource>().Play();
        NPCMgr.BringToStage(m_text);
        for (var i = 0; i < m_npcList.Count; i++)
            m_npcList[i].MoveStandDance(NPCMgr.StageAt(i, m_npcList.Count));
    }

    private void SetNumberText() => NPCOwnCtrl.ShowAbove(m_text, m_npcList.Count, m_maxRow);
}

/// <summary>A rival.</summary>
public sealed class NPCEnemy : NPCBase
{
    /// <summary>Where it is seen that it has met somebody.</summary>
    public Transform m_fxCreateTra = null!;

    private NPCOwn? m_targetNPC;
    private bool m_isDead;

    protected override string Dance => "cheer";

    protected override Transform? CheckHasNPC()
    {
        if (m_targetNPC == null || m_targetNPC.IsDead)
            m_targetNPC = NPCMgr.Instance.GetNearOwnNPC(this);
        return m_targetNPC != null ? m_targetNPC.Transform : null;
    }

    protected override void OnFixedUpdate() => Fight();

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var own = IsFighting && !m_isDead && other.Object.Tag == "tag2" ? other.Find<NPCOwn>() : null;
        if (own == null || own.IsDead)
            return;

        AudioMgr.Instance.PlayAudioClip(AudioClipType.Finght);
        own.Dead();
        Dead();
    }

    private void Dead()
    {
        m_isDead = true;
        NPCMgr.Instance.CreateColliderFx(m_fxCreateTra.Position);
        NPCMgr.Instance.NPC_EnemyCtrl.RedecuFightNumber(this);
        Object.Destroy();
    }
}
