using System.Globalization;
using System.Numerics;
using System.Text;
using MiniGames.Tests.RocketAim;

namespace Levels;

/// <summary>
/// Builds towers for the bazooka out of small ideas. Players who shoot at random try each of them: it keeps what they win now and
/// then, later ever more seldom, and notes how. Arguments: the first and the last level to make anew.
/// </summary>
internal sealed class RocketAimMaker : LevelMaker
{
    private const string Folder = "content/casualgame/rocketaim/template/level/";
    private const int Candidates = 10; // for each level
    private const int Players = 24;
    private const int Trial = 10000; // the number of the first candidate

    private static readonly string[] places = ["playroom", "beach", "hall"];
    private static readonly string[] paints = ["sun", "tang", "rose", "leaf"];

    public override string Game => "rocketaim";

    public override void Make(string[] arguments)
    {
        var (first, last) = (int.Parse(arguments[0]), int.Parse(arguments[1]));
        var texts = new List<string>();
        for (var i = 0; i < (last - first + 1) * Candidates; i++)
        {
            texts.Add(new Tower(first + (i / Candidates), new Random((first * 1000) + i)).Build());
            File.WriteAllText($"{Folder}{Trial + i}.template", texts[i].Replace("SOLUTION", ""));
        }

        for (var level = first; level <= last; level++)
        {
            var start = (level - first) * Candidates;
            var best = Enumerable.Range(start, Candidates).Select(i => (Text: texts[i], Try: TryOut(Trial + i, level))).FirstOrDefault(static one => one.Try != null);
            Console.WriteLine($"{level}: {best.Try ?? "none"}");
            if (best.Try != null)
                File.WriteAllText($"{Folder}{level}.template", best.Text.Replace("SOLUTION", best.Try));
        }

        for (var i = 0; i < texts.Count; i++)
            File.Delete($"{Folder}{Trial + i}.template");
    }

    /// <returns>The shots of somebody who has won, if neither nobody nor too many have.</returns>
    private static string? TryOut(int candidate, int level)
    {
        var most = level < 21 ? 9 : level < 36 ? 6 : 4;
        var chance = new Random(candidate);
        var won = 0;
        Vector2[]? best = null;
        for (var i = 0; i < Players && won <= most; i++)
        {
            var shots = Enumerable.Range(0, 3).Select(_ => new Vector2(chance.Next(24, 70) * 10, chance.Next(26, 105) * 10)).ToArray();
            var (hasWon, count) = Shooter.Play(candidate, shots);
            won += hasWon ? 1 : 0;
            if (hasWon && (best == null || count < best.Length))
                best = shots[..count];
        }

        return best != null && won <= most ? string.Join(", ", LeaveOutMisses(candidate, best).Select(static shot => $"[{shot.X:0}, {shot.Y:0}]")) : null;
    }

    private static Vector2[] LeaveOutMisses(int level, Vector2[] shots)
    {
        for (var i = shots.Length - 1; i >= 0 && shots.Length > 1; i--)
        {
            Vector2[] others = [.. shots[..i], .. shots[(i + 1)..]];
            if (Shooter.Play(level, others).Won)
                shots = others;
        }

        return shots;
    }

    /// <summary>A front, and two groups with foes behind it.</summary>
    private sealed class Tower(int level, Random chance)
    {
        private readonly StringBuilder rocks = new();
        private readonly StringBuilder items = new();
        private readonly StringBuilder foes = new();

        public string Build()
        {
            Front(chance.Next(level < 20 ? 4 : 3));
            Group(1.25f);
            Group(3.15f);
            return $$"""
                {
                    "namespace": "RocketAim",
                    "template": "casualgame/rocketaim/template/stage.template",
                    "children": [{ "template": "casualgame/rocketaim/template/places/{{places[level / 3 % places.Length]}}.template" }],
                    "changes": {
                        "Player": { "Player": { "solution": [SOLUTION] } },
                        "Fixed": { "children": [
                {{rocks}}        ] },
                        "Items": { "children": [
                {{items}}        ] },
                        "Enemies": { "children": [
                {{foes}}        ] },
                    },
                }

                """;
        }

