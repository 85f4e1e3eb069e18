using System.Numerics;
using Engine;
using Engine.Tests;

namespace Framework.Tests;

public sealed class HoleTests : EngineTest
{
    [Theory]
    [InlineData("""{ "name": "Cover", "UiRect": { "SizeDelta": [700, 700] }, "War.UI.UIMakeHole": { "arrow": "/Cover/Arrow" }, "children": [{ "name": "Arrow", "UiRect": { "AnchorOffset": [-100, 0], "SizeDelta": [90, 90] } }] }""", "left")]
    [InlineData("""{ "name": "Cover", "UiRect": { "SizeDelta": [700, 700] }, "War.UI.UIMakeHole": {} }""", "")]
    [InlineData("""{ "name": "Hole", "UiRect": { "AnchorOffset": [100, 0], "SizeDelta": [90, 90] }, "Image": {}, "HoleMask": {}, "children": [{ "name": "Cover", "UiRect": { "SizeDelta": [700, 700] }, "HoleImage": {} }] }""", "right")]
    [InlineData("""{ "name": "Hole", "UiRect": { "AnchorOffset": [100, 0], "SizeDelta": [90, 90] }, "Image": {}, "HoleMask": { "Enabled": false }, "children": [{ "name": "Cover", "UiRect": { "SizeDelta": [700, 700] }, "HoleImage": {} }] }""", "")]
    public void Only_what_is_in_the_hole_can_be_pressed(string cover, string pressed)
    {
        var canvas = Scene.Create(Template($$"""
            {
                "name": "Screen", "Canvas": {}, "War.UI.GRaycaster": {},
                "children": [
                    { "name": "Left", "UiRect": { "AnchorOffset": [-100, 0] }, "Image": {}, "Button": {} },
                    { "name": "Right", "UiRect": { "AnchorOffset": [100, 0] }, "Image": {}, "Button": {} },
                    {{cover}},
                ],
            }
            """));
        ((UiRect)canvas.Transform).Position = new Vector3(360, 640, 0);
        var heard = "";
        canvas.GetChild("Left").Get<Button>().Clicked.Add(() => heard += "left");
        canvas.GetChild("Right").Get<Button>().Clicked.Add(() => heard += "right");
        Play.RunFrames(2);
        foreach (var x in new[] { 260, 460 })
        {
            Play.Press(new Vector2(x, 640));
            Play.Release();
        }

        Assert.Equal(pressed, heard);
    }
}
