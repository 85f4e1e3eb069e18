using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

public sealed class LevelStaticItem : IStaticItem
{
    public int SelfIndex { get; set; }
    public int Id { get; set; }
    public int Gold { get; set; }
    public int Gem { get; set; }
    public int MonsterCount { get; set; }
    public float MoveSpeed { get; set; }

    /// <summary>The names of templates, with commas between.</summary>
    public string MonsterList { get; set; } = "";

    public string Boss { get; set; } = "";
    public int Skill1usecount { get; set; }
    public int Skill2usecount { get; set; }
}

public sealed class LevelStatic(List<LevelStaticItem> rows) : StaticTable<LevelStaticItem>(rows)
{
    /// <summary>The names of the columns, in the first line, are for people: their order counts.</summary>
    public static LevelStatic Read(string text)
    {
        var rows = new List<LevelStaticItem>();
        foreach (var line in text.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries).Skip(1))
        {
            var cells = CsvUtil.Split(line);
            if (cells.Count > 0 && cells[0].Length > 0)
                rows.Add(new LevelStaticItem
                {
                    Id = Whole(cells[0]),
                    Gold = Whole(cells[1]),
                    Gem = Whole(cells[2]),
                    MonsterCount = Whole(cells[3]),
                    MoveSpeed = float.Parse(cells[4], CultureInfo.InvariantCulture),
                    MonsterList = cells[5],
                    Boss = cells[6],
                    Skill1usecount = Whole(cells[7]),
                    Skill2usecount = Whole(cells[8]),
                });
        }

        return new LevelStatic(rows);
    }

    private static int Whole(string cell) => int.Parse(cell, CultureInfo.InvariantCulture);
}

/// <summary>The game's tables.</summary>
public static class StaticPool
{
    public static StaticTables GetInstance() => Statics<StaticTables>.Now;

    public static void destory() => GetInstance().Clear();
}
