using BattleInterface;

namespace EntityAI;

/// <summary>
/// What makes one monster act: a step of its tree in each frame of its life, from its birth on. What happens to it becomes
/// events of the tree.
/// </summary>
public sealed class CAIPart(CEntityController? oEntityController) : IAIPart
{
    private const string DieParam = "SubscribeEvent_Die";
    private const string MasterDieParam = "SubscribeEvent_MasterDie";
    private const string HurtParam = "SubscribeEvent_Hurt";
    private const string CounterParam = "GlobalCounter";

    private readonly Dictionary<uint, int> m_dictTargetPriority = [];
    private CEntityController? m_oEntityController = oEntityController;
    private IEntity? m_oMaster;
    private bool m_bRunAIFlag;
    private int m_nWaitUpdateFrameNo = 1;
    private uint m_u32CreateFrameNo;
    private CCallMonsterLimit? m_oCallMonsterLimit;

    public int GetID() => 1;

    public bool Create(IEntity pMaster)
    {
        m_oMaster = pMaster;
        var field = pMaster.GetBattleField();
        var names = $"sid={pMaster.GetSID()}  id={pMaster.GetPropValue(ENTITYPROP.prop_id)}";
        if (m_oEntityController == null)
        {
            field.Log(2, "CAIPart.Create: m_oEntityController == null  " + names, 0);
            return false;
        }

        m_oCallMonsterLimit = new CCallMonsterLimit(field);
        if (pMaster.GetMonsterScheme() is not { } monster)
        {
            field.Log(2, "CAIPart.Create: oMonsterCfg == null  " + names, 0);
            return false;
        }

        m_u32CreateFrameNo = field.GetCurFrameNo();
        var frame = field.GetTimePerFrame();
        m_nWaitUpdateFrameNo = frame == 0 ? 1 : (int)Math.Max(pMaster.GetPropValue(ENTITYPROP.prop_born) / (long)frame, 1);
        if (monster.btreeName == "")
            return true;

        if (!m_oEntityController.Create(pMaster, monster.skill ?? [], monster.btreeName))
        {
            field.Log(2, $"CAIPart.Create: Load tree '{monster.btreeName}' FAIL!  {names}", 0);
            return false;
        }

        m_bRunAIFlag = true;
        m_oEntityController.SetHandler(DieParam, SubscribeDie);
        m_oEntityController.SetHandler(MasterDieParam, SubscribeMasterDie);
        m_oEntityController.SetHandler(HurtParam, SubscribeHurt);
        m_oEntityController.SetHandler(CounterParam, Count);
        return true;
    }

    public void OnUpdate()
    {
        if (m_bRunAIFlag && m_oEntityController != null && m_oMaster!.GetEntityState() == EnEntityState.ALIVE
            && m_oMaster.GetBattleField().GetCurFrameNo() - m_u32CreateFrameNo >= m_nWaitUpdateFrameNo)
        {
            m_oEntityController.Step();
        }
    }

    public void Destroy()
    {
        End();
        m_oEntityController = null;
    }

    public void Restore() => End();

    public void FireAIEvent(string strEventName, long nParam1)
    {
        if (m_bRunAIFlag)
            m_oEntityController?.Fire(strEventName, nParam1);
    }

    public void SetTargetPriority(uint sid, int nValue) => m_dictTargetPriority[sid] = nValue;

    public int GetTargetPriority(uint sid) => m_dictTargetPriority.GetValueOrDefault(sid, DGlobalGame.invalid_int_value);

    public void RemoveTargetPriority(uint sid) => m_dictTargetPriority.Remove(sid);

    public int GetPriorityDictCount() => m_dictTargetPriority.Count;

    public bool IsPriorityRecordExist(uint sid) => m_dictTargetPriority.ContainsKey(sid);

    public void ForceSwitchTarget(IEntity oTarget) => m_oEntityController?.Skills.ForceSwitchTarget(oTarget);

    public void AddCallMonster(uint uiCallOwnerSid, uint uiMonsterSid, int nNum) => m_oCallMonsterLimit?.Add(uiCallOwnerSid, uiMonsterSid, nNum);

