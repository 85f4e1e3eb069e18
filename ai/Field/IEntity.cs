namespace BattleInterface;

/// <summary>Somebody or something on the field. Its serial number is never 0.</summary>
public interface IEntity
{
    uint GetSID();

    /// <param name="nID">1 behaviour, 2 buffs, 3 skills, 4 movement.</param>
    IEntityPart? GetPart(int nID);
    void SetPropValue(ENTITYPROP nType, int nValue);
    int GetPropValue(ENTITYPROP nType);
    IMapUnit? GetMapUnit();
    IBattleField GetBattleField();
    cfg_Monster? GetMonsterScheme();
    uint GetMasterID();
    CreateEntityContext? GetCreateEntityContext();
    EnEntityState GetEntityState();
    bool IsCreature();
    bool IsBuilding();
    bool IsBase();
    int GetCollisionRadius();
    uint GetCampID();
    bool IsDecorate();

    /// <summary>Nobody may choose it as a target.</summary>
    bool IsFilter();
}

/// <summary>One of the things that an entity can do.</summary>
public interface IEntityPart
{
    int GetID();
    bool Create(IEntity pMaster);
    void OnUpdate();
    void Destroy();
    void Restore();
}

public interface IMovePart : IEntityPart
{
    void MoveToPos(Vector2 ptDestPos, ref FindPathResult enResult);

    /// <summary>A point of the current path, whose last one is where it leads.</summary>
    Vector2 GetPoint(int nPointIdx);
    int GetPointCount();
    void StopMove();
}

public interface IBuffPart : IEntityPart
{
    bool CanAdd(uint unBuffID, uint unBuffLevel, uint unUidAdd);

    /// <param name="unTime">0 for the buff's own.</param>
    bool Add(uint unBuffID, uint unBuffLevel, uint unUidAdd, EnBuffAddType addType, uint unTime, float fAttenuator);
    bool Remove(uint unBuffID, uint unBuffLevel, uint unUidRemove, EnBuffParamFlag enParamFlag);
    bool IsExist(uint unBuffID, uint unBuffLevel, uint unUidAdd);
}

public interface ISkillManager
{
    ISkill? getSkill(uint skillID);
}

public interface ISkill
{
    SkillProp? getSkillProp();
}

public interface ISkillPart : IEntityPart
{
    bool CanUseSkill(uint uiSkillID);

    /// <returns>What goes on after it, or null.</returns>
    object? UseSkill(uint uiSkillID, ref SkillParameters inParam, ref SkillResult outResult);
}

/// <summary>What counts entities, for all that want to know.</summary>
public interface IAIService
{
    bool AddCounterObserver(EnCounterType enCounterType, IEntity oEntity);
    void RemoveCounterObserver(IEntity oEntity);
    void UpdateCounter(EnCounterType enCounterType, int nValue);
}

/// <summary>How an entity behaves by itself.</summary>
public interface IAIPart : IEntityPart, IEventSink
{
    void FireAIEvent(string strEventName, long nParam1);
    void SetTargetPriority(uint sid, int nValue);

    /// <summary><see cref="DGlobalGame.invalid_int_value"/> if none was set.</summary>
    int GetTargetPriority(uint sid);
    void RemoveTargetPriority(uint sid);
    int GetPriorityDictCount();
    bool IsPriorityRecordExist(uint sid);
    void ForceSwitchTarget(IEntity oTarget);
    void AddCallMonster(uint uiCallOwnerSid, uint uiMonsterSid, int nNum);
    int GetCallMonsterNum(uint uiCallOwnerSid);
}

public static class ExternalHelper
{
    public static IEntity? GetEntity(IBattleField? oBattleField, uint sid) => oBattleField?.GetEntityManager()?.GetEntity(sid);

    /// <summary>
    /// What one is for another: 0x1000 himself, 0x2000 a friend, 0x4000 a foe; 1 a creature, 2 a building, 4 a decoration;
    /// 0x100 on the ground, 0x200 in the air.
    /// </summary>
    public static int GetSkillTargetType(IEntity oMaster, IEntity oTarget)
    {
        var type = 0;
        if (oMaster.GetCreateEntityContext() is { } own && oTarget.GetCreateEntityContext() is { } other)
            type = oMaster.GetSID() == oTarget.GetSID() ? 0x1000 : own.CampID == other.CampID ? 0x2000 : 0x4000;
        type |= oTarget.IsCreature() ? 1 : oTarget.IsBuilding() ? 2 : oTarget.IsDecorate() ? 4 : 0;
        return type | oTarget.GetPropValue(ENTITYPROP.prop_move) switch { 2 => 0x200, 1 => 0x100, _ => 0 };
    }
}
