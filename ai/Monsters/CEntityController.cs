using BattleInterface;
using Engine;

namespace EntityAI;

/// <summary>One monster as its tree sees it: each public method here is a task or a question for trees.</summary>
public sealed class CEntityController
{
    private readonly BehaviorWorkspace workspace;
    private readonly Dictionary<string, int> m_dictParam = [];
    private readonly Dictionary<string, Action<string, int>> m_dictParamHandler = [];
    private readonly CAIActionSkill m_oSkillAction = new();
    private readonly CAIActionMisc misc = new();
    private IEntity? m_oMaster;
    private Behavior? behavior;

    internal CEntityController(BehaviorWorkspace workspace) => this.workspace = workspace;

    internal CAIActionSkill Skills => m_oSkillAction;

    private IEntity? Target => m_oSkillAction.Target;

    public bool AddBuff(bool bTargetFlag, uint uiBuffID, uint uiBuffLv) =>
        BuffsOf(bTargetFlag) is { } buffs && buffs.CanAdd(uiBuffID, uiBuffLv, m_oMaster!.GetSID())
        && buffs.Add(uiBuffID, uiBuffLv, m_oMaster.GetSID(), EnBuffAddType.EntitySkill, 0, 1);

    public void CallMonster(uint uiMonsterID, int nNum, uint uiMurderSid, int nMaxDist, int nMinDist, bool bDynamicMonster, int nLevel) =>
        misc.CallMonster(uiMonsterID, nNum, uiMurderSid, nMaxDist, nMinDist, bDynamicMonster, nLevel);

    public bool CanUseSkill(int nSkillIdx) => m_oSkillAction.CanUse(nSkillIdx);

    public bool CheckTargetClass(EntityClass enEntityClass) =>
        Target is { } target && ((EntityClass)target.GetPropValue(ENTITYPROP.prop_class) & enEntityClass) == enEntityClass;

    public int GetAroundEntityCount(int nRadius, bool bFriendFlag) => misc.CountAround(nRadius, bFriendFlag);

    public uint GetCurFrameNo() => m_oMaster?.GetBattleField().GetCurFrameNo() ?? 0;

    public int GetCustomParam(string szParam) => m_dictParam.GetValueOrDefault(szParam);

    public int GetNumProp(ENTITYPROP enPropID) => m_oMaster?.GetPropValue(enPropID) ?? 0;

    public int GetPercentHP(bool bType)
    {
        if ((bType ? Target : m_oMaster) is not { } entity)
            return -1;

        var most = entity.GetPropValue(ENTITYPROP.prop_max_hp);
        return most == 0 ? 0 : (int)(100L * entity.GetPropValue(ENTITYPROP.prop_hp) / most);
    }

    public float GetRandom() => m_oMaster?.GetBattleField().GetRandom()?.GetRandNum(0, 10000) / 10000f ?? 0;

    public EnSkillResult GetSkillResult() => m_oSkillAction.Result;

    public int GetTargetDistance() => Target?.GetMapUnit() is { } target && m_oMaster!.GetMapUnit() is { } own
        ? own.GetPosition().DistanceTo(target.GetPosition())
        : DGlobalGame.invalid_int_value;

    public bool IsBuffExist(uint uiBuffID, uint uiBuffLv, bool bTargetFlag, EnBuffParamFlag enParamFlag) =>
        BuffsOf(bTargetFlag)?.IsExist(uiBuffID, uiBuffLv, 0) == true;

    public bool IsReachCallMonsterLimit(int nSkillIdx, bool bOpen, int nLimitNum) => m_oSkillAction.IsLimitReached(nSkillIdx, bOpen, nLimitNum);

    public void MoveToEnemyBase(int nEntityType) => misc.MoveToEnemyBase(nEntityType);

    public void PopoTalk(uint uiPopoID) => misc.Talk(uiPopoID);

    public bool RemoveBuff(bool bTargetFlag, uint uiBuffID, uint uiBuffLv, EnBuffParamFlag enParamFlag) =>
        BuffsOf(bTargetFlag)?.Remove(uiBuffID, uiBuffLv, 0, enParamFlag) == true;

    public bool SearchTarget(int nSkillIdx, EnAttackPriority enPriority) => m_oSkillAction.Search(nSkillIdx, enPriority);

    /// <param name="bAddFlag">Whether the value is added to what is there.</param>
    public void SetCustomParam(string szParam, int nValue, bool bAddFlag)
    {
        m_dictParam[szParam] = bAddFlag ? GetCustomParam(szParam) + nValue : nValue;
        m_dictParamHandler.GetValueOrDefault(szParam)?.Invoke(szParam, nValue);
    }

    public bool SetNumProp(ENTITYPROP enPropID, int nValue)
    {
        m_oMaster?.SetPropValue(enPropID, nValue);
        return m_oMaster != null;
    }

    public void UpdateCounter(EnCounterType enCounterType, int nAddValue) => m_oMaster?.GetBattleField().GetAIService()?.UpdateCounter(enCounterType, nAddValue);

    public BehaviorStatus UseSkill(int nSkillIdx) => m_oSkillAction.Use(nSkillIdx);

    internal bool Create(IEntity master, uint[] skills, string tree)
    {
        m_oMaster = misc.Master = master;
        m_oSkillAction.Create(master, skills);
        if (workspace.Load(tree) is not { } found)
            return false;

        behavior = new Behavior(found, workspace, this);
        return true;
    }

    internal void SetHandler(string parameter, Action<string, int> handler) => m_dictParamHandler[parameter] = handler;

    internal void Step() => behavior?.Step();

    internal void Fire(string name, long value) => behavior?.Fire(name, value);

    internal void Clear()
    {
        behavior = null;
        m_dictParam.Clear();
        m_dictParamHandler.Clear();
        m_oSkillAction.Clear();
    }

    private IBuffPart? BuffsOf(bool target) => (target ? Target : m_oMaster)?.GetPart(2) as IBuffPart;
}

/// <summary>How the last use of a skill ended.</summary>
public enum EnSkillResult
{
    OK = 0,
    TooFar = 1,
    TargetInvalid = 2,
    Fail = 3,
}

/// <summary>Whom a monster would rather attack. All that are named must be true of him.</summary>
[Flags]
public enum EnAttackPriority
{
    NONE = 0,
    ENTITY = 1,
    BUILDING = 2,
    FLY = 4,
    FLOOR = 8,
    NEAREST = 16,
    FAREST = 32,
}
