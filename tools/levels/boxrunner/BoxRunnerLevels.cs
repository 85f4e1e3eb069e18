using System.Globalization;
using System.Text;
using BoxRunner;
using Engine;

namespace Levels;

/// <summary>
/// Finds sections for Box Runner in which every stop leads on and back and every brick can be had, and chains them to levels. Each level
/// from the first to be made anew has sections of its own, and every few levels join what is known in a new way.
/// </summary>
internal sealed class BoxRunnerLevels : LevelMaker
{
    private const string Folder = "content/casualgame/boxrunner/data/";
    private const int First = 14;
    private const int Last = 60;
    private const int LevelsOfIdea = 3;
    private const int Worlds = 5;
    private const int Workers = 3;
    private const int Changes = 4000; // that each tries, for a section

    private static readonly int[] gaps = [3, 6, 10, 15, 20, 26, 32]; // of the bridges
    private const int LastBridge = 2; // so that many bricks are left for the end

    private static readonly Idea[] ideas =
    [
        new("Pat_DANGER", Dangers: 4),
        new("Pat_STOP", Stops: 3, Dangers: 2),
        new("Pat_TELE", Height: 10, Teleporters: 2, Dangers: 1),
        new("Pattern_Hard", Pads: 3, Dangers: 1),
        new("Pat_CORNER", Corners: 4, Dangers: 1),
        new("Pat_ARROW_Easy", Arrows: 3, Dangers: 2),
        new("Pattern_LONG", Width: 5, Height: 13, Pads: 2, Stops: 2, Dangers: 2),
        new("Pat_TELE", Teleporters: 1, Stops: 2, Dangers: 2),
        new("Pat_ARROW_LONG", Height: 12, Corners: 2, Arrows: 2, Dangers: 2),
        new("Pat_TELE", Height: 10, Teleporters: 1, Pads: 2, Dangers: 2),
        new("Pat_CORNER", Height: 10, Corners: 3, Stops: 2, Dangers: 2),
        new("Pat_ARROW_Easy", Height: 10, Arrows: 2, Pads: 2, Dangers: 2),
        new("Pattern_LONG", Width: 5, Height: 13, Teleporters: 2, Stops: 1, Dangers: 2),
        new("Pat_ARROW_LONG", Height: 12, Arrows: 2, Teleporters: 1, Dangers: 3),
        new("Pat_DANGER", Height: 11, Dangers: 6),
        new("Pattern_Hard", Height: 11, Arrows: 1, Corners: 1, Pads: 1, Stops: 1, Teleporters: 1, Dangers: 2),
    ];

    private static readonly Idea maze = new("Pattern_BOSS", Height: 15, Teleporters: 1, Stops: 2, Arrows: 1, Dangers: 2);

    private readonly Random chance = new(20);
    private readonly Dictionary<string, SectionPlan> plans = SectionPlan.Read(new TextAsset(File.ReadAllBytes(Folder + "sections.txt")));

    public override string Game => "boxrunner";

    public override void Make(string[] arguments)
    {
        var first = arguments.Length > 0 ? int.Parse(arguments[0], CultureInfo.InvariantCulture) : First;
        var table = File.ReadLines(Folder + "levels.csv").Take(first).ToList(); // with its heading
        Forget(table);
        for (var level = first; level <= Last; level++)
        {
            table.Add(Chain(level));
            File.WriteAllLines(Folder + "levels.csv", table);
        }
    }

    /// <summary>Sections that no level before has are made anew.</summary>
    private void Forget(List<string> table)
    {
        var needed = table.Skip(1).SelectMany(static row => row.Split('"')[1].Split(';').Select(NameOf)).ToHashSet();
        var blocks = File.ReadAllText(Folder + "sections.txt").TrimEnd('\n').Split("\n\n");
        foreach (var name in plans.Keys.Where(name => !name.Contains("Bridge") && !needed.Contains(name)).ToArray())
        {
            plans.Remove(name);
            blocks = [.. blocks.Where(block => !block.StartsWith(name + " ", StringComparison.Ordinal))];
        }

        File.WriteAllText(Folder + "sections.txt", string.Join("\n\n", blocks) + "\n");
    }

