namespace War.Battle;

/// <summary>What an actor's bar shows. Of actors with <see cref="isLargeHp"/>, health is in thousands.</summary>
public sealed class BattleHudData
{
    public uint id;
    public double hp;
    public double hp_max;
    public float mp;
    public float mp_max;

    /// <summary>The shield.</summary>
    public float sp;
    public float sp_max;

    /// <summary>How many bars of health lie one upon another.</summary>
    public int layerCount;
    public int level;
    public string? faction;
    public bool isLargeHp;
    public BattleHudBossHpData bossHpData = new();
}

/// <summary>The steps in which a boss loses its health.</summary>
public sealed class BattleHudBossHpData
{
    public bool isBoss;
    public List<BossHpData> data = [];

    public void AddData(BossHpData step) => data.Add(step);

    public bool IsBoss() => isBoss && data.Count > 0;
}

/// <summary>A range of damage.</summary>
public sealed class BossHpData(double hpStart, double hpEnd)
{
    public double hpStart = hpStart;
    public double hpEnd = hpEnd;
}
