using System.Globalization;
using System.Text;
using BoxRunner;
using Engine;

namespace Levels;

/// <summary>
/// Finds sections for Box Runner in which every stop leads on and back and every brick can be had, and chains them to levels that ask
/// for more and more. Takes the first level to be made anew; sections are only sought if their kind has too few.
/// </summary>
internal sealed class BoxRunnerLevels : LevelMaker
{
    private const string Folder = "content/casualgame/boxrunner/data/";
    private const int First = 14;
    private const int Last = 60;
    private const int Worlds = 5;
    private const int Tries = 25_000; // for a section
    private const int Apart = 6; // levels that begin with the same section

    private static readonly int[] gaps = [3, 6, 10, 15, 20]; // of the bridges

    private static readonly Idea[] ideas =
    [
        new("Pat_STOP", 4, Stops: 2, Dangers: 2), new("Pat_DANGER", 7, Dangers: 4), new("Pat_CORNER", 3, Corners: 3, Dangers: 1), new("Pat_TELE", 4, Teleporters: 1, Dangers: 2),
        new("Pat_ARROW_Easy", 3, Arrows: 2, Dangers: 1), new("Pattern_Hard", 4, Height: 11, Bends: 24, Dangers: 2),
        new("Pat_ARROW_LONG", 2, Height: 12, Bends: 24, Arrows: 3, Dangers: 3), new("Pattern_LONG", 3, Height: 13, Bends: 26, Stops: 2, Corners: 1, Dangers: 2),
        new("Pattern_BOSS", 1, Height: 15, Bends: 40, Dangers: 4, Stops: 2, Arrows: 1, Teleporters: 1),
    ];

    private readonly Random chance = new(20);
    private readonly List<string> begun = []; // by the levels before
    private readonly Dictionary<string, SectionPlan> plans = SectionPlan.Read(new TextAsset(File.ReadAllBytes(Folder + "sections.txt")));

    public override string Game => "boxrunner";

    public override void Make(string[] arguments)
    {
        foreach (var idea in ideas)
            for (var number = 1; number <= idea.Count; number++)
                if (!plans.ContainsKey($"{idea.Kind}_{number}"))
                    Keep(Find(idea, $"{idea.Kind}_{number}"));

        var first = arguments.Length > 0 ? int.Parse(arguments[0], CultureInfo.InvariantCulture) : First;
        var table = File.ReadLines(Folder + "levels.csv").Take(first).ToList(); // with its heading
        var seen = table.Select(static row => row.Split('"').ElementAtOrDefault(1)).ToHashSet();
        begun.AddRange(table.Skip(1).Select(FirstOf));
        for (var level = first; level <= Last; level++)
        {
            table.Add(Chain(level, seen));
            begun.Add(FirstOf(table[^1]));
        }

        File.WriteAllLines(Folder + "levels.csv", table);
    }

    /// <summary>The section behind the start.</summary>
    private static string FirstOf(string cells) => cells.Split(';')[1];

    private void Keep(SectionPlan plan)
    {
        plans[plan.Name] = plan;
        var text = new StringBuilder($"\n{plan.Name}  in {plan.In} out {plan.Out}\n");
        foreach (var line in plan.Lines.Reverse())
            text.Append(line).Append('\n');
        File.AppendAllText(Folder + "sections.txt", text.ToString());
        Console.Write(text);
    }

    /// <summary>The section with the longest way out and the most places among many that are drawn by chance.</summary>
    private SectionPlan Find(Idea idea, string name)
    {
        SectionPlan? best = null;
        var most = 0f;
        for (var i = 0; i < Tries || best == null; i++)
            if (Draw(idea, name) is var plan && idea.IsIn(plan) && Judge(plan) is { } worth && worth > most)
                (best, most) = (plan, worth);
        return best;
    }

