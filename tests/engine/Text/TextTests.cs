using System.Numerics;

namespace Engine.Tests;

public sealed class TextTests : EngineTest
{
    private readonly TextGenerator generator = new();

    [Theory]
    [InlineData("", 0)]
    [InlineData("a b\tc\r\nd", 4)]
    [InlineData("造桥, ที่", 6)]
    [InlineData("<color=red>a<b>b</b></color><size=40><i>c</i></size>", 3)]
    [InlineData("<color=#ff000080>a</color></color></b></size>", 1)]
    [InlineData("a<quad size=20 width=1.5 />b", 3)]
    [InlineData("<quad name=star size=20 width=150%/>", 1)]
    [InlineData("<u>a</u> 1 < 2 > 1", 13)]
    public void A_visible_character_has_four_vertices_and_the_end_four_more(string text, int characters)
    {
        generator.Populate(text, new TextSettings());
        Assert.Equal((characters + 1) * 4, generator.Vertices.Count);
    }

    [Fact]
    public void Markup_sets_colour_and_size_and_nests()
    {
        var settings = new TextSettings { Size = 20, Color = Color.Black with { A = 0.5f } };
        generator.Populate("o<color=red>o<size=40>o</size><color=#00ff00>o</color>o</color>o<quad size=30 width=2/>", settings);

        var red = new Color(1, 0, 0, 0.5f).ToBytes();
        var black = settings.Color.ToBytes();
        Assert.Equal([black, red, red, new Color(0, 1, 0, 0.5f).ToBytes(), red, black, black], Glyphs().Select(glyph => glyph.Color));
        var sizes = Glyphs().Select(glyph => glyph.Place.Size).ToList();
        Assert.Equal(sizes[0].Y * 2, sizes[2].Y, 2f);
        Assert.Equal(new Vector2(60, 30), sizes[^1]);
    }

    [Theory]
    [InlineData("one two three", 100, "one two |three")]
    [InlineData("one\ntwo\n", 100, "one\n|two\n|")]
    [InlineData("a b  c", 1000, "a b  c")]
    [InlineData("abcdefghijk", 60, "abcde|fghijk")] // a word longer than the line
    [InlineData("天地玄黄，宇宙洪荒", 80, "天地玄|黄，宇宙|洪荒")] // no comma begins a line
    [InlineData("天地玄（黄宇", 80, "天地玄|（黄宇")] // no bracket ends one
    [InlineData("ยินดีต้อนรับเข้าเกม", 90, "ยินดีต้อน|รับเข้าเกม")]
    [InlineData("abc\u200Bdef", 40, "abc\u200B|def")]
    [InlineData("ab\u00A0cd ef", 60, "ab\u00A0cd |ef")]
    public void Lines_end_where_readers_expect_it(string text, float width, string expected)
    {
        generator.Populate(text, new TextSettings { Size = 20, Extents = new Vector2(width, 100) });
        var starts = generator.Lines.Select(line => line.Start).Append(text.Length).ToList();
        Assert.Equal(expected, string.Join('|', starts.SkipLast(1).Select((start, i) => text[start..starts[i + 1]])));
    }

    [Theory]
    [InlineData(TextAlignment.UpperLeft, 0, 1)]
    [InlineData(TextAlignment.MiddleCenter, 0.5f, 0.5f)]
    [InlineData(TextAlignment.LowerRight, 1, 0)]
    public void Lines_stand_where_the_alignment_says(TextAlignment alignment, float across, float up)
    {
        var settings = new TextSettings { Alignment = alignment, Extents = new Vector2(400, 300), Pivot = new Vector2(0.5f) };
        generator.Populate("one\ntwo", settings);

        var (first, last) = (generator.Lines[0], generator.Lines[1]);
        var height = TextGenerator.PreferredHeight("one\ntwo", settings);
        Assert.Equal(-200 + ((400 - first.Width) * across), first.Left, 0.01f);
        Assert.Equal(-150 + ((300 - height) * up), last.Top - last.Height, 0.01f);
        Assert.Equal(first.Top - height, last.Top - last.Height, 0.01f);
    }

