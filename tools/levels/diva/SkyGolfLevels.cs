using System.Globalization;
using System.Text;
using Diva;
using MiniGames.Tests;
using MiniGames.Tests.Diva;

namespace Levels;

/// <summary>
/// Builds further islands of Sky Golf out of short plans, and chains islands to levels. With "shots", it seeks a good shot for each
/// of those islands instead; the <see cref="Golfer"/> who plays the levels in the tests has to know it.
/// </summary>
internal sealed class SkyGolfLevels : LevelMaker
{
    private const string Folder = "content/casualgame/diva/";
    private const int First = 13;
    private const int Last = 48;
    private const float Near = -4.6f;
    private const float Side = 3.6f;
    private const float Thick = 0.4f;
    private const float Rim = 0.75f; // of the lawn, outside the walls

    private static readonly Plan[] plans =
    [
        new(22, "A door that swells shut and shrinks: wait for it.", 6, 8.4f, [new(-3.6f, 1.8f, -1.8f), new(1.8f, 1.8f, 3.6f), new(-1.8f, 1.8f, 1.8f) { Swells = 2.2f }]),
        new(34, "A lane leads to the hole.", 6, 8.4f, [new(-3.4f, 2.4f, 1) { Angle = 90 }, new(-1, 2.4f, 3.4f) { Angle = 90 }]),
        new(23, "Two red posts swell at the sides, and leave the middle.", 6.4f, 8.4f, [new(-3.4f, 1.6f, -0.8f) { Kind = "Death", Swells = 1.5f }, new(0.8f, 1.6f, 3.4f) { Kind = "Death", Swells = 1.5f }]),
        new(35, "A white wedge throws the ball aside: round it.", 6.2f, 8.4f, [new(-1.7f, 2, 0.1f) { Angle = -40 }, new(-0.1f, 2, 1.7f) { Angle = 40 }]),
        new(24, "A red post swells in the middle: round it.", 6.4f, 8.4f, [new(-1.4f, 2, 1.4f) { Kind = "Death", Swells = 2.2f }]),
        new(36, "Red posts to weave through.", 6.4f, 8.4f, [
            new(-0.5f, 0, 0.5f) { Kind = "Death" }, new(-2.2f, 2, -1.2f) { Kind = "Death" }, new(1.2f, 2, 2.2f) { Kind = "Death" }, new(-0.5f, 4, 0.5f) { Kind = "Death" }]),
        new(25, "The hole lies in a corner behind a wall: off the side.", 6, 8.4f, [new(-1.2f, 2.6f, 3.6f)]) { HoleX = 2 },
        new(37, "The hole lies in a corner, and a slanting wall leads there.", 6.4f, 8.4f, [new(-3, 0.6f, 0.6f), new(-3.9f, 6, -1.1f) { Angle = -45 }]) { HoleX = 2 },
        new(26, "Two bars turn against each other, and leave a narrow way.", 6.6f, 8.6f, [new(-3, 1.4f, -0.6f) { Turns = 6 }, new(0.6f, 1.4f, 3) { Turns = -6 }]),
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
        new(42, "A gate slides before a red funnel.", 6.6f, 8.6f, [
            new(-0.5f, 0.2f, 0.5f) { Slides = 4.4f, Seconds = 1.8f }, new(-3.7f, 2.6f, -0.8f) { Kind = "Death", Angle = -30 }, new(0.8f, 2.6f, 3.7f) { Kind = "Death", Angle = 30 }]),
        new(31, "Two red gates slide against each other.", 6.4f, 8.4f, [
            new(-1.6f, 0.4f, 0) { Kind = "Death", Slides = 3, Seconds = 1.6f }, new(0, 3, 1.6f) { Kind = "Death", Slides = -3, Seconds = 1.6f }]),
        new(43, "A mill with red wings beside a white wall.", 6.4f, 8.4f, [
            new(-3.6f, 1.6f, -0.9f), new(-0.2f, 3.2f, 2.6f) { Kind = "Death", Turns = 8 }, new(-0.2f, 3.2f, 2.6f) { Kind = "Death", Turns = 8, Angle = 90 }]) { HoleX = -1.8f },
        new(32, "A staircase of walls, open to the left, then to the right.", 6.6f, 8.6f, [new(-1.6f, -0.8f, 3.6f), new(-3.6f, 2.6f, 1.6f)]) { HoleX = -1.2f },
        new(44, "Two lanes: the red post swells in the short one.", 6.4f, 8.4f, [new(-2, 1.6f, 2) { Angle = 90 }, new(0.6f, 2, 3.2f) { Kind = "Death", Swells = 1.8f }, new(-3.6f, -0.4f, -2.7f)]) { HoleX = 1.6f },
        new(33, "A red post swells between green walls.", 6.4f, 8.4f, [new(-1.4f, 2.4f, 1.4f) { Kind = "Death", Swells = 1.6f }, new(-3.2f, 4.8f, -2.4f) { Kind = "Bounce" }, new(2.4f, 4.8f, 3.2f) { Kind = "Bounce" }]),
        new(45, "Red above, red below, and a gate between them.", 6.4f, 8.6f, [
            new(-3.6f, 0.2f, -0.9f) { Kind = "Death" }, new(-1, 2.2f, 1) { Slides = 4.4f, Seconds = 1.8f }, new(0.9f, 4, 3.6f) { Kind = "Death" }]),
    ];