    private SectionPlan Draw(Idea idea, string name)
    {
        const int Width = 7;
        var lines = new char[idea.Height][];
        for (var i = 0; i < lines.Length; i++)
            lines[i] = [.. Enumerable.Repeat(SectionPlan.Wall, Width)];

        // Straight ways from one bend to the next, and the last one out.
        var entry = chance.Next(1, Width - 1);
        List<(int X, int Z)> bends = [(entry, 0)];
        Dig((entry, 0), 2, chance.Next(0, 4));
        for (var i = 0; i < idea.Bends; i++)
            Dig(chance.Next(3) > 0 ? bends[^1] : bends[chance.Next(bends.Count)], chance.Next(4), chance.Next(2, 6));
        var exit = bends.MaxBy(static bend => bend.Z);
        Dig(exit, 2, idea.Height);

        var open = Cells(static (sign, _) => sign == SectionPlan.Tile);
        Mark(idea.Corners, open, static ways => ways is [0, 2] or [0, 3] or [1, 2] or [1, 3], static ways => ways switch { [0, 3] => '7', [1, 3] => 'F', [0, 2] => 'J', _ => 'L' });
        Mark(idea.Stops, open, static ways => ways.Count > 2, static _ => SectionPlan.Stop);
        Mark(idea.Arrows, open, static ways => ways.Count > 2, ways => SectionPlan.Arrows[ways[chance.Next(ways.Count)]]);
        Mark(idea.Teleporters * 2, open, static ways => ways.Count == 1, static _ => SectionPlan.Teleporter);
        Mark(idea.Dangers, Cells(static (sign, _) => sign == SectionPlan.Wall), static ways => ways.Count is 1 or 2, static _ => SectionPlan.Danger);
        return new SectionPlan(name, [.. lines.Select(static line => new string(line))], entry, exit.X);

        void Dig((int X, int Z) cell, int way, int length)
        {
            var (x, z) = BoxRunnerCourse.Ways[way];
            for (; length >= 0 && cell.X is >= 0 and < Width && cell.Z >= 0 && cell.Z < idea.Height; length--)
            {
                lines[cell.Z][cell.X] = SectionPlan.Tile;
                bends[^1] = cell;
                cell = (cell.X + x, cell.Z + z);
            }

            bends.Add(bends[^1]);
        }

        List<(int X, int Z)> Cells(Func<char, int, bool> isWanted) =>
            [.. from z in Enumerable.Range(1, idea.Height - 2) from x in Enumerable.Range(0, Width) where isWanted(lines[z][x], z) select (x, z)];

        void Mark(int count, List<(int X, int Z)> among, Predicate<List<int>> fits, Func<List<int>, char> sign)
        {
            for (var left = 40; left > 0 && count > 0 && among.Count > 0; left--)
            {
                var (x, z) = among[chance.Next(among.Count)];
                var ways = Enumerable.Range(0, 4).Where(way => IsOpen(x + BoxRunnerCourse.Ways[way].X, z + BoxRunnerCourse.Ways[way].Z)).ToList();
                if (!fits(ways))
                    continue;

                lines[z][x] = sign(ways);
                among.Remove((x, z));
                count--;
            }
        }

        bool IsOpen(int x, int z) => x is >= 0 and < Width && z >= 0 && z < idea.Height && lines[z][x] == SectionPlan.Tile;
    }

    /// <returns>Null for a section with a trap, or with something that nobody reaches.</returns>
    private static float? Judge(SectionPlan plan)
    {
        var course = new BoxRunnerCourse(plan);
        var (met, hurting) = (new HashSet<(int, int)>(), new HashSet<(int, int)>());
        var swipes = new Dictionary<(int X, int Z), int>();
        var ways = new List<((int, int) From, (int, int) To)>();
        var open = new Queue<(int X, int Z)>();
        int? shortest = null;
        Go((0, -1), 2, 0);
        while (open.TryDequeue(out var place))
            for (var way = 0; way < 4; way++)
                Go(place, way, swipes[place] + 1);

        var signs = from z in Enumerable.Range(0, plan.Lines.Length) from x in Enumerable.Range(0, plan.Lines[0].Length) select (Sign: plan.Lines[z][x], Cell: (x - plan.In, z));
        var isWhole = signs.All(one => one.Sign == SectionPlan.Wall || (one.Sign == SectionPlan.Danger ? hurting : met).Contains(one.Cell));
        if (shortest == null || !course.IsSound || !isWhole || !LeadsTo(course.Length) || !LeadsTo(-1))
            return null;

        return Math.Min(shortest.Value, 9) + (0.4f * swipes.Count) + (0.1f * met.Count);

        void Go((int X, int Z) place, int way, int count)
        {
            var passed = new List<(int, int)>();
            if (course.Send(place, way, cell => { passed.Add(cell); return true; }) is not { } slide)
                return;

            if (slide.Hurt)
            {
                hurting.Add((slide.X, slide.Z));
                return;
            }

            met.UnionWith(passed);
            ways.Add((place, (slide.Left ? 0 : slide.X, slide.Z)));
            if (slide.Left && slide.Z > 0)
                shortest ??= count;
            if (!slide.Left && swipes.TryAdd((slide.X, slide.Z), count))
                open.Enqueue((slide.X, slide.Z));
        }

        bool LeadsTo(int row)
        {
            var leading = new HashSet<(int, int)> { (0, row) };
            while (ways.Exists(way => leading.Contains(way.To) && leading.Add(way.From)))
            {
            }

            return swipes.Keys.All(leading.Contains);
        }
    }