    private static string NameOf(string cell)
    {
        var parts = cell.Split(',');
        return $"{(MapCellType)int.Parse(parts[0], CultureInfo.InvariantCulture)}_{parts[1]}";
    }

    /// <summary>
    /// The newest idea, and others that are known by then; each tenth level has a huge maze. The later, the more spikes there are, and
    /// the more of the bricks one needs for the bridges.
    /// </summary>
    private string Chain(int level)
    {
        var share = (level - First) / (float)(Last - First);
        var newest = (level - First) / LevelsOfIdea;
        var known = Enumerable.Range(0, newest).OrderBy(_ => chance.Next()).Take(level % 10 == 0 ? 0 : 2).Select(static idea => ideas[idea]);
        List<Idea> parts = level % 10 == 0 ? [ideas[newest], maze] : [ideas[newest], .. known];
        while (parts.Count < 2)
            parts.Add(ideas[newest]);

        var text = new StringBuilder("2,1,0");
        var (bricks, best) = (0, new List<Worth>());
        for (var i = 0; i < parts.Count; i++)
        {
            var (plan, worth) = Find(parts[i], share);
            best.Add(worth);
            bricks += plan.Lines.Sum(static line => line.Count(static sign => sign == SectionPlan.Tile));
            var bridge = Math.Max(Array.FindLastIndex(gaps, gap => gap <= bricks * (0.6f + (0.3f * share))), 0);
            if (i == parts.Count - 1)
                bridge = Math.Min(bridge, LastBridge);
            bricks -= gaps[bridge];
            var end = plan.Name.LastIndexOf('_');
            text.Append(CultureInfo.InvariantCulture, $";{(int)Enum.Parse<MapCellType>(plan.Name[..end])},{plan.Name[(end + 1)..]},0;1,{bridge + 1},0");
        }

        Console.WriteLine($"{level}: {string.Join(", ", best)}");
        return $"{level},\"{text}\",{bricks * 9 / 50},{bricks * 9 / 10 % 5},{level % Worlds},{level % 4}";
    }

    private void Keep(SectionPlan plan)
    {
        plans[plan.Name] = plan;
        var text = new StringBuilder($"\n{plan.Name}  in {plan.In} out {plan.Out}\n");
        foreach (var line in plan.Lines.Reverse())
            text.Append(line).Append('\n');
        File.AppendAllText(Folder + "sections.txt", text.ToString());
    }

    /// <summary>Draws a section by chance, and changes it as long as that gives more to think about.</summary>
    private (SectionPlan Plan, Worth Worth) Find(Idea idea, float share)
    {
        var number = 1;
        while (plans.ContainsKey($"{idea.Kind}_{number}"))
            number++;

        var wanted = idea with { Dangers = idea.Dangers + (int)(share * 3) };
        var found = new (SectionPlan Plan, Worth Worth)[Workers];
        var seed = chance.Next();
        Parallel.For(0, Workers, worker =>
        {
            var luck = new Random(seed + worker);
            do
                found[worker] = Improve(wanted, $"{idea.Kind}_{number}", share, luck);
            while (found[worker].Worth.Flaws > 0);
        });

        var chosen = found.MaxBy(one => one.Worth.Sum(share));
        Keep(chosen.Plan);
        return chosen;
    }

    private static (SectionPlan Plan, Worth Worth) Improve(Idea idea, string name, float share, Random chance)
    {
        var plan = Draw(idea, name, chance);
        while (!idea.IsIn(plan))
            plan = Draw(idea, name, chance);
        var best = Judge(plan);
        for (var i = 0; i < Changes; i++)
            if (Change(plan, chance) is var changed && idea.IsIn(changed) && Judge(changed) is var worth && worth.Sum(share) >= best.Sum(share))
                (plan, best) = (changed, worth);
        return (plan, best);
    }

