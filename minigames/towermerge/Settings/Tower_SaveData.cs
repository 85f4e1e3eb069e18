namespace TowerMerge;

/// <summary>What the host keeps of a player, as JSON.</summary>
public sealed class Tower_SaveData
{
    public int Gold;
    public int Gem;
    public List<TowerSaveData> TowerData = [];
    public int BuyCount = 1;
    public int AutoSkillID;
    public List<int> HasAutoSkillList = [];
    public List<OutSkillData> OutSkillList = [];
}

public sealed class TowerSaveData
{
    public int PosIndex;
    public int Lv;
}

/// <summary>How far an upgrade has come.</summary>
public sealed class OutSkillData
{
    public int SkillID;
    public int Lv;
}
