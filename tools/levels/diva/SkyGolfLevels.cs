using System.Globalization;
using System.Numerics;
using System.Text;
using Diva;
using Engine;
using MiniGames.Tests;
using MiniGames.Tests.Diva;

namespace Levels;

/// <summary>
/// Builds further islands of Sky Golf out of short plans, and chains islands to levels. With "shots", it seeks a good shot for each
/// of those islands instead; the <see cref="Golfer"/> who plays the levels in the tests has to know it. With "straight", it tells which
/// islands ask for no thought.
/// </summary>
internal sealed class SkyGolfLevels : LevelMaker
{
    private const string Folder = "content/casualgame/diva/";
    private const int First = 13;
    private const int Last = 48;
    private const int Easy = 10; // so many islands don't come back
    private const float Near = -4.6f;
    private const float Side = 3.6f;
    private const float Thick = 0.4f;
    private const float Rim = 0.75f; // of the lawn, outside the walls

    private static readonly Plan[] plans =
    [
        new(22, "A door that swells shut and shrinks: wait for it.", 6, 8.4f, [new(-3.6f, 1.8f, -1.8f), new(1.8f, 1.8f, 3.6f), new(-1.8f, 1.8f, 1.8f) { Swells = 2.2f }]),
        new(34, "A lane leads to the hole.", 6, 8.4f, [new(-3.4f, 2.4f, 1) { Angle = 90 }, new(-1, 2.4f, 3.4f) { Angle = 90 }]),
        new(23, "Two red posts swell until they nearly meet. One of them stands before the hole.", 6.4f, 8.4f, [new(-3.5f, 1.6f, -0.3f) { Kind = "Death", Swells = 1.5f }, new(0.1f, 1.6f, 3.5f) { Kind = "Death", Swells = 1.5f }]) { HoleX = 1.8f },
        new(35, "A white wedge throws the ball aside: round it.", 6.2f, 8.4f, [new(-1.7f, 2, 0.1f) { Angle = -40 }, new(-0.1f, 2, 1.7f) { Angle = 40 }]),
        new(24, "A red post swells in the middle: round it.", 6.4f, 8.4f, [new(-1.4f, 2, 1.4f) { Kind = "Death", Swells = 2.2f }]),
        new(36, "Red posts to weave through.", 6.4f, 8.4f, [
            new(-0.5f, 0, 0.5f) { Kind = "Death" }, new(-2.2f, 2, -1.2f) { Kind = "Death" }, new(1.2f, 2, 2.2f) { Kind = "Death" }, new(-0.5f, 4, 0.5f) { Kind = "Death" }]),
        new(25, "The hole lies in a corner behind a wall: off the side.", 6, 8.4f, [new(-1.2f, 2.6f, 3.6f)]) { HoleX = 2 },
        new(37, "The hole lies in a corner behind a wall, and a slanting one leads there.", 6.4f, 8.4f, [new(-0.5f, 1.6f, 3.6f), new(-3.9f, 6, -1.1f) { Angle = -45 }]) { HoleX = 2 },
        new(26, "Two bars turn against each other: wait until they open.", 6.6f, 8.6f, [new(-3.1f, 1.4f, -0.1f) { Turns = 6 }, new(0.1f, 1.4f, 3.1f) { Turns = -6 }]) { HoleX = 1.5f },
        new(38, "A mill with four wings.", 6.6f, 8.4f, [new(-1.6f, 1.8f, 1.6f) { Turns = 9 }, new(-1.6f, 1.8f, 1.6f) { Turns = 9, Angle = 90 }]),
        new(27, "A gate slides before a red door that swells.", 6.4f, 8.4f, [
            new(-0.8f, 0.2f, 0.8f) { Slides = 4, Seconds = 1.6f }, new(-1.2f, 3.2f, 1.2f) { Kind = "Death", Swells = 2 }]),
        new(39, "Three gates slide, each at its own speed.", 6.4f, 8.4f, [
            new(-0.6f, -0.4f, 0.6f) { Slides = 3.6f, Seconds = 1.3f }, new(-0.6f, 1.7f, 0.6f) { Slides = -3.6f, Seconds = 1.7f }, new(-0.6f, 3.8f, 0.6f) { Slides = 3.6f, Seconds = 2.1f }]),
        new(28, "Green walls on both sides of a red middle.", 6.2f, 8.4f, [new(-1.6f, 1.4f, 1.6f) { Kind = "Death" }, new(-3.2f, 3.4f, -2.2f) { Kind = "Bounce" }, new(2.2f, 3.4f, 3.2f) { Kind = "Bounce" }]),
        new(40, "Green slopes throw the ball back into the middle.", 6.2f, 8.4f, [
            new(-3.9f, 2.6f, -2.1f) { Kind = "Bounce", Angle = -50 }, new(2.1f, 2.6f, 3.9f) { Kind = "Bounce", Angle = 50 }, new(-0.4f, 1, 0.4f)]) { HoleX = 1.4f },
        new(29, "A hole to the left, and a red bar that turns before it.", 6.2f, 8.4f, [new(-1.7f, 2, 1.7f) { Kind = "Death", Turns = 7 }]) { HoleX = -1.8f },
        new(41, "A pocket that is open at the back.", 4.4f, 8.4f, [new(-1.5f, 2.9f, 1.5f), new(-2.7f, 4, -0.3f) { Angle = 90 }, new(0.3f, 4, 2.7f) { Angle = 90 }]),
        new(30, "A door that swells right before the ball, and a red post behind it.", 6.2f, 8.4f, [new(-1.5f, -0.6f, 1.5f) { Swells = 1.5f }, new(-0.6f, 3, 0.6f) { Kind = "Death" }]),
        new(42, "Off the side wall into a gap between red ones, past a gate that slides.", 6.6f, 8.6f, [
            new(0.2f, 0.2f, 1.2f) { Slides = 3, Seconds = 1.8f }, new(-3.6f, 3.4f, 0.6f) { Kind = "Death", Angle = -12 }, new(2.8f, 3.4f, 3.6f) { Kind = "Death" }]),
        new(31, "Two red gates slide against each other.", 6.4f, 8.4f, [
            new(-1.6f, 0.4f, 0) { Kind = "Death", Slides = 3, Seconds = 1.6f }, new(0, 3, 1.6f) { Kind = "Death", Slides = -3, Seconds = 1.6f }]),
        new(43, "A mill with red wings beside a white wall.", 6.4f, 8.4f, [
            new(-3.6f, 1.6f, -0.9f), new(-0.2f, 3.2f, 2.6f) { Kind = "Death", Turns = 8 }, new(-0.2f, 3.2f, 2.6f) { Kind = "Death", Turns = 8, Angle = 90 }]) { HoleX = -1.8f },
        new(32, "A staircase of walls, open to the left, then to the right.", 6.6f, 8.6f, [new(-0.9f, -0.8f, 3.6f), new(-3.6f, 2.6f, 0.9f)]) { HoleX = -1.2f },
        new(44, "Two lanes: the red post swells in the short one.", 6.4f, 8.4f, [new(-1.5f, 2.1f, 1.5f) { Angle = 90 }, new(0.2f, 2, 3.4f) { Kind = "Death", Swells = 1.8f }, new(-3.6f, -0.4f, -2.7f)]) { HoleX = 1.1f },
        new(33, "A red post swells between green walls.", 6.4f, 8.4f, [new(-1.4f, 2.4f, 1.4f) { Kind = "Death", Swells = 1.6f }, new(-3.2f, 4.8f, -2.4f) { Kind = "Bounce" }, new(2.4f, 4.8f, 3.2f) { Kind = "Bounce" }]),
        new(45, "Red below, red above, and a gate between them: off the side wall.", 6.4f, 8.6f, [
            new(-3.6f, 0.2f, -1.5f) { Kind = "Death" }, new(-1, 2.2f, 1) { Slides = 3, Seconds = 1.8f }, new(-0.8f, 4, 3.6f) { Kind = "Death" }]) { Start = new(2.4f, -3.2f) },
        new(46, "Round the corner, past a red gate: the slanting wall sends the ball there.", 6.2f, 8.4f, [new(-2.2f, 1, -1.4f) { Kind = "Death", Slides = 2.4f, Seconds = 1.5f }]) {
            HoleX = 1.9f, Start = new(-1.8f, -3.2f),
            Corners = [new(-3.6f, -4.6f), new(0, -4.6f), new(0, 2.6f), new(3.6f, 2.6f, "Death"), new(3.6f, 8.4f), new(-0.4f, 8.4f, "Follow"), new(-3.6f, 5.2f)],
        },
        new(47, "A gap at the side, and a red mill turns before it.", 6.4f, 8.4f, [new(-3.6f, 3.4f, 0.7f), new(2.9f, 3.4f, 3.6f), new(0.5f, 0.9f, 2.9f) { Kind = "Death", Turns = 4.6f }]),
        new(48, "Two slanting walls lead round two corners, away from the red.", 7, 8.4f, []) {
            HoleX = 2.2f, Start = new(-2.2f, -3.2f),
            Corners = [new(-3.6f, -4.6f), new(-0.8f, -4.6f, "Death"), new(-0.8f, 1), new(1.4f, 1, "Follow"), new(3.6f, 3.2f), new(3.6f, 8.4f), new(0.8f, 8.4f), new(0.8f, 4.2f), new(-1.4f, 4.2f, "Follow"), new(-3.6f, 2)],
        },
        new(49, "A narrow lane, and the hole behind its red wall: off the white one.", 7, 8.4f, []) {
            HoleX = -1.8f, Start = new(-1.4f, -3.3f),
            Corners = [new(-2.8f, -4.6f), new(2.8f, -4.6f), new(2.8f, -1.6f), new(1.7f, -0.6f), new(1.7f, 3.2f), new(2.8f, 4.2f), new(2.8f, 8.4f), new(-2.8f, 8.4f), new(-2.8f, 4.2f), new(-1.7f, 3.2f, "Death"), new(-1.7f, -0.6f), new(-2.8f, -1.6f)],
        },
        new(50, "Red doors that open and close.", 6.4f, 8.4f, [
            new(-2.9f, 2, -0.35f) { Kind = "Death", Slides = 1, Seconds = 1.1f }, new(0.35f, 2, 2.9f) { Kind = "Death", Slides = -1, Seconds = 1.1f }]),
        new(51, "A cut stone: its sides lead round the red.", 6.4f, 8.4f, [new(-1.7f, 2.2f, 1.7f) { Kind = "Death" }]) {
            Corners = [new(-1.6f, -4.6f), new(1.6f, -4.6f), new(3.6f, -0.6f, "Follow"), new(3.6f, 4.2f), new(1.6f, 8.4f), new(-1.6f, 8.4f), new(-3.6f, 4.2f, "Follow"), new(-3.6f, -0.6f)],
        },
        new(52, "Towards the player, past a red bar that turns.", -2.4f, 8.4f, [new(-1.7f, 1.6f, 1.7f) { Kind = "Death", Turns = 4.6f }]) { HoleX = -1.6f, Start = new(1.6f, 5.6f), Flag = -1.05f },
        new(53, "Up one side and down the other, past a red gate that slides.", 0.4f, 8.4f, [new(-3.1f, 1.9f, 3.5f) { Angle = 90 }, new(1.6f, 3, 2.2f) { Kind = "Death", Slides = 2.2f, Seconds = 1.6f }]) {
            HoleX = 1.9f, Start = new(-1.8f, -3.2f), Flag = 1.05f,
            Corners = [new(-3.6f, -4.6f), new(0.2f, -4.6f), new(0.2f, -1.4f), new(3.6f, -1.4f), new(3.6f, 5.4f, "Follow"), new(0.6f, 8.4f, "Follow"), new(-0.6f, 8.4f, "Follow"), new(-3.6f, 5.4f)],
        },
        new(54, "A waist with a gate, and the hole right behind its corner.", 6.6f, 8.4f, [new(-0.6f, 2, 0.6f) { Slides = 2.6f, Seconds = 1.7f }]) {
            HoleX = 2.2f, Start = new(2.6f, -3.2f),
            Corners = [new(-3.6f, -4.6f), new(3.6f, -4.6f), new(3.6f, -0.4f), new(1.9f, 1.2f), new(1.9f, 2.8f), new(3.6f, 4.4f), new(3.6f, 8.4f), new(-3.6f, 8.4f), new(-3.6f, 4.4f), new(-1.9f, 2.8f), new(-1.9f, 1.2f), new(-3.6f, -0.4f)],
        },
        new(55, "Round red walls on both sides: off the white one.", 7, 8.4f, [
            new(-3.6f, -0.6f, -1.2f) { Kind = "Death" }, new(0.1f, 2, 1.5f) { Kind = "Death" }, new(-3.6f, 4.4f, 0.3f) { Kind = "Death" }]) { Start = new(-1, -3.2f) },
        new(56, "Red posts guard the hole, and go round. A wall stands before it, a green one behind it.", 4, 8.4f, [
            new(-2.2f, 3.9f, -0.9f) { Kind = "Death", Turns = 5, Angle = 90 }, new(0.9f, 3.9f, 2.2f) { Kind = "Death", Turns = -5, Angle = 90 }, new(-0.8f, 1.2f, 0.8f), new(-1.6f, 6.4f, 1.6f) { Kind = "Bounce" }]),
        new(57, "Past a red gate that slides, and off the green wall behind the red one.", 6.2f, 8.4f, [
            new(-3.6f, 4, 1.6f) { Kind = "Death" }, new(1.6f, 6.4f, 3.8f) { Kind = "Bounce", Angle = 45 }, new(0.7f, 0.6f, 2.3f) { Kind = "Death", Slides = 2.2f, Seconds = 1.1f }]) { HoleX = -1.6f, Start = new(2.5f, -3.2f) },
        new(58, "Off both side walls, one after the other.", 6.6f, 8.4f, [new(-3.6f, 1.1f, -1.8f) { Kind = "Death" }, new(-0.7f, 3.3f, 3.6f) { Kind = "Death" }]),
    ];