    /// <summary>Makes a wall a way or a way a wall, or swaps two cells.</summary>
    private static SectionPlan Change(SectionPlan plan, Random chance)
    {
        var lines = Array.ConvertAll(plan.Lines, static line => line.ToCharArray());
        var (x, z) = (chance.Next(lines[0].Length), chance.Next(lines.Length));
        var (otherX, otherZ) = (chance.Next(lines[0].Length), chance.Next(1, lines.Length - 1));
        if (lines[z][x] is SectionPlan.Wall or SectionPlan.Tile && chance.Next(2) == 0)
            lines[z][x] = lines[z][x] == SectionPlan.Wall ? SectionPlan.Tile : SectionPlan.Wall;
        else if (z > 0 && z < lines.Length - 1)
            (lines[z][x], lines[otherZ][otherX]) = (lines[otherZ][otherX], lines[z][x]);
        return plan with { Lines = Array.ConvertAll(lines, static line => new string(line)) };
    }

    private static SectionPlan Draw(Idea idea, string name, Random chance)
    {
        var lines = new char[idea.Height][];
        for (var i = 0; i < lines.Length; i++)
            lines[i] = [.. Enumerable.Repeat(SectionPlan.Wall, idea.Width)];

        // Straight ways from one bend to the next, and the last one out.
        var entry = chance.Next(1, idea.Width - 1);
        List<(int X, int Z)> bends = [(entry, 0)];
        Dig((entry, 0), 2, chance.Next(0, 4));
        for (var i = 0; i < idea.Height * 2; i++)
            Dig(chance.Next(3) > 0 ? bends[^1] : bends[chance.Next(bends.Count)], chance.Next(4), chance.Next(2, 6));
        var exit = bends.MaxBy(static bend => bend.Z);
        Dig(exit, 2, idea.Height);

        var open = Cells(static (sign, _) => sign == SectionPlan.Tile);
        Mark(idea.Corners, open, static ways => ways is [0, 2] or [0, 3] or [1, 2] or [1, 3], static ways => ways switch { [0, 3] => '7', [1, 3] => 'F', [0, 2] => 'J', _ => 'L' });
        Mark(idea.Stops, open, static ways => ways.Count > 2, static _ => SectionPlan.Stop);
        Mark(idea.Arrows, open, static ways => ways.Count > 2, ways => SectionPlan.Arrows[ways[chance.Next(ways.Count)]]);
        Mark(idea.Teleporters * 2, open, static ways => ways.Count == 1, static _ => SectionPlan.Teleporter);
        var closed = Cells(static (sign, _) => sign == SectionPlan.Wall);
        Mark(idea.Pads, closed, static ways => ways.Count is 1 or 2, static _ => SectionPlan.Pad);
        Mark(idea.Dangers, closed, static ways => ways.Count is 1 or 2, static _ => SectionPlan.Danger);
        return new SectionPlan(name, [.. lines.Select(static line => new string(line))], entry, exit.X);

        void Dig((int X, int Z) cell, int way, int length)
        {
            var (x, z) = BoxRunnerCourse.Ways[way];
            for (; length >= 0 && cell.X >= 0 && cell.X < idea.Width && cell.Z >= 0 && cell.Z < idea.Height; length--)
            {
                lines[cell.Z][cell.X] = SectionPlan.Tile;
                bends[^1] = cell;
                cell = (cell.X + x, cell.Z + z);
            }

            bends.Add(bends[^1]);
        }

        List<(int X, int Z)> Cells(Func<char, int, bool> isWanted) =>
            [.. from z in Enumerable.Range(1, idea.Height - 2) from x in Enumerable.Range(0, idea.Width) where isWanted(lines[z][x], z) select (x, z)];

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

        bool IsOpen(int x, int z) => x >= 0 && x < idea.Width && z >= 0 && z < idea.Height && lines[z][x] == SectionPlan.Tile;
    }

