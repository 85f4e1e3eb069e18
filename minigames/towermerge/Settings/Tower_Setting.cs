using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

public sealed class Tower_LevelConfig
{
    public int ID;

    /// <summary>That of its monsters.</summary>
    public int Lv = 1;

    /// <summary>For each monster.</summary>
    public int Gold = 10;

    /// <summary>For the win.</summary>
    public int Gem = 100;

    public int MonsterCount = 250;
    public float MoveSpeed = 0.5f;
    public List<string> MonsterList = [];

    /// <summary>Who comes last; "" for nobody.</summary>
    public string Boss = "";

    public int Skill1ID = 1;
    public int Skill2ID = 2;
    public int Skill1IDUseCount = 1;
    public int Skill2IDUseCount = 1;
}

/// <summary>The numbers of the game, the levels, and what the player owns.</summary>
public sealed class Tower_Setting : OneInLevel<Tower_Setting>
{
    public bool OpenBoosters = true;
    public bool OpenUpgrades = true;

    /// <summary>From and to, in seconds: how long each monster of a wave lets wait for it.</summary>
    public Vector2 CreateMonsterSpaceTime = new(3, 4);

    /// <summary>How many come in a wave: at least, and one more than at most.</summary>
    public Vector2 CreateMonsterCount = new(3, 9);

    public int Gold = 100;
    public int Gem = 1000;

    /// <summary>The level of a bought tower.</summary>
    public int TowerLv = 1;

    /// <summary>The highest that a merge can make.</summary>
    public int TowerMaxLv = 4;

    public int BuyTowerGoldCost = 1;
    public int BuyCount = 1;

    /// <summary>The booster that works by itself, or 0.</summary>
    public int AutoSkillID;

    public List<int> HasAutoSkillList = [];
    public List<OutSkillData> OutSkillList = [];
    public int BuySkillGem = 200;
    public int BuySkillAddGem = 300;
    public int LevelIndex;

    /// <summary>Whether the levels are those below, not those of the table.</summary>
    public bool UseCustomLevel;

    public List<Tower_LevelConfig> LevelList = [];

    /// <summary>Begins anew, whatever the host has kept.</summary>
    public bool ClearData;

    [NotStored] public Tower_SaveData? SaveData;
    [NotStored] public Action? Close;
    [NotStored] public Action? Reset;

    public void LoadData(Tower_SaveData? data)
    {
        if (ClearData || data == null)
        {
            SaveData = new Tower_SaveData();
            return;
        }

        SaveData = data;
        (Gold, Gem, BuyCount, AutoSkillID) = (data.Gold, data.Gem, data.BuyCount, data.AutoSkillID);
        HasAutoSkillList = [.. data.HasAutoSkillList];
        OutSkillList = [.. data.OutSkillList];
    }

    public void Save()
    {
        if (SaveData == null)
            return;

        (SaveData.Gold, SaveData.Gem, SaveData.BuyCount, SaveData.AutoSkillID) = (Gold, Gem, BuyCount, AutoSkillID);
        SaveData.HasAutoSkillList = [.. HasAutoSkillList];
        SaveData.OutSkillList = [.. OutSkillList];
        SaveData.TowerData = [.. Tower_BattleManager.Instance.TowerList.Select(tower => new TowerSaveData { PosIndex = tower.PosIndex, Lv = tower.Data.Level })];
        TowerMergeEnter.Instance.Save(SaveData);
    }

    public Tower_LevelConfig? GetLevelData(int index) => index >= 0 && index < LevelList.Count ? LevelList[index] : null;

    public int GetOutSkillLv(int id)
    {
        foreach (var upgrade in OutSkillList)
            if (upgrade.SkillID == id)
                return upgrade.Lv;
        return 0;
    }
}