        private void Front(int kind)
        {
            if (kind == 0)
                Pile(-0.35f, chance.Next(2, 4), "stone");
            else if (kind == 1)
                Add(rocks, "rock", -0.35f, 0, 0.6f, chance.Next(3, 7) * 0.5f);
            else if (kind == 2)
                Add(rocks, "jelly", -0.35f, 0, 0.7f, chance.Next(2, 6) * 0.5f);
        }

        private void Group(float x)
        {
            switch (chance.Next(level < 21 ? 4 : 6))
            {
                case 0: // on a column
                    var column = chance.Next(1, 7) * 0.6f;
                    Add(rocks, "rock", x, 0, 1.2f, column);
                    Foe(x, column);
                    break;
                case 1: // on a roof, and perhaps below it
                    var roof = Frame(x, 0);
                    Foe(x, roof);
                    if (chance.Next(2) == 0)
                        Foe(x, 0);
                    break;
                case 2: // on a pile
                    Foe(x, Pile(x, chance.Next(1, 4), "wood"));
                    break;
                case 3: // beside a keg
                    Keg(x - 0.45f, 0);
                    Foe(x + 0.5f, 0);
                    break;
                case 4: // two storeys
                    var storey = Frame(x, 0);
                    Foe(x, storey);
                    Foe(x, Frame(x, storey));
                    break;
                default: // below a weight
                    rocks.AppendLine(CultureInfo.InvariantCulture, $$"""            { "template": "casualgame/rocketaim/template/things/weight.template", "Transform": { "LocalPosition": [{{x:0.##}}, 8.5, 0], "LocalScale": [0.7, 0.7, 1] } },""");
                    Foe(x, 0);
                    break;
            }
        }

        /// <returns>How high its roof is.</returns>
        private float Frame(float x, float y)
        {
            var high = chance.Next(5, 7) * 0.5f;
            Add(items, "wood", x - 0.68f, y, 0.35f, high);
            Add(items, "wood", x + 0.68f, y, 0.35f, high);
            Add(items, "wood", x, y + high, 1.76f, 0.4f);
            return y + high + 0.4f;
        }

        private float Pile(float x, int count, string kind)
        {
            for (var i = 0; i < count; i++)
                Add(items, kind, x, i * 1.1f, 1, 1.1f);
            return count * 1.1f;
        }

        private void Foe(float x, float y) =>
            foes.AppendLine(CultureInfo.InvariantCulture, $$"""            { "template": "casualgame/rocketaim/template/things/foe.template", "Transform": { "LocalPosition": [{{x:0.##}}, {{y:0.##}}, 0] } },""");

        private void Keg(float x, float y) =>
            items.AppendLine(CultureInfo.InvariantCulture, $$"""            { "template": "casualgame/rocketaim/template/things/keg.template", "Transform": { "LocalPosition": [{{x:0.##}}, {{y:0.##}}, 0] } },""");

        /// <param name="y">Of its lower edge.</param>
        private void Add(StringBuilder to, string kind, float x, float y, float width, float height)
        {
            var paint = kind == "wood" ? $$""", "SpriteRenderer": { "Sprite": "casualgame/rocketaim/art/block-{{paints[chance.Next(paints.Length)]}}.sprite" }""" : "";
            to.AppendLine(CultureInfo.InvariantCulture, $$"""            { "template": "casualgame/rocketaim/template/things/{{kind}}.template", "Transform": { "LocalPosition": [{{x:0.##}}, {{y + (height / 2):0.##}}, 0] }, "Block": { "Size": [{{width:0.##}}, {{height:0.##}}] }{{paint}} },""");
        }
    }
}
