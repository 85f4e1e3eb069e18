using System.Globalization;
using MiniGames.Tests.ThiefBoard;

namespace Levels;

/// <summary>
/// Draws boards by chance. Of those that the police can win by a quick guess, it takes the one that suits the
/// level best, and has the game's own search prove it. From level 17 on, the boards of one police stand in the order of how often
/// those win who only chase or delay the thief, so they aren't where they were drawn for.
/// </summary>
internal sealed class CatchThiefMaker : LevelMaker
{
    private const int FirstLevel = 11; // those before are made by hand
    private const int LastLevel = 64;
    private const int Candidates = 16;
    private const int Finalists = 4;
    private const int LevelsOfPolice = 16;
    private const int Narrow = 2; // how often only one move may do; more often, nobody sees a plan
    private const double Delayed = 0.7; // how often he may win who only delays the thief; more often, nobody needs a plan
    private const string Begin = "        { \"template\"";
    private const string End = "        ] } },\n";

    private static readonly string[] templates = ["level", "level-17", "level-33", "level-49"];

    private static readonly string[] shapes =
    [
        "ooooo/o   o/ooooo/o   o/ooooo", // two rooms
        "  o  / ooo /ooooo/ ooo /  o  ", // a diamond
        " ooo /o   o/o o o/o   o/ ooo ", // a ring with a heart
        "oo oo/ooooo/ ooo /ooooo/oo oo", // a butterfly
        "ooooo/ o o /ooooo/ o o /ooooo", // three corridors
        "o o o/ooooo/o   o/ooooo/o o o", // a crown and its mirror
        "  o  /ooooo/o o o/ooooo/  o  ", // a window
        "ooooo/o o o/o o o/o o o/ooooo", // a fence
        "ooooo/  o  /ooooo/  o  /ooooo", // a ladder
        " ooo / ooo /ooooo/ o o / ooo ", // a vase
        "ooo/ooo/ooo/ooo/ooo/ooo", // a tower
        " ooo /ooooo/ooooo/ ooo ", // a cushion
        "oo oo/oo oo/  o  /ooooo/o   o", // an owl
        " o o /ooooo/ooooo/ ooo /  o  ", // a heart
    ];

    private static readonly Idea[] ideas =
    [
        new(11, (5, 6), Boxes: 2),
        new(13, (4, 4), Police: 2, Exits: 1, Grandmas: 1, Lesson: 4),
        new(14, (5, 5), Police: 2, Exits: 1, Grandmas: 1),
        new(15, (5, 6), Police: 2, Exits: 1, Lights: 2, Lesson: 6),
        new(17, (6, 7), Exits: 3),
        new(20, (6, 8), Exits: 2, IsEven: false),
        new(24, (7, 8), Police: 4, Exits: 4, Slopes: 0),
        new(28, (7, 8), Lights: 1),
        new(31, (7, 8), Police: 2, Exits: 1, IsEven: false),
        new(33, (7, 9), Exits: 2, Boxes: 1, IsEven: false),
        new(37, (7, 9), Police: 4, Exits: 3, Slopes: 40),
        new(41, (8, 9), Boxes: 2, Lights: 1),
        new(45, (8, 10), Exits: 3, IsEven: false),
        new(49, (8, 10), Police: 4, Exits: 4),
        new(53, (8, 10), Police: 2, Exits: 2),
        new(57, (9, 11), Exits: 3, Boxes: 1, IsEven: false),
        new(61, (10, 12), Exits: 2, IsEven: false),
    ];

    public override string Game => "catchthief";

    /// <param name="arguments">The numbers of the levels to be made anew; without any, all. With "habits", it only tells how often those win who don't plan.</param>
    public override void Make(string[] arguments)
    {
        if (arguments is ["habits"])
        {
            for (var level = FirstLevel; level <= LastLevel; level++)
                TellHabits(level);
            return;
        }

        var levels = arguments.Length > 0 ? arguments.Select(static level => int.Parse(level, CultureInfo.InvariantCulture)).ToArray() : [.. Enumerable.Range(FirstLevel, LastLevel - FirstLevel + 1)];
        if (levels.Any(static level => level is < FirstLevel or > LastLevel))
        {
            Console.WriteLine($"Only levels {FirstLevel} to {LastLevel} can be made anew.");
            return;
        }

        foreach (var level in levels)
        {
            var made = Describe(level, Find(level));
            var (file, text, start, end) = FindText(level);
            File.WriteAllText(file, text[..start] + made + text[end..]);
        }
    }

