using System.Globalization;
using Vesk.MiniGameBase;

namespace BlobArena;

// The columns of the tables fill the fields of the same names.

public abstract class StaticItem : IStaticItem
{
    public int m_id;

    public int Id => m_id;
    public int SelfIndex { get; set; }

    /// <summary>The numbers of a cell, with "#" between.</summary>
    internal static int[] Split(string text) => Array.ConvertAll(text.Split('#'), static part => int.Parse(part, CultureInfo.InvariantCulture));
}

public sealed class LevelStaticItem : StaticItem
{
    public int m_initPoint;
    public int m_simpleCounts;
    public int m_normalCounts;
    public int m_hardCounts;
    public int m_colourlessCounts;
    public string m_map = "";
    public int m_time;

    /// <summary>How large the player begins.</summary>
    public int InitPoint => m_initPoint;

    public int SimpleCounts => m_simpleCounts;
    public int NormalCounts => m_normalCounts;
    public int HardCounts => m_hardCounts;

    /// <summary>Groups of sprinkles.</summary>
    public int ColourlessCounts => m_colourlessCounts;

    public string Map => m_map;
    public int Time => m_time;
}

public sealed class GlobalConfigStaticItem : StaticItem
{
    public int m_param1;
    public string m_param2 = "";
    public string m_desc = "";

    public int Param1 => m_param1;
    public string Param2 => m_param2;
    public int[] Numbers => Split(m_param2);
}

/// <summary>Up to a certain total, size or speed go towards a percentage.</summary>
public sealed class RateStaticItem : StaticItem
{
    public int m_type;
    public int m_pointRankMin;
    public int m_pointRankMax;
    public int m_rate;

    public int Type => m_type;
    public int PointrankMin => m_pointRankMin;
    public int PointrankMax => m_pointRankMax;
    public int Rate => m_rate;
}

/// <summary>What a kind of rival is like.</summary>
public sealed class RobotStaticItem : StaticItem
{
    public string m_type = "";
    public string m_param1 = "";
    public string m_param2 = "";
    public string m_param3 = "";
    public int m_param4;
    public string m_param5 = "";
    public int m_param6;

    public string Type => m_type;

    /// <summary>Percentages: how often it wanders, feeds, closes in.</summary>
    public string Param1 => m_param1;

    /// <summary>How long it wanders: least and most seconds.</summary>
    public string Param2 => m_param2;

    /// <summary>How long it closes in.</summary>
    public string Param3 => m_param3;

    /// <summary>It hunts who is nearer than this.</summary>
    public int Param4 => m_param4;

    /// <summary>How long it hunts.</summary>
    public string Param5 => m_param5;

    /// <summary>Seconds of peace after it has hunted the player.</summary>
    public int Param6 => m_param6;
}

public sealed class LevelStatic(List<LevelStaticItem> rows) : StaticTable<LevelStaticItem>(rows);

public sealed class GlobalConfigStatic(List<GlobalConfigStaticItem> rows) : StaticTable<GlobalConfigStaticItem>(rows);

public sealed class RateStatic(List<RateStaticItem> rows) : StaticTable<RateStaticItem>(rows);

public sealed class RobotStatic(List<RobotStaticItem> rows) : StaticTable<RobotStaticItem>(rows);