    public int GetCallMonsterNum(uint uiCallOwnerSid) => m_oCallMonsterLimit?.CountOf(uiCallOwnerSid) ?? 0;

    public void OnExecute(EnEventSourceType enSrcType, uint uiSrcSid, IBattleField oBattleField, IEventContext oEventContext)
    {
        switch (oEventContext.GetEventType())
        {
            case BattleEventType.Damage:
                FireAIEvent("Event_Hurt", 0);
                break;
            case BattleEventType.EntityDie when uiSrcSid == Caller:
                FireAIEvent("Event_MasterDie", uiSrcSid);
                break;
            case BattleEventType.EntityDie:
                FireAIEvent("Event_Die", (oEventContext as EntityDieEventContext)?.MurdererSid ?? 0);
                break;
        }
    }

    /// <summary>Who has called this monster, or 0.</summary>
    private uint Caller => (uint)(m_oMaster?.GetPropValue(ENTITYPROP.prop_callsid) ?? 0);

    private void End()
    {
        m_oEntityController?.Clear();
        (m_bRunAIFlag, m_nWaitUpdateFrameNo, m_u32CreateFrameNo) = (false, 0, 0);
        m_dictTargetPriority.Clear();
        m_oCallMonsterLimit?.Clear();
        if (m_oMaster == null)
            return;

        SubscribeDie(DieParam, 0);
        SubscribeMasterDie(MasterDieParam, 0);
        SubscribeHurt(HurtParam, 0);
        Count(CounterParam, 2);
    }

    private void SubscribeDie(string name, int value) => Subscribe(BattleEventType.EntityDie, m_oMaster!.GetSID(), value == 1);

    private void SubscribeMasterDie(string name, int value)
    {
        if (Caller != 0)
            Subscribe(BattleEventType.EntityDie, Caller, value == 1);
    }

    private void SubscribeHurt(string name, int value) => Subscribe(BattleEventType.Damage, m_oMaster!.GetSID(), value == 1);

    private void Subscribe(BattleEventType type, uint source, bool on)
    {
        var events = m_oMaster!.GetBattleField().GetEventDispatcher();
        if (on)
            events?.Subscribe(this, type, EnEventSourceType.ENTITY, source);
        else
            events?.UnSubscribe(this, type, EnEventSourceType.ENTITY, source);
    }

    private void Count(string name, int value)
    {
        var service = m_oMaster!.GetBattleField().GetAIService();
        if (value == 1)
            service?.AddCounterObserver(EnCounterType.MonsterID4, m_oMaster);
        else
            service?.RemoveCounterObserver(m_oMaster);
    }
}

/// <summary>How many living monsters each summoner has called.</summary>
public sealed class CCallMonsterLimit(IBattleField field) : IEventSink
{
    private readonly Dictionary<uint, uint> m_dictCallOwner = [];
    private readonly Dictionary<uint, int> m_dictCallNum = [];

    public void Add(uint owner, uint monster, int count)
    {
        if (!m_dictCallOwner.TryAdd(monster, owner))
            return;

        field.GetEventDispatcher()?.Subscribe(this, BattleEventType.EntityDie, EnEventSourceType.ENTITY, monster);
        m_dictCallNum[owner] = CountOf(owner) + count;
    }

    public int CountOf(uint owner) => m_dictCallNum.GetValueOrDefault(owner);

    public void OnExecute(EnEventSourceType enSrcType, uint uiSrcSid, IBattleField oBattleField, IEventContext oEventContext)
    {
        if (oEventContext.GetEventType() != BattleEventType.EntityDie || !m_dictCallOwner.Remove(uiSrcSid, out var owner))
            return;

        Forget(uiSrcSid);
        if (--m_dictCallNum[owner] <= 0)
            m_dictCallNum.Remove(owner);
    }

    public void Clear()
    {
        foreach (var monster in m_dictCallOwner.Keys)
            Forget(monster);
        m_dictCallOwner.Clear();
        m_dictCallNum.Clear();
    }

    private void Forget(uint monster) => field.GetEventDispatcher()?.UnSubscribe(this, BattleEventType.EntityDie, EnEventSourceType.ENTITY, monster);
}
