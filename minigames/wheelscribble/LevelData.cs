using Engine;

namespace WheelScribble;

/// <param name="AIkNum">1 if somebody races against the player.</param>
/// <param name="cjxuhao">Where the track lies: 0 to 2.</param>
/// <param name="playxuhao">Which bicycle both ride: 0 to 4.</param>
public sealed record Levels(int levelID, int AIkNum, int cjxuhao, int playxuhao);

/// <summary>Who races where.</summary>
public static class LevelData
{
    // The scene and the bicycle of each level.
    private const string Rows =
        "12 11 13 14 11 02 03 00 00 00 20 22 23 21 22 13 10 10 13 14 04 03 02 03 " +
        "03 11 02 20 22 11 23 14 12 00 03 14 01 01 22 24 10 02 21 22 23 22 21 23 11 20";

    private static readonly string[] names =
    [
        "Arnold", "Miller", "Knight", "Nico", "Shawn", "Carroll", "Kurt", "Powell", "Eric", "Murray", "Ian", "Moore", "Rafael",
        "William", "Jackson", "Ana", "Roman", "Alberto", "Manuel", "Allen", "Henry", "Evan", "Elijah", "Duke", "Dean",
    ];

    public static IReadOnlyList<Levels> dataList { get; } =
        [.. Rows.Split(' ').Select((row, i) => new Levels(i + 1, i == 0 ? 0 : 1, row[0] - '0', row[1] - '0'))];

    public static Levels Getdata(int level) =>
        level >= 1 && level <= dataList.Count ? dataList[level - 1] : throw new ArgumentOutOfRangeException(nameof(level), level, "There is no such level.");

    /// <summary>A name for a rival.</summary>
    public static string Getname() => names[Chance.Range(0, names.Length)];
}