    /// <summary>All islands, the easiest first.</summary>
    private static readonly int[] order = [
        1, 2, 10, 34, 6, 11, 3, 22, 35, 16, 17, 23, 25, 36, 8, 20, 37, 12, 4, 38, 13, 28, 40, 9, 26, 24, 39, 30, 19, 29, 41, 18, 21, 42, 5, 32, 43, 31, 27, 7, 44, 14, 33, 45, 15,
    ];

    public override string Game => "diva";

    public override void Make(string[] arguments)
    {
        if (arguments is ["shots", .. var wanted])
        {
            foreach (var plan in plans)
                if (wanted.Length == 0 || wanted.Contains(plan.Number.ToString(CultureInfo.InvariantCulture)))
                    SeekShot(plan.Number);
            return;
        }

        foreach (var plan in plans)
        {
            File.WriteAllText($"{Folder}parts/part-{plan.Number}.solid", plan.Look());
            File.WriteAllText($"{Folder}parts/fragment-{plan.Number}.template", plan.Template());
        }

        var last = new Dictionary<int, int>();
        for (var level = First; level <= Last; level++)
            File.WriteAllLines($"{Folder}levels/{level}.csv", [$"The parts of level {level} from top to bottom", "fragment", .. Chain(level, last).Select(static part => part.ToString(CultureInfo.InvariantCulture))]);
    }

    /// <summary>
    /// Two islands, later up to four, that become harder from one to the next, and from level to level. Two levels of three begin with
    /// an island that is new; the others come back as seldom as they can.
    /// </summary>
    private static List<int> Chain(int level, Dictionary<int, int> last)
    {
        var share = (level - First) / (float)(Last - First);
        var known = plans.Take(NewestIn(level)).Select(static plan => plan.Number).Concat(Enumerable.Range(2, 20)).ToHashSet();
        var hardest = 12 + (int)(share * (order.Length - 12));
        var isNew = (level - First) % 3 < 2;
        var parts = order.Take(hardest).Skip(Math.Max(hardest - 26, 0)).Where(known.Contains)
            .OrderBy(part => last.GetValueOrDefault(part)).ThenByDescending(static part => Array.IndexOf(order, part))
            .Take((level < 16 ? 2 : level < 34 ? 3 : 4) - (isNew ? 1 : 0))
            .OrderBy(static part => Array.IndexOf(order, part)).ToList();
        if (isNew)
            parts.Insert(0, plans[NewestIn(level)].Number);
        foreach (var part in parts)
            last[part] = level;
        return parts;
    }