    /// <summary>Where a level is written.</summary>
    private static (string File, string Text, int Start, int End) FindText(int level)
    {
        var file = $"content/casualgame/catchthief/template/levelcomponents/part{(level - 1) / 10}.template";
        var text = File.ReadAllText(file);
        var start = text.LastIndexOf(Begin, text.IndexOf($"\"name\": \"{level}\"", StringComparison.Ordinal), StringComparison.Ordinal);
        return (file, text, start, text.IndexOf(End, start, StringComparison.Ordinal) + End.Length);
    }

    private static void TellHabits(int level)
    {
        var (_, text, start, end) = FindText(level);
        var rows = text[start..end].Split('\n')[1..^2].Select(static row => row.Trim()[1..^2]).ToArray();
        var (turns, narrow, chase, delay) = Draft.Read(rows).Solve();
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{level}: {turns} turns, {narrow} narrow; who chases wins {chase:P0}, who delays {delay:P0}"));
    }

    private static Idea IdeaOf(int level) => ideas.Last(idea => idea.First <= level);

    private static List<string> Find(int level)
    {
        var (idea, chance) = (IdeaOf(level), new Random(level));
        var next = ideas.FirstOrDefault(other => other.First > level)?.First ?? LastLevel + 1;
        var turns = idea.Turns.First + ((idea.Turns.Last - idea.Turns.First) * (level - idea.First) / Math.Max(1, next - idea.First - 1));
        var (group, step) = Math.DivRem(level - 1, LevelsOfPolice);
        var rest = (LevelsOfPolice - 1.0 - step) / LevelsOfPolice;
        var (chase, delay) = ((0.6 - (0.1 * group)) * rest, Delayed * rest); // new police begin easily

        while (true)
        {
            var found = new List<(int Narrow, double Miss, List<string> Rows)>();
            for (var tries = 0; found.Count < Candidates; tries++)
            {
                var draft = Draft.Draw(idea, shapes[(level + (tries / 1000 * 5)) % shapes.Length], chance);
                if (draft?.Solve() is { Turns: { } guess } solved && guess >= turns && guess <= turns + 2 && solved.Delay <= Delayed)
                    found.Add((Math.Max(solved.Narrow, Narrow), Math.Abs(solved.Chase - chase) + Math.Abs(solved.Delay - delay), draft.Rows));
            }

            foreach (var (_, _, rows) in found.OrderBy(static board => board.Narrow).ThenBy(static board => board.Miss).Take(Finalists))
                if (Prove(level, rows, turns - 1, turns + 3) is { } board)
                    return board;
        }
    }

    /// <summary>Null if the police can't be sure to win, or need fewer or more turns.</summary>
    private static List<string>? Prove(int level, List<string> rows, int leastTurns, int mostTurns)
    {
        using var game = BoardTest.PlayBoard(rows);
        var turns = new Search().Turns;
        Console.WriteLine($"{level}: {turns} turns");
        return turns >= leastTurns && turns <= mostTurns ? rows : null;
    }

    private static string Describe(int level, List<string> rows)
    {
        var idea = IdeaOf(level);
        var lesson = level == idea.First && idea.Lesson >= 0 ? $"\"lesson\": {idea.Lesson}, " : "";
        return $"{Begin}: \"casualgame/catchthief/template/{templates[(level - 1) / LevelsOfPolice]}.template\", \"name\": \"{level}\", \"BoardPlan\": {{ {lesson}\"rows\": [\n{string.Concat(rows.Select(static row => $"            \"{row}\",\n"))}{End}";
    }
}
