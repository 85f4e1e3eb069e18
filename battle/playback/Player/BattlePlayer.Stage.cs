namespace War.Battle;

// Scripts describe the stage and the actors.
public sealed partial class BattlePlayer
{
    public void BattleBegin(string mapres) => SetStage(mapres, -1);

    public void BattleBegin(int stageType)
    {
        SetStage(BattleLayoutLoader.Auto, -1);
        battleStageType = stageType;
    }

    /// <param name="id">A boss's layout, from 1.</param>
    public void BattleBegin(int id, int stageType)
    {
        SetStage(BattleLayoutLoader.Auto, id);
        battleStageType = stageType;
    }

    public void SetLayout(string? path, int id) => (layoutLoader.path, layoutLoader.layoutID) = (path, id);

    public void SetBackground(string? path) => backgroundLoader.path = path;

    public void SetLayoutOccupiedPosition(int pos) => layoutLoader.OccupiedPosition(pos);

    public void InitializeRandom(int seed) => random = new BattleRandom(seed);

    /// <param name="id">Below 13.</param>
    /// <param name="pos">0 to 5 below, 6 to 11 above.</param>
    public void RegisterActor(uint id, int pos, string res)
    {
        if (roles.ContainsKey(id))
            throw new ArgumentException($"There is an actor {id} already.");

        var role = factory.CreateRole(this);
        role.Init(id, res, pos);
        roles.Add(id, role);
        layoutLoader.OccupiedPosition(pos);
    }

    public void RegisterWeapon(uint id) => Register(id, weapons);

    /// <summary>For somebody who has no model of his own.</summary>
    public void RegisterSummoned(uint id, bool isRole, bool isWeapon)
    {
        if (isRole)
            Register(id, roles);
        if (isWeapon)
            Register(id, weapons);
    }

    public void SetActorHudData(uint id, double hp, int mp, double maxhp, int maxmp, int level, string? faction, bool isLargeHp, int hpLayer, bool isBoss) =>
        GetRole(id, true)?.SetHud(id, mp, maxmp, level, faction, isLargeHp, hpLayer, hp, maxhp, isBoss);

    public void SetActorBossHpData(uint id, double hpStart, double hpEnd) => GetRole(id, true)?.SetBossData(hpStart, hpEnd);

    public void SetActorBubbleData(uint id, string? heroName, int starLv, string? info1, string? info2, int campID, string? words) =>
        GetRole(id, true)?.SetBubbleData(heroName, starLv, info1, info2, campID, words);

    public void SetBubbleFontSize(int size) => fontSize = size;

    public void BattleEnd()
    {
        // Older scripts call it when all is told.
    }

    public void Reset(uint casterID, string? resrouce)
    {
        // As above.
    }

    private void SetStage(string? path, int id)
    {
        SetLayout(path, id);
        SetBackground(null);
    }

    private void Register(uint id, Dictionary<uint, Role> actors)
    {
        if (actors.ContainsKey(id))
            throw new ArgumentException($"There is an actor {id} already.");

        var role = factory.CreateRole(this);
        role.Init(id, null, 0);
        actors.Add(id, role);
    }
}