    /// <summary>
    /// Each second level has something new in it, each tenth has a huge maze. Among many chains, the one is taken that asks
    /// for as many swipes, and is as dangerous, as this level should be.
    /// </summary>
    private string Chain(int level, HashSet<string?> seen)
    {
        var share = (level - First) / (float)(Last - First);
        var newest = ideas[(level - First) / 2 % (ideas.Length - 1)];
        var (wantedSwipes, wantedDeaths) = (14 + (18 * share) + (level % 4 * 1.5f), 0.3f + (0.6f * share));
        var (best, least) = ("", float.MaxValue);
        for (var i = 0; i < 400; i++)
        {
            List<string> names = level % 10 == 0
                ? ["Pattern_BOSS_1", .. Enumerable.Range(0, level / 20).Select(_ => Any(static name => !name.Contains("BOSS")))]
                : [$"{newest.Kind}_{newest.Count - (level % 2)}", .. Enumerable.Range(0, 1 + chance.Next(3)).Select(_ => Any(static name => !name.Contains("BOSS") && !name.Contains("Tuto")))];
            if (names.Distinct().Count() < names.Count)
                continue;

            if (level % 10 != 0)
                chance.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(names));
            var (cells, spare) = Bridge(names);
            if (seen.Contains(cells) || begun.TakeLast(Apart).Contains(FirstOf(cells)))
                continue;

            var (swipes, deaths) = Try(cells);
            var miss = MathF.Abs(swipes - wantedSwipes) + (25 * MathF.Abs(deaths - wantedDeaths)) + (spare > 45 ? 10 : 0);
            if (miss >= least)
                continue;

            (best, least) = ($"{level},\"{cells}\",{spare * 9 / 50},{spare * 9 / 10 % 5},{level % Worlds},{level % 4}", miss);
        }

        seen.Add(best.Split('"')[1]);
        Console.WriteLine($"{best}   {Try(best.Split('"')[1])}");
        return best;

        string Any(Predicate<string> fits)
        {
            var all = plans.Keys.Where(name => !name.Contains("Bridge") && !name.Contains("Start") && fits(name)).ToArray();
            return all[chance.Next(all.Length)];
        }
    }

    /// <summary>Behind each section lies the longest bridge for which there are bricks, or the next shorter one.</summary>
    private (string Cells, int Spare) Bridge(List<string> names)
    {
        var text = new StringBuilder("2,1,0");
        var bricks = 0;
        foreach (var name in names)
        {
            var end = name.LastIndexOf('_');
            bricks += plans[name].Lines.Sum(static line => line.Count(static sign => sign == SectionPlan.Tile));
            var bridge = Math.Max(Array.FindLastIndex(gaps, gap => gap <= bricks - 2) - chance.Next(2), 0);
            bricks -= gaps[bridge];
            text.Append(CultureInfo.InvariantCulture, $";{(int)Enum.Parse<MapCellType>(name[..end])},{name[(end + 1)..]},0;1,{bridge + 1},0");
        }

        return (text.ToString(), bricks);
    }

    /// <returns>The swipes that are needed at least, if bricks didn't matter, and how often somebody dies who overlooks a spike in 33.</returns>
    private (int Swipes, float Deaths) Try(string cells)
    {
        var course = new BoxRunnerCourse([.. cells.Split(';').Select(cell => cell.Split(',')).Select(parts => plans[$"{(MapCellType)int.Parse(parts[0], CultureInfo.InvariantCulture)}_{parts[1]}"])]);
        var far = new Dictionary<(int X, int Z), int> { [course.Start] = 0 };
        var open = new Queue<(int X, int Z)>([course.Start]);
        var least = 0;
        while (least == 0 && open.TryDequeue(out var place))
            for (var way = 0; way < 4; way++)
                if (course.Send(place, way) is { Hurt: false } slide)
                {
                    if (slide.Left)
                        least = slide.Z > 0 ? far[place] + 1 : least;
                    else if (far.TryAdd((slide.X, slide.Z), far[place] + 1))
                        open.Enqueue((slide.X, slide.Z));
                }

        const int Plays = 25;
        return (least, Enumerable.Range(0, Plays).Count(_ => Dies(course)) / (float)Plays);
    }

    private bool Dies(BoxRunnerCourse course)
    {
        var place = course.Start;
        for (var swipes = 0; swipes < 800; swipes++)
        {
            if (course.Send(place, chance.Next(4)) is not { } slide || (slide.Hurt && chance.Next(33) > 0))
                continue;
            if (slide.Hurt || slide.Left)
                return slide.Hurt;

            place = (slide.X, slide.Z);
        }

        return false;
    }

    /// <summary>What a kind of sections is made of.</summary>
    /// <param name="Count">How many there are to be.</param>
    /// <param name="Bends">How many straight ways are dug.</param>
    private sealed record Idea(string Kind, int Count, int Height = 9, int Bends = 18, int Dangers = 0, int Stops = 0, int Arrows = 0, int Corners = 0, int Teleporters = 0)
    {
        /// <summary>Whether there was room for all of it, and its far half is as full of ways as the near one.</summary>
        public bool IsIn(SectionPlan plan)
        {
            var farWays = plan.Lines[(Height / 2)..].Sum(static line => line.Count(static sign => sign != SectionPlan.Wall));
            return farWays >= Height * 1.3f && CountOf("D") == Dangers && CountOf("*") == Stops && CountOf(SectionPlan.Arrows) == Arrows && CountOf(SectionPlan.Corners) == Corners && CountOf("T") == 2 * Teleporters;

            int CountOf(string signs) => plan.Lines.Sum(line => line.Count(signs.Contains));
        }
    }
}
