using Engine;

namespace CrowdRope;

/// <summary>One who started from the stack, and those who join behind in the gates.</summary>
public sealed class NPCOwnMoveQueue(float createDelayTime)
{
    private const float BetweenReveals = 0.05f;

    private readonly List<NPCOwn> m_npcShowList = []; // the first one leads
    private int m_needMulAddNumber;
    private int places; // behind the leader that are taken
    private float start;
    private float m_updateAddTimeCount;

    /// <summary>Whether nobody will join any more.</summary>
    public bool IsDone => m_needMulAddNumber < 1 || m_npcShowList.Count == 0;

    public void Start(NPCOwn leader)
    {
        start = Time.Now;
        leader.Queue = this;
        m_npcShowList.Add(leader);
        leader.Move();
    }

    /// <summary>Makes the queue so many times as long.</summary>
    public void AddMul(NPCOwn npc, int mulNumber) => Add(npc, (mulNumber - 1) * (m_npcShowList.Count + m_needMulAddNumber));

    /// <summary>Only the leader brings others.</summary>
    public void Add(NPCOwn npc, int num)
    {
        if (m_npcShowList.Count > 0 && m_npcShowList[0] == npc)
            m_needMulAddNumber += num;
    }

    public void RemoveShowNPC(NPCOwn npc) => m_npcShowList.Remove(npc);

    /// <summary>Shows the next one who joins, in its place behind the others, as soon as that is on the rope.</summary>
    public void OnUpdate(float moveTime)
    {
        m_updateAddTimeCount += Time.Step;
        var part = (Time.Now - start - ((places + 1) * createDelayTime)) / moveTime;
        if (IsDone || m_updateAddTimeCount < BetweenReveals || part < 0)
            return;

        m_updateAddTimeCount = 0;
        m_needMulAddNumber--;
        places++;
        var npc = NPCMgr.Own.GetNPC();
        npc.Queue = this;
        m_npcShowList.Add(npc);
        npc.SetPathActive(part);
        AudioMgr.Instance.PlayAudioClip(AudioClipType.NumChange);
    }
}
