using System.Numerics;
using Engine;
using Engine.Tests;
using War.Common;
using War.Script;
using War.UI;
using War.UI.InlineSprites;

namespace Framework.Tests;

public sealed class RichTextTests : EngineTest
{
    private const string Chat = """
        {
            "namespace": "War.UI.InlineSprites", "name": "Chat", "Canvas": {}, "GraphicRaycaster": {}, "InlineManager": { "_spriteGraphics": ["/Atlas"] },
            "children": [
                { "name": "Atlas", "UiRect": {}, "SpriteGraphic": { "m_spriteAsset": "atlas.data" } },
                { "name": "Line", "UiRect": { "SizeDelta": [400, 300] }, "InlineText": { "_text": "[&coin]", "OnHrefClick": [{ "target": "/Line", "method": "SetRawText" }] } },
            ],
        }
        """;

    [Theory]
    [InlineData("[0&coin]", 1)]
    [InlineData("a b\n<b>c</b> <size=40>large</size> <quad size=20 width=1/> <c> a<b [0&coin] 3 < 4 [&coin]", 2)]
    [InlineData("น้ำใจ ที่นี่ [-&coin] 小明😀 [-3&An n:x] [0&coin]", 2)]
    [InlineData("[7&coin] [0&nobody] [99999999999&coin] [0&coin", 0)]
    public void Each_sprite_lies_on_its_place_in_the_text(string text, int sprites)
    {
        var line = Make();
        line.text = text;
        Play.RunFrames(2);

        Assert.Equal(sprites, line.Sprites.Count);
        var corners = line.Shape.Corners;
        foreach (var sprite in line.Sprites)
        {
            var (upperLeft, lowerRight) = (corners[sprite.NewIndex], corners[sprite.NewIndex + 2]);
            Assert.Equal((Vector2.Zero, Vector2.Zero), (upperLeft.Uv, lowerRight.Uv)); // an empty place
            Assert.Equal(sprite.Size.X, lowerRight.Position.X - upperLeft.Position.X, 0.01f);
            Assert.Equal(sprite.Size.Y, upperLeft.Position.Y - lowerRight.Position.Y, 0.01f);
            Assert.Equal(line.Transform.PointToWorld(upperLeft.Position), sprite.Pos[0]);
        }

        Assert.Equal(4 * sprites, AtlasOf(line).Shape.Corners.Count);
    }

    [Fact]
    public void Texts_share_an_atlas_and_take_their_sprites_along()
    {
        var first = Make();
        var second = Scene.Create(first, first.Object.Parent);
        second.text = "[0&coin][0&coin]";
        Play.RunFrames(2);
        Assert.Equal(12, AtlasOf(first).Shape.Corners.Count);

        second.Transform.LocalPosition += new Vector3(0, 50, 0);
        var before = AtlasOf(first).Shape.Corners[4].Position;
        Play.RunFrames();
        Assert.Equal(before + new Vector3(0, 50, 0), AtlasOf(first).Shape.Corners[4].Position);

        second.Object.Active = false;
        Play.RunFrames();
        Assert.Equal(4, AtlasOf(first).Shape.Corners.Count);

        second.Object.Active = true;
        first.Object.Destroy();
        Play.RunFrames(2);
        Assert.Equal(8, AtlasOf(second).Shape.Corners.Count);
    }

    [Fact]
    public void Links_can_be_clicked_on_all_their_lines()
    {
        var line = Make();
        var heard = new List<(string, int)>();
        line.OnHrefClick.Add((value, number) => heard.Add((value, number)));
        line.text = "[-3&a rather long link that needs two lines at least:shop:2] and [-4&more]";
        Play.RunFrames(2);

        var link = line.Links[0];
        Assert.Equal(2, link.Boxes.Count);
        foreach (var box in link.Boxes.Append(line.Links[1].Boxes[0]))
            Click(line, new Vector3(box.Center, 0));
        Click(line, new Vector3(0, -140, 0));
        Assert.Equal([(":shop:2", 3), (":shop:2", 3), ("", 4)], heard);
        Assert.Equal("", line.rawText); // as the template has it

        line.text = "[-5&ฝั่ง:ฝั่ง] ฝั่ง";
        Play.RunFrames();
        var (shown, told) = (ThaiFontUtility.Adjust("ฝั่ง"), line.Links[0]);
        Assert.NotEqual("ฝั่ง", shown);
        Assert.Equal((shown, ":ฝั่ง", $"<color=blue>[{shown}]</color> {shown}"), (told.Name, told.HrefValue, line.Content));
    }

