namespace BoxRunner;

public enum MapCellType
{
    Pattern_Tuto,
    Bridge,
    _Pattern_Start,
    Pattern_Easy,
    Pattern_Medium,
    Pattern_Hard,
    Pattern_LONG,
    Pat_CORNER,
    Pat_DANGER,
    Pat_STOP,
    Pat_TELE,
    Pattern_BOSS,
    Pat_ARROW_Easy,
    Pat_ARROW_LONG,
    Pat_APPEAR,
}

/// <summary>A section of a level's course: its kind and its name, as in Pattern_Easy_3.</summary>
/// <param name="isRot">Whether it is laid as in a mirror.</param>
public sealed record MapCell(MapCellType type, string str, bool isRot)
{
    public string Name => $"{type}_{str}";
}

/// <param name="multiCount">How many strips there are at the end of the course.</param>
/// <param name="stageHeight">How many bricks high the last step is.</param>
/// <param name="groundColor">The colour of the walls.</param>
/// <param name="avatorColor">The colour of the runner.</param>
public sealed record LevelInfo(int id, List<MapCell> mapStrs, int multiCount, int stageHeight, int groundColor, int avatorColor);

/// <summary>The levels. After the last one, they begin again.</summary>
public sealed class LevelInfoConfig : BaseConfig<LevelInfo>
{
    public override LevelInfo? GetInfo(int id)
    {
        var count = infos.Count;
        return base.GetInfo(count > 0 && count < id ? ((id - 1) % count) + 1 : id);
    }

    protected override LevelInfo MakeInfo(List<string> cells) =>
        new(NumberOf(cells[0]), [.. cells[1].Split(';').Select(ReadCell)], NumberOf(cells[2]), NumberOf(cells[3]), NumberOf(cells[4]), NumberOf(cells[5]));

    protected override int IdOf(LevelInfo info) => info.id;

    private static MapCell ReadCell(string cell)
    {
        var parts = cell.Split(',');
        return new MapCell((MapCellType)NumberOf(parts[0]), parts[1], parts[2] == "1");
    }
}
