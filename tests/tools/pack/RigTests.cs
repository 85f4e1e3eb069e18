using System.Text.Json.Nodes;
using Engine;

namespace Pack.Tests;

public sealed class RigTests : PackTest
{
    public RigTests()
    {
        WriteSource("toy/arm.svg", Square());
        WriteSource("toy/eye.svg", Square(color: "#FFFFFF"));
        WriteSource("toy/blink.svg", Square(color: "#FFFFFF"));
        WriteSource("doll.rig", """
            {
                "parts": [
                    { "name": "back-arm", "in": "body", "at": [5, 20], "turn": 10, "picture": "toy/arm", "tint": "#CDD5EA" },
                    { "name": "body", "at": [0, 50] },
                    { "name": "arm", "in": "body", "at": [-5, 20], "picture": "toy/arm" },
                    { "name": "look", "in": "body", "at": [0, 40], "picture": "toy/eye" }
                ],
                "colours": { "own": {}, "foe": { "sea": "sun", "toy/eye": "toy/blink" } },
                "gear": { "masked": { "look": "" } },
                "clips": {
                    "wave": { "time": 2, "loop": true, "speed": [50, 0], "events": [[0.5, "step"]], "parts": {
                        "arm": { "turn": [[0, 0, "corner"], [0.75, 30]] },
                        "back-arm": { "like": "arm", "late": 0.5 },
                        "look": { "picture": [[0.5, "toy/blink"]] }
                    } }
                }
            }
            """);
        Assert.Empty(Run());
    }

    [Fact]
    public void Parts_hang_on_one_another_and_keep_their_order_of_drawing()
    {
        var body = Json("doll.template")["children"]![0]!;
        var parts = body["children"]!.AsArray();

        AssertJson("[0,0.5,0]", body["Transform"]!["LocalPosition"]);
        Assert.Equal(["back-arm", "arm", "look"], parts.Select(part => (string?)part!["name"]));
        Assert.Equal([0, 2, 3], parts.Select(part => (int)part!["SpriteRenderer"]!["SortingOrder"]!));
        AssertJson("[0,0,10]", parts[0]!["Transform"]!["LocalRotation"]);
    }

    [Fact]
    public void Clips_have_seconds_and_whole_values()
    {
        var clip = Json("doll/wave.clip");

        AssertJson("""[{"Time":1,"Method":"OnStep"}]""", clip["Events"]);
        AssertJson("[0.5,0]", clip["Speed"]);
        AssertJson("""[[0,0,"corner"],[1.5,30]]""", clip["Curves"]!["body/arm"]!["Transform"]!["LocalAngles.Z"]);
        AssertJson("""[[0.5,40],[1,10,"corner"]]""", clip["Curves"]!["body/back-arm"]!["Transform"]!["LocalAngles.Z"]);
        AssertJson("""[[0,"toy/eye.sprite"],[1,"toy/blink.sprite"]]""", clip["Curves"]!["body/look"]!["SpriteRenderer"]!["Sprite"]);
        AssertJson("[[0,null]]", Json("doll/wear-masked.clip")["Curves"]!["body/look"]!["SpriteRenderer"]!["Sprite"]);
    }

    [Fact]
    public void The_engine_plays_them()
    {
        var doll = Scene.Create(Assets.Get<SceneObject>("doll.template"));
        Play.Run(1.5f);

        Assert.Equal(30, doll.FindChild("body/arm")!.Transform.LocalAngles.Z, 0.5f);
        Assert.Same(Assets.Get<Sprite>("toy/blink.sprite"), doll.FindChild("body/look")!.Get<SpriteRenderer>().Sprite);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_colouring_draws_anew_only_what_it_changes()
    {
        var parts = Json("doll-foe.template")["children"]![0]!["children"]!.AsArray();

        Assert.Equal(
            ["doll-foe/toy-arm.sprite", "doll-foe/toy-arm.sprite", "toy/blink.sprite"],
            parts.Select(part => (string?)part!["SpriteRenderer"]!["Sprite"]));
        Assert.True(IsPacked("doll-foe/toy-arm.sprite"));
        Assert.True(IsPacked("doll-foe/wave.clip"));
    }

    [Theory]
    [InlineData("toy/eye\" }\n", "toy/ear\" }\n", "toy/ear.svg")]
    [InlineData("\"like\": \"arm\"", "\"like\": \"leg\"", "leg")]
    [InlineData("\"in\": \"body\", \"at\": [0, 40]", "\"in\": \"head\", \"at\": [0, 40]", "head")]
    [InlineData("\"body\", \"at\": [0, 50]", "\"body\", \"in\": \"arm\", \"at\": [0, 50]", "hangs on itself")]
    [InlineData("[0.75, 30]", "[0.75]", "doll.rig(12)")]
    public void Faults_are_named(string right, string wrong, string hint)
    {
        WriteSource("doll.rig", ReadSource("doll.rig").Replace(right, wrong));

        var error = Assert.Single(Run());
        Assert.StartsWith("doll.rig", error);
        Assert.Contains(hint, error);
    }

    private static void AssertJson(string expected, JsonNode? found) => Assert.Equal(expected, found!.ToJsonString());

    private JsonNode Json(string path) => JsonNode.Parse(ReadPacked(path))!;
}
