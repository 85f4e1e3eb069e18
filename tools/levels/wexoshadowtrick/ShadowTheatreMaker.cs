using System.Globalization;
using System.Numerics;

namespace Levels;

/// <summary>
/// Makes the toys of Shadow Theatre out of the shadows in toys.txt: each piece gets a depth, so that the toy shows nothing of
/// the animal unless it is seen from the front. Of many tries it keeps the one that gives the least away.
/// </summary>
internal sealed class ShadowTheatreMaker : LevelMaker
{
    private const int FirstLevel = 11;
    private const int Tries = 300;
    private const float Deepest = 6;
    private const float LooseDeepest = 4; // so that all pieces stay on the cloth
    private const float Size = 0.25f; // of a unit of toys.txt, in the world
    private const float Scale = 0.5f; // a smaller one makes the edge of the shadow smoother, of more triangles
    private const string Folder = "content/casualgame/wexoshadowtrick/";

    public override string Game => "wexoshadowtrick";

    public override void Make(string[] arguments)
    {
        var toys = File.ReadAllText("tools/levels/wexoshadowtrick/toys.txt").ReplaceLineEndings("\n").Split("\n\n")[1..];
        for (var i = 0; i < toys.Length; i++)
            Make(FirstLevel + i, toys[i].Trim().Split('\n'));
    }

