using System.Globalization;
using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>The player's crowd: the stack at the start, those on the rope, and those who have arrived.</summary>
public sealed class NPCOwnCtrl : Component
{
    private const float BeforeFight = 0.5f;
    private const float BeforeLoss = 0.65f; // when nobody has arrived
    private const float UsualHeight = 1.62f; // of the numbers of both crowds
    private const int UsualRows = 2;
    private const float HigherByRow = 0.24f;

    public SceneObject m_npcOwn = null!;

    /// <summary>Where the stack stands, and where those gather who have arrived.</summary>
    public Transform m_bornTra = null!;

    public Transform m_endTra = null!;
    public int m_bornNumber = 10;

    /// <summary>How many are made at the start, so that none has to be made while they slide.</summary>
    public int m_initPoolNumber = 40;

    public float m_bornHeight = 0.36f;
    public int m_maxRow = 4;

    /// <summary>To the next one in a row, and to the next row.</summary>
    public Vector2 m_endOffset = new(0.5f, 0.75f);

    /// <summary>The seconds from one who starts to the next, and from one in a queue to the next.</summary>
    public float m_clickMoveTime = 0.7f;

    public float m_createNotActiveTimeInterval = 0.12f;
    public TextMesh m_startText = null!;
    public TextMesh m_arriveText = null!;

    private readonly List<NPCOwn> m_bornList = [];
    private readonly List<NPCOwnMoveQueue> m_moveQueueList = [];
    private readonly List<NPCOwn> m_npcMoveList = [];
    private readonly List<NPCOwn> m_fightList = [];
    private CopyPool m_npcOwnPool = null!;
    private float m_clickMoveTimeCount;
    private int m_arriveCount;
    private bool isFightNear;

    /// <summary>Whether they may start.</summary>
    public bool IsCanAction { get; set; }

    public void Init()
    {
        m_npcOwnPool = new CopyPool(m_npcOwn, GameMgr.Instance.PoolParent);
        m_npcOwnPool.Warm(m_initPoolNumber);
        for (var i = 0; i < m_bornNumber; i++)
        {
            var npc = GetNPC();
            npc.Object.Name = $"NPC_Start_{i}";
            npc.ChangeAnim(ENPCAnimState.Idle);
            npc.m_anim.Speed = 0.85f + (i * 7 % 5 * 0.07f);
            m_bornList.Add(npc);
        }

        Stack();
        m_arriveText.Object.Parent!.Active = false;
    }

    public NPCOwn GetNPC() => m_npcOwnPool.Take().Get<NPCOwn>();

    public List<NPCOwn> GetOwnList() => m_fightList;

    public bool IsFirstNpcOwn(NPCOwn npc) => m_npcMoveList.Count > 0 && m_npcMoveList[0] == npc;

    public void AddMoveCount(NPCOwn npc)
    {
        m_npcMoveList.Add(npc);
        GameMgr.Instance.SetRopeColor(isHighGreen: true);
    }

    public void RemoveMoving(NPCOwn npc)
    {
        m_npcMoveList.Remove(npc);
        if (m_npcMoveList.Count == 0)
            GameMgr.Instance.SetRopeColor(isHighGreen: false);
    }

    /// <summary>Somebody is taken off the rope.</summary>
    public void RedecuNPCNumber(NPCOwn npc)
    {
        npc.Queue.RemoveShowNPC(npc);
        RemoveMoving(npc);
        Return(npc);
    }

    /// <summary>Gives somebody a place among those who have arrived.</summary>
    public void MoveToEnd(NPCOwn npc)
    {
        npc.MoveToEnd(m_endTra.Position + NPCBase.PlaceInCrowd(m_arriveCount, m_maxRow, m_endOffset), m_endTra.Angles);
        npc.Object.Name = $"NPC_Own_{++m_arriveCount}";
        m_fightList.Add(npc);
        SetEndNumberTx();
    }

    public void SetFighting(bool isFighting)
    {
        foreach (var npc in m_fightList)
            npc.SetFighting(isFighting);
    }

    /// <summary>Somebody has met a rival, and both are out.</summary>
    public void ReduceFightNumber(NPCOwn npc)
    {
        m_fightList.Remove(npc);
        Return(npc);
        SetEndNumberTx();
        if (m_fightList.Count == 0)
            GameMgr.Instance.SetGameOver();
    }

    public void SetStandDance()
    {
        NPCMgr.BringToStage(m_arriveText);
        for (var i = 0; i < m_fightList.Count; i++)
            m_fightList[i].MoveStandDance(NPCMgr.StageAt(i, m_fightList.Count));
    }

    protected override void OnFixedUpdate()
    {
        if (!IsCanAction || isFightNear)
            return;

        m_clickMoveTimeCount += Time.Step;
        if (m_bornList.Count > 0 && m_clickMoveTimeCount >= m_clickMoveTime)
            NPCMove();
        foreach (var queue in m_moveQueueList)
            queue.OnUpdate(m_npcOwn.Get<NPCOwn>().m_moveTime);
        if (CheckMoveComplete())
            DelayFighting();
    }

    private bool CheckMoveComplete()
    {
        if (m_bornList.Count > 0 || m_npcMoveList.Count > 0)
            return false;

        foreach (var queue in m_moveQueueList)
            if (!queue.IsDone)
                return false;
        return true;
    }

    private void DelayFighting()
    {
        isFightNear = true;
        if (m_fightList.Count > 0)
            Tweens.CallLater(BeforeFight, NPCMgr.Instance.SetFighting).For(this);
        else
            Tweens.CallLater(BeforeLoss, GameMgr.Instance.SetGameOver).For(this);
    }

    private void NPCMove()
    {
        m_clickMoveTimeCount = 0;
        var queue = new NPCOwnMoveQueue(m_createNotActiveTimeInterval);
        m_moveQueueList.Add(queue);
        queue.Start(m_bornList[0]);
        m_bornList.RemoveAt(0);
        Get<SoundSource>().Play();
        Stack();
    }

    private void Return(NPCOwn npc) => m_npcOwnPool.Return(npc.Object);

    private void Stack()
    {
        for (var i = 0; i < m_bornList.Count; i++)
        {
            m_bornList[i].Transform.Position = m_bornTra.Position + new Vector3(0, m_bornHeight * i, 0);
            m_bornList[i].Transform.Rotation = NPCBase.Facing(new Vector3(i % 2 == 0 ? 0.2f : -0.1f, 0, -1));
        }

        Show(m_startText, m_bornList.Count);
    }

    private void SetEndNumberTx() => ShowAbove(m_arriveText, m_fightList.Count, m_maxRow);

    /// <summary>The number of a crowd, which is higher above one with many rows.</summary>
    internal static void ShowAbove(TextMesh text, int number, int inRow)
    {
        Show(text, number);
        var rows = (number + inRow - 1) / inRow;
        var pill = text.Object.Parent!.Transform;
        pill.LocalPosition = pill.LocalPosition with { Y = UsualHeight + (MathF.Max(rows - UsualRows, 0) * HigherByRow) };
    }

    /// <summary>Nobody needs to be told of a 0.</summary>
    internal static void Show(TextMesh text, int number)
    {
        text.Content = number.ToString(CultureInfo.InvariantCulture);
        text.Object.Parent!.Active = number > 0;
    }
}