    /// <summary>All islands, the easiest first. Among the easy ones are those that always fall to a full shot straight at the hole.</summary>
    private static readonly int[] order = [
        1, 34, 2, 6, 17, 19, 20, 9, 4, 11, 48, 23, 30, 38, 5, 26, 3, 51, 24, 35, 15, 21, 10, 31, 39, 40, 27, 49, 33, 56,
        50, 13, 37, 29, 12, 44, 46, 25, 52, 57, 16, 36, 55, 18, 41, 45, 32, 14, 54, 53, 42, 8, 22, 28, 7, 47, 43, 58,
    ];

    public override string Game => "diva";

    public override void Make(string[] arguments)
    {
        if (arguments is [("shots" or "straight") and var what, .. var wanted])
        {
            foreach (var part in wanted.Length == 0 ? order : wanted.Select(static part => int.Parse(part, CultureInfo.InvariantCulture)))
                (what == "shots" ? SeekShot : (Action<int>)TryStraight)(part);
            return;
        }

        foreach (var plan in plans)
        {
            File.WriteAllText($"{Folder}parts/part-{plan.Number}.solid", plan.Look());
            File.WriteAllText($"{Folder}parts/fragment-{plan.Number}.template", plan.Template());
        }

        var last = new Dictionary<int, int>();
        for (var level = 1; level <= Last; level++)
        {
            var file = $"{Folder}levels/{level}.csv";
            if (level >= First)
                File.WriteAllLines(file, [$"The parts of level {level} from top to bottom", "fragment", .. Chain(level, last).Select(static part => part.ToString(CultureInfo.InvariantCulture))]);
            foreach (var part in File.ReadLines(file).Skip(2))
                last[int.Parse(part, CultureInfo.InvariantCulture)] = level;
        }
    }