    private static Worth Judge(SectionPlan plan)
    {
        var course = new BoxRunnerCourse(plan);
        var (met, hurting) = (new HashSet<(int, int)>(), new HashSet<(int, int)>());
        var swipes = new Dictionary<(int X, int Z), (int Count, int Risks)>(); // a risk is a place on the way at which a wrong swipe hurts
        var ways = new List<((int, int) From, (int, int) To)>();
        var open = new Queue<(int X, int Z)>();
        (int Count, int Risks)? shortest = null;
        Go((0, -1), 2, (0, 0));
        while (open.TryDequeue(out var place))
        {
            var (count, risks) = swipes[place];
            risks += Enumerable.Range(0, 4).Any(way => course.Send(place, way) is { Hurt: true }) ? 1 : 0;
            for (var way = 0; way < 4; way++)
                Go(place, way, (count + 1, risks));
        }

        var flaws = shortest == null ? 20 : 0;
        flaws += course.IsSound ? 0 : 1;
        flaws += plan.Lines[0][plan.In] == SectionPlan.Tile && plan.Lines[^1][plan.Out] == SectionPlan.Tile ? 0 : 5;
        flaws += Lost(course.Length) + Lost(-1);
        flaws += course.Send((plan.Out - plan.In, course.Length), 3) is { Hurt: false } back && (back.Left || swipes.ContainsKey((back.X, back.Z))) ? 0 : 5; // from the bridge, for more bricks
        for (var z = 0; z < plan.Lines.Length; z++)
            for (var x = 0; x < plan.Lines[z].Length; x++)
            {
                var sign = plan.Lines[z][x];
                if (sign != SectionPlan.Wall && !(sign switch { SectionPlan.Danger => hurting, SectionPlan.Pad => course.Pads, _ => met }).Contains((x - plan.In, z)))
                    flaws++;
                if (IsSpecial(sign) && ((x > 0 && IsSpecial(plan.Lines[z][x - 1])) || (z > 0 && IsSpecial(plan.Lines[z - 1][x]))))
                    flaws++;
            }

        return new Worth(flaws, shortest?.Count ?? 0, shortest?.Risks ?? 0, swipes.Count, met.Count);

        static bool IsSpecial(char sign) => sign is not (SectionPlan.Wall or SectionPlan.Tile or SectionPlan.Danger);

        void Go((int X, int Z) place, int way, (int, int) reached)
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
                shortest ??= reached;
            if (!slide.Left && swipes.TryAdd((slide.X, slide.Z), reached))
                open.Enqueue((slide.X, slide.Z));
        }

        int Lost(int row) // places from which one doesn't get there
        {
            var leading = new HashSet<(int, int)> { (0, row) };
            while (ways.Exists(way => leading.Contains(way.To) && leading.Add(way.From)))
            {
            }

            return swipes.Keys.Count(place => !leading.Contains(place));
        }
    }

    /// <summary>How much there is to think about in a section.</summary>
    /// <param name="Flaws">Traps, cells that nobody reaches, and special ones side by side.</param>
    /// <param name="Swipes">That lead out of it at least.</param>
    /// <param name="Risks">Places on that way at which a wrong swipe hurts.</param>
    /// <param name="Places">At which one can stop.</param>
    private readonly record struct Worth(int Flaws, int Swipes, int Risks, int Places, int Cells)
    {
        private const int MostBricks = 36; // or the stack would hide too much

        /// <param name="share">Of all levels that lie behind the player.</param>
        public float Sum(float share) => (-5 * Flaws) + (-3 * MathF.Abs(Swipes - 4 - (5 * share))) + (2 * MathF.Min(Risks, 1 + (4 * share))) + (0.2f * Places) + (0.3f * MathF.Min(Cells, (2 * MostBricks) - Cells));

        public override string ToString() => $"{Swipes}/{Risks}/{Places}";
    }

    /// <summary>What a kind of sections is made of.</summary>
    private sealed record Idea(string Kind, int Width = 7, int Height = 9, int Dangers = 0, int Stops = 0, int Arrows = 0, int Corners = 0, int Teleporters = 0, int Pads = 0)
    {
        /// <summary>Whether there was room for all of it, and its far half is as full of ways as the near one.</summary>
        public bool IsIn(SectionPlan plan)
        {
            var farWays = plan.Lines[(Height / 2)..].Sum(static line => line.Count(static sign => sign != SectionPlan.Wall));
            return farWays >= Height * Width * 0.185f && CountOf("D") == Dangers && CountOf("*") == Stops && CountOf("R") == Pads && CountOf(SectionPlan.Arrows) == Arrows && CountOf(SectionPlan.Corners) == Corners && CountOf("T") == 2 * Teleporters;

            int CountOf(string signs) => plan.Lines.Sum(line => line.Count(signs.Contains));
        }
    }
}
