using System.Globalization;
using Engine;

namespace War.Battle;

/// <summary>
/// The layouts there are. Their names have four parts, as in "meadow_F3B3_S6_v1": the second tells the slots of the lower
/// side, the third those of the upper side or, of a layout for a boss, its number.
/// </summary>
public sealed class BattleLayoutDirectory : DataAsset
{
    private const int Unusable = 10000;
    private const int Malformed = int.MaxValue;
    private const int PlacesInRow = 3;

    /// <summary>The folder of their templates.</summary>
    public string directory = "";
    public List<string> names = [];
    public List<string> bossNames = [];

    /// <summary>The path of the template that serves where there is no choice.</summary>
    public string defaultName = "";

    /// <summary>Chooses among those that leave the fewest slots empty.</summary>
    /// <param name="layout">For each of the twelve places whether an actor comes there.</param>
    public string SelectBattleLayout(bool[] layout, BattleRandom random) => Choose(GetValidBattleLayout(layout), random);

    public string SelectBattleBossLayout(bool[] layout, int bossLayoutID, BattleRandom random) =>
        Choose(Best(bossNames, name => Evaluate(name, layout, bossLayoutID)), random);

    public List<string> GetValidBattleLayout(bool[] layout) => Best(names, name => Evaluate(name, layout));

    /// <summary>How many of so many places are taken.</summary>
    public static int Count(bool[] layout, int startIndex, int length) =>
        layout.AsSpan(startIndex, length).Count(true);

    /// <summary>How many slots would stay empty; far more if some are missing.</summary>
    public static int Evaluate(string name, bool[] layout)
    {
        var parts = name.Split('_');
        if (parts.Length != 4)
            return Malformed;

        var lower = EvaluateSide(parts[1], layout, 0);
        var upper = EvaluateSide(parts[2], layout, 2 * PlacesInRow);
        return lower == Malformed || upper == Malformed ? Malformed : lower + upper;
    }

    public static int Evaluate(string bossName, bool[] layout, int bossLayoutID)
    {
        var parts = bossName.Split('_');
        return parts.Length == 4 && int.TryParse(parts[2], NumberStyles.Integer, CultureInfo.InvariantCulture, out var id) && id == bossLayoutID
            ? EvaluateSide(parts[1], layout, 0)
            : Malformed;
    }

    /// <param name="descriptor">As in <see cref="BattleLayoutDescriptor.descriptor"/>.</param>
    public static int Evaluate(string descriptor, int front, int back)
    {
        if (descriptor.Length % 2 != 0)
            return Malformed;

        var spare = 0;
        for (var i = 0; i < descriptor.Length; i += 2)
        {
            var slots = descriptor[i + 1] - '0';
            var kind = char.ToUpperInvariant(descriptor[i]);
            if (kind is not ('F' or 'B' or 'S'))
                continue;

            var needed = kind == 'F' ? front : kind == 'B' ? back : front + back;
            var serves = kind != 'S' || front == 0 || back == 0; // shared slots hold one row at a time
            if (!serves || slots < needed)
                return Unusable;
            spare += slots - needed;
        }

        return spare;
    }

    private static int EvaluateSide(string descriptor, bool[] layout, int start) =>
        Evaluate(descriptor, Count(layout, start, PlacesInRow), Count(layout, start + PlacesInRow, PlacesInRow));

    private static List<string> Best(List<string> names, Func<string, int> evaluate)
    {
        var scores = names.ConvertAll(name => evaluate(name));
        var best = scores.DefaultIfEmpty().Min();
        return [.. names.Where((_, i) => scores[i] == best)];
    }

    private string Choose(List<string> best, BattleRandom random) =>
        best.Count == 0 ? defaultName : $"{directory}/{best[random.Range(0, best.Count)]}.template";
}