    [Fact]
    public void Images_lie_on_their_places_and_unknown_ones_leave_theirs_empty()
    {
        Write("heart.sprite", "{}");
        var canvas = Scene.Create(Template("""
            {
                "namespace": "War.UI", "name": "Screen", "Canvas": {}, "GraphicRaycaster": {},
                "children": [{
                    "name": "Text", "UiRect": { "SizeDelta": [900, 100], "Pivot": [0, 1] }, "SpritePools": { "m_SpriteList": ["heart.sprite"] },
                    "LinkImageTextEx": { "Content": "<size=30>a</size><quad name=moon size=20 width=1/> <a href=there>go on</a> <quad name=heart size=50% width=1/>" },
                }],
            }
            """));
        var text = canvas.Get<LinkImageTextEx>(In.Children);
        var heard = "";
        text.onHrefClick.Add(target => heard = target);
        Play.RunFrames(2);

        Assert.Equal([false, true], text.m_ImagesPool.Select(image => image.Enabled));
        var heart = text.m_ImagesPool[1].UiRect;
        Assert.Equal(new Vector2(14), heart.Size);
        Assert.Equal(text.Shape.Corners[text.m_ImagesVertexIndex[1]].Position, heart.LocalPosition + new Vector3(-7, 7, 0));
        Click(text, new Vector3(text.m_HrefInfos[0].boxes[0].Center, 0));
        Assert.Equal("there", heard);

        heart.LocalScale = new Vector3(3); // as when a script lets it jump
        text.text += "!";
        Play.RunFrames();
        Assert.All(text.m_ImagesPool, static image => Assert.Equal(Vector3.One, image.Transform.LocalScale));

        var copy = Scene.Create(text, canvas);
        Play.RunFrames(2);
        Assert.Equal(2, copy.FindAll<Image>(In.AllChildren).Count);

        text.text = copy.text = "none";
        Play.RunFrames(2);
        Assert.Empty(canvas.FindAll<Image>(In.AllChildren));

        text.text = "<quad name=heart size=20 width=1/>";
        text.text = "none";
        copy = Scene.Create(text, canvas); // before it has been drawn
        Play.RunFrames(2);
        Assert.DoesNotContain(copy.FindAll<Image>(In.AllChildren), static image => image.Enabled);
    }

    [Fact]
    public void Scripts_can_give_the_images_their_sprites_or_do_all_themselves()
    {
        var text = Scene.Create("Text", Scene.Create("Canvas").Add<Canvas>().Object).Add<LinkImageText>();
        foreach (var (content, shown) in new[] { ("<quad name=a size=20 width=1/> <quad name=b size=30 width=1/>", 2), ("<quad name=a size=40 width=1/>", 1), ("none", 0) })
        {
            text.text = content;
            Play.RunFrames();
            Assert.Equal((2, shown), (text.m_ImagesPool.Count, text.m_ImagesPool.Count(image => image.Enabled)));
        }

        LinkImageText.textLinkImageSetHandle = (changed, value) => changed.Content = "own " + value;
        LinkImageText.textLinkImageGetHandle = (_, shown) => shown + "!";
        text.text = "<quad name=a size=20 width=1/>";
        Play.RunFrames();
        Assert.Equal(("own <quad name=a size=20 width=1/>!", false), (text.text, text.m_ImagesPool[0].Enabled));
        Assert.Equal(4 * 4, text.Shape.Corners.Count); // three letters and the place of an image
    }

    [Theory]
    [InlineData("a b&nbsp;c&lt;<b>x</b><br/>", "ab c<<b>x</b>\n")]
    [InlineData("<p>one</p><!-- two --><p><i/><p>three</p></p>", "\none<i></i>\nthree")]
    [InlineData("<font size=\"5\" color=\"red\">x</font><font size=\"?\">y</font>", "<size=39><color=red>x</color></size><size=34>y</size>")]
    [InlineData("<span style=\"color:rgb(255, 128, 0);font-size:large; color:red\">x</span>", "<color=#ff8000><size=40>x</size></color>")]
    [InlineData("<span style=\"font-size:%\">x</span><span style=\"font-size:\">y</span><span style=\"font-size:7px\">z</span>", "<size=35>x</size><size=35>y</size><size=14>z</size>")]
    [InlineData("<span style=\"color:rgba(255, 0, 0, 1)\">x</span><span style=\"color:rgb(256,0,0)\">y</span>", "<color=>x</color><color=>y</color>")]
    [InlineData("<B>lost</B>ÿ", "ÿ")]
    [InlineData("<br>", "input (1,5) error: error syntex tag br not closed.")]
    [InlineData("a\n<b", "input (2,3) error: syntex error.")]
    [InlineData("<font size=\"1\" size=\"2\"/>", "input (1,24) error: syntex error.")]
    public void Html_becomes_markup_or_an_error_with_its_place(string html, string expected)
    {
        string result;
        try
        {
            result = HtmlToRtf.Instance.to_richtext(html);
        }
        catch (FormatException error)
        {
            result = error.Message;
        }

        Assert.Equal(expected, result);
        Assert.Equal("", HtmlToRtf.Instance.to_richtext(""));
    }

    private static SpriteGraphic AtlasOf(InlineText line) => line._inlineManager!._spriteGraphics[0];

    private void Click(Text text, Vector3 point)
    {
        Play.Press(text.Transform.PointToWorld(point).AsVector2());
        Play.Release();
    }

    private InlineText Make()
    {
        Write("atlas.data", """
            {
                "type": "War.UI.InlineSprites.SpriteAsset", "IsStatic": true,
                "ListSpriteGroup": [{ "Tag": "coin", "Size": 40, "Width": 1.5, "ListSpriteFrameInfo": [{ "Uv": [[0, 1], [1, 1], [1, 0], [0, 0]] }] }, { "Tag": "nobody" }],
            }
            """);
        var line = Scene.Create(Template(Chat)).Get<InlineText>(In.Children);
        Play.RunFrames(2);
        Assert.Equal(4, AtlasOf(line).Shape.Corners.Count);
        return line;
    }
}
