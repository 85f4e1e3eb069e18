namespace BattleInterface;

/// <summary>True leaves an entity out of a search.</summary>
public delegate bool EntityFilterDelegate(IEntity oEntity);

/// <summary>A battle field that goes on frame by frame. Whoever has one implements this and all that it leads to.</summary>
public interface IBattleField
{
    uint GetFieldID();
    IEntityManager? GetEntityManager();
    ISkillManager? GetSkillManager();
    void FireReport(ReportContext oContext);
    IAIService? GetAIService();
    IBattleScheme? GetGameScheme();
    IFileManager? GetFileManager();
    IBattleMap? GetBattleMap();
    IEventDispatcher? GetEventDispatcher();

    /// <param name="iLevel">0 for what goes on, 2 for failures.</param>
    void Log(int iLevel, string strContent, int iSourceType);
    IRandom? GetRandom();
    uint GetCurFrameNo();

    /// <summary>In the unit of <see cref="ENTITYPROP.prop_born"/> and <see cref="SkillResult.StiffTime"/>.</summary>
    uint GetTimePerFrame();
    ITimerManager_? GetTimerManager();
    IReportContextManager? GetReportContextManager();
    IDamageHandler? GetDamageHandler();
}

public interface IEntityManager
{
    IEntity? CreateEntity(CreateEntityContext oContext);
    IEntity? GetEntity(uint uiSid);

    /// <param name="nEntityClass">Any of these classes.</param>
    IReadOnlyList<uint> GetEntityListByClass(EntityClass nEntityClass);
}

public interface IBattleMap
{
    void GetUnitsByCircle(Vector2 ptCenter, int nRadius, ref List<IMapUnit> listResult, EntityFilterDelegate filter);

    /// <summary>Finds a free place between two distances.</summary>
    bool GetNearestSuitablePos(Vector2 ptCenter, int nMaxDist, int nMinDist, int nFlag, ref Vector2 ptPos);
    IMapUnit? GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate filter);

    /// <summary>Finds several, the nearest first.</summary>
    bool GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate filter, List<IMapUnit> listResult, int nFindNum);

    /// <summary>Entities have moved.</summary>
    void InvalidateKdTree();
}

public interface IMapUnit
{
    Vector2 GetPosition();
    IBattleMap GetBattleMap();
    IEntity GetEntity();
}

public interface IBattleScheme
{
    cfg_Monster? Monster_0(int id);
    cfg_Monster? Monster_1(int groupId, int groupLevel);
}

public interface IFileManager
{
    Stream? FileOpen(string strPath);
    void FileClose(Stream oFile);
    bool FileExist(string strPath);
    IReadOnlyList<string> DirOpen(string strPath);
}

public interface IRandom
{
    int GetRandNum(int nMin, int nMax);
}

public interface IReportContextManager
{
    /// <summary>A report to be filled.</summary>
    T Pop<T>() where T : ReportContext, new();
}

public interface IDamageHandler
{
    void AddSkillInstance(object oInstance, uint uiMasterSid, uint uiSkillID);
}

public interface IEventDispatcher
{
    void Subscribe(IEventSink oSink, BattleEventType nEventID, EnEventSourceType enSrcType, uint uiSrcSid);
    void UnSubscribe(IEventSink oSink, BattleEventType nEventID, EnEventSourceType enSrcType, uint uiSrcSid);
}

public interface IEventSink
{
    void OnExecute(EnEventSourceType enSrcType, uint uiSrcSid, IBattleField oBattleField, IEventContext oEventContext);
}

public interface IEventContext
{
    BattleEventType GetEventType();
}

public interface ITimerManager_
{
    void AddTimer(ITimerHandler handler, int timerId, int interval, int callCount, string desc);
    void RemoveTimer(ITimerHandler handler);
}

public interface ITimerHandler
{
    void OnTimer(int ti);
}