    private static void Make(int level, string[] lines)
    {
        var (head, thought) = (lines[0].Split(" | ")[0].Split(' '), lines[0].Split(" | ")[1]);
        var (name, turn) = (head[0], string.Join(", ", head[3..6]));
        var eye = Numbers(lines[1].TrimEnd('@', ' '));
        var pieces = lines[2..].Select(line => new Piece(Numbers(line))).ToArray();

        var (best, least) = (pieces, 1f);
        for (var seed = 0; seed < Tries; seed++)
        {
            var toy = GiveDepth(pieces, new Random(seed), isLoose: head.Length > 6);
            var given = new[] { (0.7f, 0f), (-0.7f, 0f), (0f, 0.7f), (0f, -0.7f), (1.5f, 0f) }.Max(way => Likeness(toy, Matrix4x4.CreateRotationY(way.Item1) * Matrix4x4.CreateRotationX(way.Item2)));
            if (given < least)
                (best, least) = (toy, given);
        }

        Console.WriteLine($"{level}: {name}, {least:P0} alike from elsewhere");
        File.WriteAllText($"{Folder}art/{name}.solid", $$"""
            // Its shadow from the front: {{name}}.
            {
                "pieces": [{
                    "scale": {{Text(Scale)}}, // drawn large, so that the edge of the shadow is smooth
                    "pieces": [
            {{string.Concat(best.SelectMany(piece => piece.AsSolid(head[1], head[2])).Distinct())}}        ],
                }],
            }

            """);
        File.WriteAllText($"{Folder}art/shadow-{name}.svg", $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 460 460" data-pivot="0.5 0.5">
            {string.Concat(pieces.Select(static piece => piece.AsPicture()))}  <circle class="eye" cx="{Text(230 + (25 * eye[0]))}" cy="{Text(230 - (25 * eye[1]))}" r="9" fill="#FFFFFF"/>
            </svg>

            """);
        File.WriteAllText($"{Folder}template/levels/level{level}.template", $$"""
            // {{char.ToUpperInvariant(thought[0]) + thought[1..]}}.
            {
                "namespace": "WexoShadowTrick",
                "name": "Level{{level}}",
                "PropController": { "whiteNode": "/whiteNode", "blackNode": "/Wall/blackNode", "looksRight": {{(eye[0] > 0 ? "true" : "false")}} },
                "children": [
                    { "template": "casualgame/wexoshadowtrick/art/{{name}}.template", "name": "whiteNode", "Transform": { "LocalPosition": [0, -4, 0], "LocalRotation": [{{turn}}], "LocalScale": [0.76, 0.76, 0.76] } },
                    { "name": "Wall", "Transform": { "LocalPosition": [0, 0, 8.5], "LocalScale": [1, 1, 0.01] }, "children": [
                        { "template": "casualgame/wexoshadowtrick/art/{{name}}.template", "name": "blackNode", "Transform": { "LocalRotation": [{{turn}}] }, "MeshRenderer": { "Material": "casualgame/wexoshadowtrick/art/shadow.material", "MayBeCoarser": false } },
                    ] },
                ],
            }

            """);
    }

    /// <summary>A piece of a toy that isn't loose begins where it touches an earlier one.</summary>
    private static Piece[] GiveDepth(Piece[] flat, Random chance, bool isLoose)
    {
        var toy = new List<Piece>();
        foreach (var piece in flat)
        {
            var near = toy.Count == 0 ? 0 : toy.Select(other => other.Nearest(piece.From)).MinBy(found => Vector2.Distance(Flat(found), Flat(piece.From))).Z;
            var from = isLoose ? LooseDeepest * ((2 * chance.NextSingle()) - 1) : near;
            var reach = isLoose ? 1 : 1 + (1.3f * Vector3.Distance(piece.From, piece.To));
            var to = piece.IsBall ? from : Math.Clamp(from + (reach * ((2 * chance.NextSingle()) - 1)), -Deepest, Deepest);
            toy.Add(piece with { From = piece.From with { Z = from }, To = piece.To with { Z = to } });
        }

        return [.. toy];
    }

    /// <summary>How much of both shadows is common, seen from the front and from elsewhere.</summary>
    private static float Likeness(Piece[] toy, Matrix4x4 turn)
    {
        var turned = toy.Select(piece => piece with { From = Vector3.Transform(piece.From, turn), To = Vector3.Transform(piece.To, turn) }).ToArray();
        int both = 0, any = 0;
        for (var x = -9f; x <= 9; x += 0.6f)
            for (var y = -9f; y <= 9; y += 0.6f)
            {
                var (a, b) = (toy.Any(piece => piece.Covers(x, y)), turned.Any(piece => piece.Covers(x, y)));
                both += a && b ? 1 : 0;
                any += a || b ? 1 : 0;
            }

        return (float)both / any;
    }

    private static float[] Numbers(string line) => Array.ConvertAll(line.Split(' '), static word => float.Parse(word, CultureInfo.InvariantCulture));

    private static string Text(float number) => MathF.Round(number, 2).ToString(CultureInfo.InvariantCulture);

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Y);

    /// <summary>A ball, or a peg between two of them.</summary>
    private sealed record Piece(Vector3 From, float Radius, Vector3 To, float EndRadius)
    {
        public Piece(float[] numbers)
            : this(new(numbers[0], numbers[1], 0), numbers[2], new(numbers[^3], numbers[^2], 0), numbers[^1])
        {
        }

        public bool IsBall => Flat(From) == Flat(To);

        public bool Covers(float x, float y)
        {
            var (near, part) = Find(new Vector3(x, y, 0));
            return Vector2.Distance(Flat(near), new Vector2(x, y)) < float.Lerp(Radius, EndRadius, part);
        }

        public Vector3 Nearest(Vector3 point) => Find(point).Place;

        /// <summary>Its shapes, a line each.</summary>
        public string[] AsSolid(string balls, string pegs) =>
            IsBall ? [Ball(From, Radius, balls)] : [Ball(From, Radius, balls), Ball(To, EndRadius, balls), Peg(pegs)];

        public string AsPicture()
        {
            var side = IsBall ? default : Vector2.Normalize(new Vector2(From.Y - To.Y, To.X - From.X));
            Vector2[] corners = [Flat(From) + (side * Radius), Flat(To) + (side * EndRadius), Flat(To) - (side * EndRadius), Flat(From) - (side * Radius)];
            var peg = string.Join(" L", corners.Select(static corner => $"{Text(230 + (25 * corner.X))} {Text(230 - (25 * corner.Y))}"));
            return Circle(From, Radius) + (IsBall ? "" : $"{Circle(To, EndRadius)}  <path d=\"M{peg} Z\" fill=\"#5E6690\"/>\n");
        }

        private static string Ball(Vector3 place, float radius, string color) =>
            $"            {{ \"sphere\": {Drawn(radius)}, \"at\": [{Drawn(place)}], \"color\": \"{color}\" }},\n";

        private string Peg(string color) =>
            $"            {{ \"tube\": [[{Drawn(From)}], [{Drawn(To)}]], \"radius\": [{Drawn(Radius * 0.96f)}, {Drawn(EndRadius * 0.96f)}], \"color\": \"{color}\" }},\n";

        private static string Circle(Vector3 place, float radius) =>
            $"  <circle cx=\"{Text(230 + (25 * place.X))}\" cy=\"{Text(230 - (25 * place.Y))}\" r=\"{Text(25 * radius)}\" fill=\"#5E6690\"/>\n";

        private static string Drawn(Vector3 point) => $"{Drawn(point.X)}, {Drawn(point.Y)}, {Drawn(point.Z)}";

        private static string Drawn(float length) => MathF.Round(length * Size / Scale, 3).ToString(CultureInfo.InvariantCulture);

        private (Vector3 Place, float Part) Find(Vector3 point)
        {
            var way = Flat(To) - Flat(From);
            var part = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(Flat(point) - Flat(From), way) / way.LengthSquared(), 0, 1);
            return (Vector3.Lerp(From, To, part), part);
        }
    }
}
