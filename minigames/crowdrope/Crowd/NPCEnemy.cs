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
    public Vector2 m_bornOffset = new(0.5f, 0.6f);
    public TextMesh m_text = null!;

    private readonly List<NPCEnemy> m_npcList = [];

    public List<NPCEnemy> GetEnemyList() => m_npcList;

    public void Init()
    {
        for (var i = 0; i < m_bornNumber; i++)
        {
            var place = m_bornTra.Position + new Vector3(-m_bornOffset.X * (i % m_maxRow), 0, m_bornOffset.Y * (i / m_maxRow));
            var enemy = Scene.Create(m_npcEnemy, place, Quaternion.Identity, GameMgr.Instance.PoolParent).Get<NPCEnemy>();
            NPCOwn.Face(enemy.Transform, new Vector3((i * 7 % 5 * 0.1f) - 0.2f, 0, -1));
            enemy.Look.Speed = 0.85f + (i * 3 % 5 * 0.07f);
            enemy.Look.Play(i % 3 == 0 ? "guard" : "idle");
            m_npcList.Add(enemy);
        }

        NPCOwnCtrl.ShowAbove(m_text, m_npcList.Count, m_maxRow);
    }

    public void SetFighting()
    {
        foreach (var enemy in m_npcList)
            enemy.SetFighting();
    }

    public void RedecuFightNumber(NPCEnemy npc)
    {
        m_npcList.Remove(npc);
        NPCOwnCtrl.ShowAbove(m_text, m_npcList.Count, m_maxRow);
        if (m_npcList.Count == 0)
            GameMgr.Instance.SetGameOver();
    }

    public void SetWin()
    {
        Get<SoundSource>().Play();
        for (var i = 0; i < m_npcList.Count; i++)
            m_npcList[i].Celebrate(NPCMgr.StageAt(i, m_npcList.Count));
    }
}

/// <summary>A rival.</summary>
public sealed class NPCEnemy : Component
{
    public Animation Look = null!;
    public float m_moveSpeed = 3;

    private NPCOwn? m_targetNPC;
    private bool m_isFighting;
    private bool m_isDead;

    public void SetFighting()
    {
        m_isFighting = true;
        Look.Play("run");
    }

    public void Celebrate(Vector3 place)
    {
        m_isFighting = false;
        NPCOwn.Face(Transform, -Vector3.UnitZ);
        Look.Play("cheer");
        Transform.MoveTo(place, 0.4f);
    }

    protected override void OnFixedUpdate()
    {
        if (!m_isFighting)
            return;

        if (m_targetNPC == null || !m_targetNPC.Object.Active)
            m_targetNPC = NPCMgr.Instance.GetNearOwnNPC(this);
        if (m_targetNPC == null)
            return;

        var way = (m_targetNPC.Transform.Position - Transform.Position) with { Y = 0 };
        if (way.Length() < 0.01f)
            return;

        NPCOwn.Face(Transform, way);
        Transform.Position += Vector3.Normalize(way) * (m_moveSpeed * Time.Step);
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var own = m_isFighting && !m_isDead && other.Object.Tag == "tag2" ? other.Find<NPCOwn>() : null;
        if (own == null || !own.Object.Active)
            return;

        m_isDead = true;
        AudioMgr.Instance.PlayAudioClip(AudioClipType.Finght);
        NPCMgr.Instance.CreateColliderFx(Transform.Position + new Vector3(0, 0.5f, -0.3f));
        if (!NPCMgr.Instance.IsWin || NPCMgr.Own.GetOwnList().Count > 1) // somebody has to celebrate
            NPCMgr.Own.ReduceFightNumber(own);
        NPCMgr.Instance.NPC_EnemyCtrl.RedecuFightNumber(this);
        Object.Destroy();
    }
}
