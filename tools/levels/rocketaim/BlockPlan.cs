using System.Globalization;
using System.Numerics;
using System.Text;

namespace Levels;

/// <summary>
/// What is built in a level of Bazooka Blocks. The ground is at 0; the picture shows 4.9 to both sides, and 15 upwards. An x is the
/// middle of a thing, a y its lower edge. What builds something returns how high it is.
/// </summary>
internal sealed class BlockPlan
{
    private const string LetGo = """, "changes": { "Rope": { "Pill": { "cut": [{ "target": "/Items/mutou", "method": "HitWood" }] } } }""";

    private readonly StringBuilder rocks = new();
    private readonly StringBuilder items = new();
    private readonly List<Vector2> foes = [];
    private Vector2 player = new(-2.92f, 0);

    /// <summary>The player stands elsewhere. Foes look at him.</summary>
    public void Stand(float x, float y) => player = new Vector2(x, y);

    public void Foes(params ReadOnlySpan<(float X, float Y)> places)
    {
        foreach (var (x, y) in places)
            foes.Add(new Vector2(x, y));
    }

    public float Wood(string paint, float x, float y, float width, float height, float turn = 0) =>
        Add(items, "wood", x, y, width, height, turn, $$""", "SpriteRenderer": { "Sprite": "casualgame/rocketaim/art/block-{{paint}}.sprite" }""");

    /// <summary>A plank that turns about its middle.</summary>
    public float Beam(string paint, float x, float y, float width) =>
        Add(items, "beam", x, y, width, 0.4f, 0, $$""", "SpriteRenderer": { "Sprite": "casualgame/rocketaim/art/block-{{paint}}.sprite" }""");

    public float Stone(float x, float y, float width, float height) => Add(items, "stone", x, y, width, height);

    /// <summary>It never moves.</summary>
    public float Rock(float x, float y, float width, float height) => Add(rocks, "rock", x, y, width, height);

    /// <summary>It throws shells back.</summary>
    public float Jelly(float x, float y, float width, float height) => Add(rocks, "jelly", x, y, width, height);

    public void Keg(float x, float y) => Put(items, "keg", x, y);

    /// <summary>It rolls when it is hit, and takes along who stands in its way.</summary>
    public void Ball(float x, float y) => Put(items, "ball", x, y + 0.61f);

    /// <summary>A heavy ball that a rope holds aside. It swings to the left, and is lowest 4.4 from there.</summary>
    /// <param name="hitsWood">Whether there is any that has to let go with it.</param>
    public void Wrecker(float x, float y, bool hitsWood = false) => Put(rocks, "wrecker", x, y, more: hitsWood ? LetGo : "");

    /// <summary>Holds whatever would fall, until it is hit.</summary>
    public void Bolt(float x, float y) => Put(rocks, "bolt", x, y);

    /// <summary>It hangs on a rope. If it lets go, so does everything else.</summary>
    public void Weight(float x, float y) =>
        Put(rocks, "weight", x, y + 0.53f, ", \"LocalScale\": [0.7, 0.7, 1]", LetGo);

    /// <summary>Blocks on one another.</summary>
    public float Pile(float x, float y, params ReadOnlySpan<string> paints)
    {
        foreach (var paint in paints)
            y = Wood(paint, x, y, 1.1f, 1.1f);
        return y;
    }

    /// <summary>Two legs and a top.</summary>
    public float Table(string paint, string top, float x, float y, float width, float height)
    {
        Wood(paint, x - (width / 2) + 0.2f, y, 0.4f, height);
        Wood(paint, x + (width / 2) - 0.2f, y, 0.4f, height);
        return Wood(top, x, y + height, width, 0.4f);
    }

    public string Write(string about, string place, string solution)
    {
        var side = player.X < 1 ? 1 : -1;
        var text = new StringBuilder();
        foreach (var foe in foes)
            Put(text, "foe", foe.X, foe.Y, foe.X < player.X ? ", \"LocalScale\": [-1.5, 1.5, 1]" : "");
        var stand = player == new Vector2(-2.92f, 0) ? "" : string.Create(CultureInfo.InvariantCulture, $$"""
             "Transform": { "LocalPosition": [{{player.X:0.##}}, {{player.Y:0.##}}, 0], "LocalScale": [{{-1.5f * side}}, 1.5, 1] },
            """);
        return string.Create(CultureInfo.InvariantCulture, $$"""
            // {{about}}
            {
                "namespace": "RocketAim",
                "template": "casualgame/rocketaim/template/stage.template",
                "children": [{ "template": "casualgame/rocketaim/template/places/{{place}}.template" }],
                "changes": {
                    "Player": {{{stand}} "Player": { "solution": [{{solution}}] } },
                    "HandFrom": { "Transform": { "LocalPosition": [{{player.X + (1.32f * side):0.##}}, {{player.Y + 2.2f:0.##}}, 0] } },
                    "Fixed": { "children": [
            {{rocks}}        ] },
                    "Items": { "children": [
            {{items}}        ] },
                    "Enemies": { "children": [
            {{text}}        ] },
                },
            }

            """);
    }

    private static float Add(StringBuilder to, string kind, float x, float y, float width, float height, float turn = 0, string look = "")
    {
        var turned = turn == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $", \"LocalRotation\": [0, 0, {turn}]");
        Put(to, kind, x, y + (height / 2), turned, string.Create(CultureInfo.InvariantCulture, $$""", "Block": { "Size": [{{width:0.##}}, {{height:0.##}}] }{{look}}"""));
        return y + height;
    }

    /// <param name="place">What else its place needs.</param>
    private static void Put(StringBuilder to, string kind, float x, float y, string place = "", string more = "") =>
        to.AppendLine(CultureInfo.InvariantCulture, $$"""            { "template": "casualgame/rocketaim/template/things/{{kind}}.template", "Transform": { "LocalPosition": [{{x:0.##}}, {{y:0.##}}, 0]{{place}} }{{more}} },""");
}