    [Fact]
    public void A_text_fits_into_the_size_that_it_prefers()
    {
        const string text = "Việt Nam, 天地玄黄 and more";
        var settings = new TextSettings();
        var width = TextGenerator.PreferredWidth(text, settings);
        generator.Populate(text, settings with { Extents = new Vector2(width, 10) });
        Assert.Single(generator.Lines);

        var narrow = settings with { Extents = new Vector2(width / 2, 0) };
        Assert.True(TextGenerator.PreferredHeight(text, narrow) >= TextGenerator.PreferredHeight(text, settings) * 2);
    }

    [Fact]
    public void A_text_can_shrink_until_it_fits_or_lose_its_last_lines()
    {
        var settings = new TextSettings { Size = 40, Extents = new Vector2(200, 60), BestFit = true, LeastSize = 5, LargestSize = 90 };
        generator.Populate("one two three four", settings);
        Assert.InRange(generator.FontSize, 15, 39);
        var fitted = settings with { BestFit = false, Size = generator.FontSize };
        Assert.True(TextGenerator.PreferredHeight("one two three four", fitted) <= 60);
        Assert.True(TextGenerator.PreferredHeight("one two three four", fitted with { Size = fitted.Size + 1 }) > 60);

        generator.Populate("one two three four", settings with { BestFit = false, CutsOff = true });
        Assert.Single(generator.Lines);
        Assert.Equal("onetwo".Length, Glyphs().Count);
    }

    [Fact]
    public void A_canvas_shows_the_text_without_the_last_empty_quad_and_then_allocates_nothing()
    {
        var text = AddText("Level 12");
        Play.RunFrames(3);
        Assert.Equal(7 * 4, text.Shape.Corners.Count);
        Assert.Equal(7 * 6, text.Shape.Triangles.Count);

        Assert.Equal(0, Play.BytesOfFrames(10));

        text.Content = "1";
        Play.RunFrames();
        Assert.Equal(4, text.Shape.Corners.Count);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void An_outline_is_a_fatter_copy_behind_the_letters()
    {
        var text = AddText("o");
        var outline = text.Object.Add<Outline>();
        outline.Offset = new Vector2(4, 4);
        Play.RunFrames(2);

        var corners = text.Shape.Corners;
        Assert.Equal(8, corners.Count);
        Assert.Equal(corners[5].Position.X - corners[4].Position.X + 8, corners[1].Position.X - corners[0].Position.X, 1f);
        Assert.Equal(corners[4].Position.Y + 4, corners[0].Position.Y, 1f);
    }

    [Fact]
    public void A_text_follows_its_letters_when_others_need_room()
    {
        var text = AddText("W");
        Play.RunFrames(2);
        var (texture, ink) = (TextGenerator.Texture, InkOf(text));
        for (var size = 100; TextGenerator.Texture == texture; size++)
            generator.Populate("天地玄黄宇宙洪荒日月盈昃辰宿列张", new TextSettings { Size = size });

        Play.RunFrames();
        Assert.Equal(ink, InkOf(text));
        Assert.True(ink > 1000);
    }

    [Fact]
    public void A_text_in_the_world_lies_around_its_object()
    {
        Scene.Create("Camera").Add<Camera>().Object.Tag = Camera.MainTag;
        var sign = Scene.Create("Sign").Add<TextMesh>();
        (sign.Content, sign.FontSize) = ("天地", 100);
        sign.Transform.Position = new Vector3(3, 0, 0);
        Play.RunFrames();

        Assert.InRange(sign.Bounds.Min.X, 2, 2.1f);
        Assert.InRange(sign.Bounds.Max.X, 3.9f, 4);
        Assert.InRange(sign.Bounds.Max.Y, 0.3f, 0.5f);
    }

    private static int InkOf(Text text) => FontTests.InkBetween(text.Shape.Corners[0], text.Shape.Corners[2]);

    private static Text AddText(string content)
    {
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        var text = Scene.Create("Text", canvas.Object).Add<Text>();
        text.UiRect.Size = new Vector2(400, 100);
        text.Content = content;
        return text;
    }

    private List<(Rect Place, uint Color)> Glyphs()
    {
        var glyphs = new List<(Rect, uint)>();
        for (var i = 0; i < generator.Vertices.Count - 4; i += 4)
        {
            var (upperLeft, lowerRight) = (generator.Vertices[i].Position, generator.Vertices[i + 2].Position);
            glyphs.Add((new Rect(upperLeft.X, lowerRight.Y, lowerRight.X - upperLeft.X, upperLeft.Y - lowerRight.Y), generator.Vertices[i].Color));
        }

        return glyphs;
    }
}