    /// <summary>Two islands, later up to four: first one that is new, then some that are about as hard, and were longest away.</summary>
    /// <param name="last">The levels that have shown an island last.</param>
    private static List<int> Chain(int level, Dictionary<int, int> last)
    {
        var next = Array.FindIndex(order, part => !last.ContainsKey(part));
        var hardest = Math.Max(next >= 0 ? next : order.Length, 20);
        var known = order.Take(hardest + 4).Skip(Easy).Where(last.ContainsKey).TakeLast(14)
            .OrderBy(part => last[part]).Take((level < 16 ? 2 : level < 34 ? 3 : 4) - (next >= 0 ? 1 : 0))
            .OrderBy(static part => Array.IndexOf(order, part));
        return next >= 0 ? [order[next], .. known] : [.. known];
    }

    /// <summary>
    /// Tries shots of all kinds, and tells the one that forgives most: how often it goes in when the hand misses by some degrees and
    /// a moment, and how often any shot does. By both, the islands are put in order.
    /// </summary>
    private static void SeekShot(int part)
    {
        using var range = new DrivingRange(part);
        var moves = range.Moves;
        var all = (from time in moves ? Enumerable.Range(0, 8) : [0] from angle in Enumerable.Range(5, 36) from power in Enumerable.Range(0, 2)
            where !moves || (time + angle + power) % 2 == 0 select new Golfer.Shot(angle * 4, power == 0 ? 0.7f : 1, moves ? 2.2f + (time * 0.4f) : 0)).ToList();
        var good = all.Where(range.GoesIn).ToHashSet();
        var (best, careful) = good.OrderByDescending(shot => good.Count(other => MathF.Abs(other.Angle - shot.Angle) < 9 && MathF.Abs(other.At - shot.At) < 0.5f)).Take(4)
            .Select(shot => (Shot: shot, Careful: Missed(shot).Average(missed => range.GoesIn(missed) ? 1f : 0))).OrderByDescending(static one => one.Careful).FirstOrDefault();
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"[{part}] = new({best.Angle}, {best.Power}f, {best.At:0.0}f), // {careful:P0} of careful shots, {good.Count / (float)all.Count:P0} of all"));

        IEnumerable<Golfer.Shot> Missed(Golfer.Shot shot) =>
            from degrees in (float[])[-4.5f, -2.5f, -0.8f, 0.8f, 2.5f, 4.5f] from late in moves ? (float[])[-0.12f, 0, 0.12f] : [0] select shot with { Angle = shot.Angle + degrees, At = shot.At + late };
    }

    /// <summary>Tells how often the plainest shot goes in: at full strength, straight at the hole. What comes late should ask for more.</summary>
    private static void TryStraight(int part)
    {
        using var range = new DrivingRange(part);
        var shots = Enumerable.Range(0, range.Moves ? 12 : 1).SelectMany(time => new[] { -1.5f, 0, 1.5f }.Select(missed => new Golfer.Shot(range.Straight + missed, 1, 2.2f + (time * 0.3f))));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{part}: {shots.Average(shot => range.GoesIn(shot) ? 1f : 0):P0} of straight shots"));
    }

    // Plus 0, so that there is no -0.
    private static string Text(float number) => (MathF.Round(number, 3) + 0).ToString(CultureInfo.InvariantCulture);

    /// <summary>One island, to try shots on.</summary>
    private sealed class DrivingRange : IDisposable
    {
        private readonly PlayedLevel game = new PlayedLevel("diva", 1, isFilmed: false).Load();
        private readonly DivaLevelMgr levels = BraskGame.GetMgr<DivaLevelMgr>()!;
        private readonly Golfer golfer;

        public DrivingRange(int part)
        {
            golfer = new Golfer(game);
            BraskGame.GetMgr<ConfigMgr>()!.levelConfigs[1] = new DivaLevelConfig([part, 1]);
            Renew();
            var island = levels.curLevel!.levelParts[0];
            Moves = island.Find<CObjectPingPong>(In.AllChildren) != null || island.Find<CObjectRotate>(In.AllChildren) != null;
            var way = island.posEnd - island.posStart;
            Straight = MathF.Atan2(way.Z, way.X) * 180 / MathF.PI;
        }

        public bool Moves { get; }

        /// <summary>Where the hole lies, as the angle of a shot.</summary>
        public float Straight { get; }

        public bool GoesIn(Golfer.Shot shot)
        {
            var goesIn = golfer.TryHole(shot);
            if (goesIn || Moves)
                Renew();
            else
                levels.curLevel!.ball.ResetLife();
            return goesIn;
        }

        public void Dispose() => game.Dispose();

        private void Renew()
        {
            levels.LoadLevel(1);
            levels.StartRoutine(levels.GenLevel(1));
            golfer.Begin();
            game.Run(0.5f);
        }
    }

    /// <summary>A wall across the island, from left to right, with what it does.</summary>
    private sealed record Wall(float Left, float Z, float Right)
    {
        public string Kind { get; init; } = "Normal";

        /// <summary>Seconds to its full width, and the same back to nothing.</summary>
        public float Swells { get; init; }

        /// <summary>Seconds after the others of its kind.</summary>
        public float Late { get; init; }

        /// <summary>How far it slides, half to each side, and in which time.</summary>
        public float Slides { get; init; }
        public float Seconds { get; init; }

        /// <summary>Seconds for a turn; less than 0 for the other way.</summary>
        public float Turns { get; init; }

        /// <summary>How it lies at first, in degrees: its right end is nearer to the player if that is more than 0.</summary>
        public float Angle { get; init; }

        public float Middle => (Left + Right) / 2;
        public float Length => Right - Left;
    }

    /// <summary>A corner of an island. Its kind is that of the wall from here to the next one.</summary>
    private sealed record Corner(float X, float Z, string Kind = "Normal");

    /// <summary>An island with walls around it: four, if it has no corners of its own. They stand as against the clock.</summary>
    private sealed record Plan(int Number, string About, float HoleZ, float Far, Wall[] Walls)
    {
        public float HoleX { get; init; }

        public Vector2 Start { get; init; } = new(0, -3.2f);

        /// <summary>How far the flag stands from the hole, to the right.</summary>
        public float? Flag { get; init; }

        public Corner[] Corners { get; init; } = [new(-Side, Near), new(Side, Near), new(Side, Far), new(-Side, Far)];

        public string Look()
        {
            // Seen from the hole, and from below.
            var lawn = string.Join(" L", Lawn.Select(corner => $"{Text(HoleX - corner.X)} {Text(HoleZ - corner.Y)}"));
            var text = new StringBuilder($$"""
                {
                  "about": "{{About}} Walls one by one, so that each can flash.",
                  "colors": { "ground": "paper.light" },
                  "pieces": [
                    { "part": "DivaGround", "at": [{{Text(HoleX)}}, 0, {{Text(HoleZ)}}], "pieces": [
                      { "extrude": "M{{lawn}} Z M-0.75 0 A0.75 0.75 0 1 0 0.75 0 A0.75 0.75 0 1 0 -0.75 0 Z", "depth": 0.9, "bevel": 0.12, "turn": [90, 0, 0], "at": [0, -0.45, 0], "color": "ground" },
                      { "part": "HoleEdge", "pieces": [
                        { "torus": [0.78, 0.08], "color": "sun" },
                        { "lathe": [[0.69, 0.01], [0.81, 0.01], [0.81, -0.88], [0.69, -0.88], [0.69, 0.01]], "color": "ink.deep", "line": false },
                        { "cylinder": [0.75, 0.1], "at": [0, -0.86, 0], "color": "ink.deep", "line": false }
                      ] }
                    ] }
                """);
            foreach (var (name, x, z, turn, length, kind) in Around.Concat(Walls.Select(static (wall, i) => ($"piece-{i + 1}", wall.Middle, wall.Z, wall.Angle, wall.Length, wall.Kind))))
                text.Append($$""",{{"\n"}}    { "part": "{{name}}", "at": [{{Text(x)}}, 0.35, {{Text(z)}}], "rest": [0, {{Text(turn)}}, 0], "pieces": [{ {{Box(length, kind)}}, "color": "{{ColorOf(kind)}}" }] }""");
            return text.Append("\n  ]\n}\n").ToString();
        }

        public string Template()
        {
            var (changes, children) = (new StringBuilder(), new StringBuilder());
            foreach (var (name, _, _, _, length, kind) in Around)
                changes.Append($$"""{{"\n"}}        "{{name}}": { "layer": "L13", "DivaLevel_Wall": {{Does(kind)}}, "BoxCollider3D": { "Size": [{{Text(length)}}, 2, {{Text(Thick)}}] } },""");
            for (var i = 0; i < Walls.Length; i++)
            {
                var (wall, name) = (Walls[i], $"piece-{i + 1}");
                var moves = wall.Swells > 0 ? $$"""{ "ScaleOnOff": true, "XScaleOnOff": true, "time": {{Text(wall.Swells)}}, "ScaleStartTime": {{Text(wall.Late)}} }"""
                    : wall.Slides != 0 ? $$"""{ "PositionOnOff": true, "time": {{Text(wall.Seconds)}}, "startPos": "/{{name}}-from", "endPos": "/{{name}}-to" }""" : "";
                var does = moves != "" ? $"\"CObjectPingPong\": {moves}, " : wall.Turns != 0 ? $$"""{{"\""}}CObjectRotate": { "m_fYRotateSpeed": {{Text(-360 / wall.Turns)}} }, """ : "";
                var body = does != "" ? """ "Body3D": { "Type": "Kinematic" },""" : "";
                changes.Append($$"""{{"\n"}}        "{{name}}": { {{does}}"layer": "L13", "DivaLevel_Wall": {{Does(wall.Kind)}},{{body}} "BoxCollider3D": { "Size": [{{Text(wall.Length)}}, 2, {{Text(Thick)}}] } },""");
                if (wall.Slides != 0)
                    foreach (var (end, side) in new[] { ("from", -0.5f), ("to", 0.5f) })
                        children.Append($$"""{{"\n"}}        { "name": "{{name}}-{{end}}", "Transform": { "LocalPosition": [{{Text(wall.Middle + (side * wall.Slides))}}, 0.35, {{Text(wall.Z)}}] } },""");
            }

            return $$"""
                // The look of part-{{Number}}, with what the ball can touch.
                {
                    "namespace": "Diva",
                    "template": "casualgame/diva/parts/part-{{Number}}.template", "name": "Fragment{{Number}}",
                    "DivaBraskLevelPart": {},
                    "changes": {
                        "DivaGround": {
                            "layer": "L12", "MeshRenderer": { "Material": "casualgame/diva/art/ground.material" }, "MeshCollider3D": {},
                            "children": [{ "template": "casualgame/diva/art/hole.template" }],
                        },{{changes}}
                    },
                    "children": [
                        { "template": "casualgame/diva/parts/ball.template", "Transform": { "LocalPosition": [{{Text(Start.X)}}, 0.33, {{Text(Start.Y)}}] } },{{children}}
                        { "template": "common/solids/flag.template", "name": "Flag", "Transform": { "LocalPosition": [{{Text(HoleX + (Flag ?? (HoleX > 1.5f ? -1.05f : 1.05f)))}}, 0, {{Text(HoleZ + 0.75f)}}], "LocalScale": [1.35, 1.35, 1.35] } },
                    ],
                }

                """;
        }

        private IEnumerable<(string Name, float X, float Z, float Turn, float Length, string Kind)> Around => Corners.Select((from, i) =>
        {
            var to = Corners[(i + 1) % Corners.Length];
            var (x, z) = (to.X - from.X, to.Z - from.Z);
            return ($"wall-{i + 1}", (from.X + to.X) / 2, (from.Z + to.Z) / 2, -MathF.Atan2(z, x) * 180 / MathF.PI, MathF.Sqrt((x * x) + (z * z)) + Thick, from.Kind);
        });

        /// <summary>The corners, moved outwards by the rim.</summary>
        private IEnumerable<Vector2> Lawn => Corners.Select((corner, i) =>
        {
            var here = new Vector2(corner.X, corner.Z);
            var (before, after) = (Corners[(i + Corners.Length - 1) % Corners.Length], Corners[(i + 1) % Corners.Length]);
            var (first, second) = (Outwards(here - new Vector2(before.X, before.Z)), Outwards(new Vector2(after.X, after.Z) - here));
            return here + ((first + second) * Rim / (1 + Vector2.Dot(first, second)));
        });

        /// <summary>
        /// Of many walls, each has fewer triangles: what is small has them, and is made larger. Coloured ones are a little larger than
        /// white ones, which they cover at corners.
        /// </summary>
        private string Box(float length, string kind) => Corners.Length == 4 ? $"\"box\": [{Text(length)}, 0.7, {Text(Thick)}], \"bevel\": 0.14{(kind == "Normal" ? "" : ", \"scale\": [1.01]")}"
            : $"\"box\": [{Text(length / 4)}, 0.175, {Text(Thick / 4)}], \"scale\": [{(kind == "Normal" ? "4" : "4.04")}], \"bevel\": 0.035";

        private static Vector2 Outwards(Vector2 wall) => Vector2.Normalize(new Vector2(wall.Y, -wall.X));

        private static string ColorOf(string kind) => kind switch { "Death" => "berry", "Bounce" => "leaf", "Follow" => "aqua.light", _ => "paper.light" };

        private static string Does(string kind) => kind switch { "Normal" => "{}", "Follow" => """{ "follow": true }""", _ => $$"""{ "wallType": "{{kind}}" }""" };
    }
}
