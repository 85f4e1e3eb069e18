using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using MiniGames.Tests;
using MiniGames.Tests.CartScribble;

namespace Levels;

/// <summary>
/// Chains obstacles of the cart race. It keeps courses that two or three neighbouring sizes of wheels win, and no others do.
/// Arguments: the first and the last level to make anew. They must follow those that there are. Or "try" and levels, to see which
/// wheels win them.
/// </summary>
internal sealed class CartScribbleMaker : LevelMaker
{
    private const string Folder = "content/casualgame/cartscribble/";
    private const int Candidates = 14; // for each level
    private const string Speeds = "8,5,5000,36";

    private static readonly float[] sizes = [0.4f, 0.55f, 0.7f, 0.85f, 1];

    private static readonly float[] handSizes = [0.5f, 0.6f, 0.7f, 0.8f, 0.9f, 1, 1.1f];
    private static readonly (float Size, Vector2 Off)[] hands = [(1, default), (0.96f, new(0.1f, 0)), (1.04f, new(0, -0.1f)), (1, new(-0.08f, 0.05f))];

    // Each level's thought, as obstacles to choose from.
    private static readonly string[][] ideas =
    [
        ["bar24", "logs4x4", "ditch20", "bar26", "logs5x3"], // low and rough
        ["gap14", "up6x4", "gap16", "down20", "logs5x3", "down28"], // high and full of holes
        ["up5x3", "bar24", "down20", "gap14", "wall40", "bar26", "ditch22"], // everything
    ];

    public override string Game => "cartscribble";

    public override void Make(string[] arguments)
    {
        if (arguments.Length < 2)
        {
            Console.WriteLine("Name the first and the last level to make anew, or \"try\" and levels.");
            return;
        }

        if (arguments[0] == "try")
        {
            foreach (var level in arguments[1..])
                Console.WriteLine($"{level}: {string.Join(", ", handSizes.Select(size => $"{size} wins {WinsOf(int.Parse(level), size)}"))} of {hands.Length}");
            return;
        }

        var (first, last) = (int.Parse(arguments[0]), int.Parse(arguments[1]));
        var table = Folder + "data/cartscribbleleveldatatable.csv";
        var rows = File.ReadAllLines(table);
        if (first > rows.Length || last < rows.Length - 1)
        {
            Console.WriteLine($"There are {rows.Length - 1} levels. Only the last ones can be made anew, and those that follow them.");
            return;
        }

        var chance = new Random(first);
        var courses = new List<(int Idea, string Pieces)>();
        for (var level = first; level <= last; level++)
        {
            for (var i = 0; i < Candidates; i++)
                courses.Add(((level - first) % ideas.Length, Chain(ideas[(level - first) % ideas.Length], chance)));
        }

        // All are tried at once, as levels of their own, since packing takes longer than a race.
        rows = rows[..first];
        for (var i = 0; i < courses.Count; i++)
            Write(first + i, courses[i].Pieces, 0.7f);
        File.WriteAllLines(table, [.. rows, .. courses.Select((_, i) => $"{first + i},{Speeds}")]);
        TellLevels(first + courses.Count - 1);

        var best = new (int Score, string Pieces, float Size)[last - first + 1];
        for (var i = 0; i < courses.Count; i++)
        {
            var won = sizes.Select(size => CartDriver.Race(first + i, "ring " + size.ToString(CultureInfo.InvariantCulture))).ToArray();
            var (from, to) = (Array.IndexOf(won, true), Array.LastIndexOf(won, true));
            var isRow = from >= 0 && won[from..(to + 1)].All(static one => one);
            var score = !isRow ? 0 : (to - from) switch { 1 => 2, 2 => 3, 3 => 1, _ => 0 };
            Console.WriteLine($"{courses[i].Pieces}: {string.Concat(won.Select(static one => one ? '+' : '-'))}");
            if (from >= 0 && (score > best[i / Candidates].Score || best[i / Candidates].Pieces == null)) // one that is too easy is better than none
                best[i / Candidates] = (score, courses[i].Pieces, (sizes[from] + sizes[to]) / 2);
        }

        for (var i = 0; i < courses.Count; i++)
            File.Delete(PathOf(first + i));
        for (var level = first; level <= last; level++)
            Write(level, best[level - first].Pieces, best[level - first].Size);
        File.WriteAllLines(table, [.. rows, .. Enumerable.Range(first, last - first + 1).Select(static level => $"{level},{Speeds}")]);
        TellLevels(last);
    }

    /// <summary>The game opens no others.</summary>
    private static void TellLevels(int count) =>
        File.WriteAllText(Folder + "game.json", Regex.Replace(File.ReadAllText(Folder + "game.json"), @"(?<=""Levels"": )\d+", $"{count}"));

    /// <summary>How many rings of about that size win, since nobody draws one twice.</summary>
    private static int WinsOf(int level, float size) => hands.Count(hand =>
    {
        using var game = new PlayedLevel("cartscribble", level, isFilmed: false).Load();
        CartDriver.DrawRings(game, size * hand.Size, hand.Off);
        CartDriver.Start(game);
        game.RunToEnd(60);
        return game.Won == true;
    });

    private static string Chain(string[] pieces, Random chance)
    {
        var chosen = pieces.ToArray();
        chance.Shuffle(chosen);
        return "flat14 " + string.Join(' ', chosen.Take(5).Select(piece => $"{piece} flat{chance.Next(8, 12)}")) + " flat4";
    }

    private static string PathOf(int level) => $"{Folder}template/levelcomponents/level_{level - 1}.template";

    private static void Write(int level, string pieces, float size) => File.WriteAllText(PathOf(level), string.Create(CultureInfo.InvariantCulture, $$$"""
        { "template": "casualgame/cartscribble/template/evening.template", "namespace": "CartScribble", "changes": { "Screen/Guide": { "FingerGuide": { "Radius": {{{size:0.##}}} } }, "Course": { "Course": { "Pieces": "{{{pieces}}}" } }, "Rival": { "EnemyCtrl": { "Wheel": "ring {{{size:0.##}}}" } } } }
        """));
}