    /// <returns>How many of the new islands earlier levels have shown.</returns>
    private static int NewestIn(int level) => ((level - First) / 3 * 2) + Math.Min((level - First) % 3, 2);

    /// <summary>The shot that forgives most: others beside it, and a little later, must go in too.</summary>
    private static void SeekShot(int part)
    {
        using var game = new PlayedLevel("diva", 1, isFilmed: false).Load();
        var golfer = new Golfer(game);
        var levels = BraskGame.GetMgr<DivaLevelMgr>()!;
        BraskGame.GetMgr<ConfigMgr>()!.levelConfigs[1] = new DivaLevelConfig([part, 1]);
        Renew();
        var good = new List<Golfer.Shot>();
        var tries = 0;
        foreach (var wait in (float[])[0, 0.7f, 1.4f])
            for (var angle = good.Count > 3 ? 180 : 20; angle <= 160; angle += 4) // where nothing moves, once is enough
                foreach (var power in (float[])[0.7f, 1])
                    if (new Golfer.Shot(angle, power, wait) is var shot && IsGood(shot))
                        good.Add(shot);
        var share = good.Count / (float)tries;
        var best = good.Select(shot => (Shot: shot, Worth: Forgives(shot))).OrderByDescending(static one => one.Worth).FirstOrDefault();
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"[{part}] = new({best.Shot.Angle}, {best.Shot.Power}f, {best.Shot.Wait}f), // forgives {best.Worth} of 5, and {share:P0} of all go in"));

        int Forgives(Golfer.Shot shot) => ((Golfer.Shot[])[shot with { Angle = shot.Angle - 2 }, shot with { Angle = shot.Angle + 2 }, shot with { Wait = shot.Wait + 0.2f }, shot with { Wait = shot.Wait + 0.4f }, shot]).Count(IsGood);

        bool IsGood(Golfer.Shot shot)
        {
            tries++;
            if (!golfer.TryHole(shot))
            {
                levels.curLevel!.ball.ResetLife();
                game.Run(0.5f);
                return false;
            }

            Renew();
            return true;
        }

        void Renew()
        {
            levels.LoadLevel(1);
            levels.StartRoutine(levels.GenLevel(1));
            game.Run(0.5f);
        }
    }

    private static string Text(float number) => MathF.Round(number, 3).ToString(CultureInfo.InvariantCulture);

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
        public string Color => Kind switch { "Death" => "berry", "Bounce" => "leaf", _ => "paper.light" };
    }

    /// <summary>An island with four walls around it.</summary>
    private sealed record Plan(int Number, string About, float HoleZ, float Far, Wall[] Walls)
    {
        public float HoleX { get; init; }

        public string Look()
        {
            // Seen from the hole, and from below.
            var (left, right, near, far) = (Text(HoleX - Side - Rim), Text(HoleX + Side + Rim), Text(HoleZ - Near + Rim), Text(HoleZ - Far - Rim));
            var text = new StringBuilder($$"""
                {
                  "about": "{{About}} Walls one by one, so that each can flash.",
                  "colors": { "ground": "paper.light" },
                  "pieces": [
                    { "part": "DivaGround", "at": [{{Text(HoleX)}}, 0, {{Text(HoleZ)}}], "pieces": [
                      { "extrude": "M{{right}} {{near}} L{{left}} {{near}} L{{left}} {{far}} L{{right}} {{far}} Z M-0.75 0 A0.75 0.75 0 1 0 0.75 0 A0.75 0.75 0 1 0 -0.75 0 Z", "depth": 0.9, "bevel": 0.12, "turn": [90, 0, 0], "at": [0, -0.45, 0], "color": "ground" },
                      { "part": "HoleEdge", "pieces": [
                        { "torus": [0.78, 0.08], "color": "sun" },
                        { "lathe": [[0.69, 0.01], [0.81, 0.01], [0.81, -0.88], [0.69, -0.88], [0.69, 0.01]], "color": "ink.deep", "line": false },
                        { "cylinder": [0.75, 0.1], "at": [0, -0.86, 0], "color": "ink.deep", "line": false }
                      ] }
                    ] }
                """);
            foreach (var (name, x, z, turn, length, color) in Around.Concat(Walls.Select(static (wall, i) => ($"piece-{i + 1}", wall.Middle, wall.Z, wall.Angle, wall.Length, wall.Color))))
                text.Append($$""",{{"\n"}}    { "part": "{{name}}", "at": [{{Text(x)}}, 0.35, {{Text(z)}}], "rest": [0, {{Text(turn)}}, 0], "pieces": [{ "box": [{{Text(length)}}, 0.7, {{Text(Thick)}}], "bevel": 0.14, "color": "{{color}}" }] }""");
            return text.Append("\n  ]\n}\n").ToString();
        }

        public string Template()
        {
            var (changes, children) = (new StringBuilder(), new StringBuilder());
            foreach (var (name, _, _, _, length, _) in Around)
                changes.Append($$"""{{"\n"}}        "{{name}}": { "layer": "L13", "DivaLevel_Wall": {}, "BoxCollider3D": { "Size": [{{Text(length)}}, 2, {{Text(Thick)}}] } },""");
            for (var i = 0; i < Walls.Length; i++)
            {
                var (wall, name) = (Walls[i], $"piece-{i + 1}");
                var moves = wall.Swells > 0 ? $$"""{ "ScaleOnOff": true, "XScaleOnOff": true, "time": {{Text(wall.Swells)}}, "ScaleStartTime": {{Text(wall.Late)}} }"""
                    : wall.Slides != 0 ? $$"""{ "PositionOnOff": true, "time": {{Text(wall.Seconds)}}, "startPos": "/{{name}}-from", "endPos": "/{{name}}-to" }""" : "";
                var does = moves != "" ? $"\"CObjectPingPong\": {moves}, " : wall.Turns != 0 ? $$"""{{"\""}}CObjectRotate": { "m_fYRotateSpeed": {{Text(-360 / wall.Turns)}} }, """ : "";
                var body = does != "" ? """ "Body3D": { "Type": "Kinematic" },""" : "";
                var kind = wall.Kind == "Normal" ? "{}" : $$"""{ "wallType": "{{wall.Kind}}" }""";
                changes.Append($$"""{{"\n"}}        "{{name}}": { {{does}}"layer": "L13", "DivaLevel_Wall": {{kind}},{{body}} "BoxCollider3D": { "Size": [{{Text(wall.Length)}}, 2, {{Text(Thick)}}] } },""");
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
                        { "template": "casualgame/diva/parts/ball.template", "Transform": { "LocalPosition": [0, 0.33, -3.2] } },{{children}}
                        { "template": "common/solids/flag.template", "name": "Flag", "Transform": { "LocalPosition": [{{Text(HoleX + 1.05f)}}, 0, {{Text(HoleZ + 0.75f)}}], "LocalScale": [1.35, 1.35, 1.35] } },
                    ],
                }

                """;
        }

        private IEnumerable<(string Name, float X, float Z, float Turn, float Length, string Color)> Around
        {
            get
            {
                var (middle, length) = ((Near + Far) / 2, Far - Near + Thick);
                yield return ("wall-1", 0, Near, 0, (2 * Side) + Thick, "paper.light");
                yield return ("wall-2", Side, middle, -90, length, "paper.light");
                yield return ("wall-3", 0, Far, -180, (2 * Side) + Thick, "paper.light");
                yield return ("wall-4", -Side, middle, 90, length, "paper.light");
            }
        }
    }
}
