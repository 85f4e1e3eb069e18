using System.Numerics;
using Engine;
using Engine.Tests;
using UI;
using War.UI;

namespace Framework.Tests;

public sealed class CaptionTests : EngineTest
{
    [Fact]
    public void A_text_is_typed_and_fades_with_its_film()
    {
        var film = MakeFilm();
        var text = MakeText("0123456789");
        var typist = text.Add<TypeWriter>();
        (typist.text, typist.player, typist.playTime, typist.textSpeed, typist.fadeTime, typist.fadeLength) = (text, film, 1, 2, 5, 1);
        film.Started.Add(typist.Player_started);
        film.Play();

        Play.Run(2);
        Assert.InRange(text.Content.Length, 3, 5);
        film.Pause();
        var typed = text.Content;
        Play.Run(1);
        Assert.Equal(typed, text.Content);

        film.Stop();
        film.Play(); // from the beginning, once
        Play.Run(2);
        Assert.InRange(text.Content.Length, 3, 5);
        Play.Run(2);
        Assert.Equal("0123456789", text.Content);
        Play.Run(1.5f);
        Assert.InRange(text.Color.A, 0.4f, 0.6f);
        Play.Run(1);
        Assert.False(text.Enabled);

        text.Content = "012"; // another one
        film.Stop();
        film.Play();
        Play.Run(4);
        Assert.Equal("012", text.Content);
    }

    [Theory]
    [InlineData(1.4f, "", 0)]
    [InlineData(1.7f, "Hello", 1)]
    [InlineData(3.45f, "Hello", 0.5f)]
    [InlineData(3.6f, "again", 1)] // which began before the other one had ended
    [InlineData(5.1f, "", 0)]
    public void Subtitles_appear_and_go_in_time(float time, string shown, float alpha)
    {
        var film = MakeFilm();
        var text = MakeText("");
        var player = text.Add<SubtitlePlayer>();
        (player.text, player.player, player.offset) = (text, film, 500);
        player.Play(new SubtitleData { data = [new() { start = 1000, end = 3000, text = "Hello" }, new() { start = 2500, end = 4500, text = "again" }] });
        film.Play();
        Play.Run(time);
        Assert.Equal(shown, text.Content);
        Assert.Equal(alpha, text.Color.A, 0.25f);
    }

    [Fact]
    public void A_long_line_slides_to_its_end_and_back()
    {
        var window = Scene.Create("Window", Scene.Create("Canvas").Add<Canvas>().Object);
        ((UiRect)(window.Transform is UiRect ? window.Transform : window.Add<UiRect>())).SizeDelta = new Vector2(100, 40);
        var text = Scene.Create("Text", window).Add<Text>();
        text.UiRect.SizeDelta = new Vector2(160, 40);
        text.Add<FlowText>();
        var places = new List<float>();
        for (var i = 0; i < 5; i++)
        {
            Play.Run(1);
            places.Add(MathF.Round(text.UiRect.AnchorOffset.X - 30)); // from the left edge
        }

        Assert.Equal(-60, places.Min(), 1f);
        Assert.True(places[^1] > places.Min() + 20);

        text.UiRect.SizeDelta = new Vector2(60, 40);
        Play.Run(1);
        Assert.Equal(0, text.UiRect.AnchorOffset.X); // in the middle, as every line that fits

        text.Wraps = false;
        text.Add<ContentSize>().Width = SizeFit.Preferred;
        foreach (var line in new[] { "news that are longer than the window", "and others that are much longer than it and than those" })
        {
            text.Get<FlowText>().text = line;
            Play.RunFrames();
            Assert.Equal(-50, text.UiRect.AnchorOffset.X + text.UiRect.Rect.X, 1f); // its beginning is seen
            Play.Run(1);
        }
    }

    [Theory]
    [InlineData("short", false, 5)]
    [InlineData("much longer than its rectangle is", false, null)]
    [InlineData("<b>with</b> <color=red>markup</color> and longer than it is", false, null)]
    [InlineData("many lines of text that don't all have room in it", true, null)]
    public void What_does_not_fit_ends_in_dots(string content, bool wraps, int? letters)
    {
        var text = Scene.Create("Text", Scene.Create("Canvas").Add<Canvas>().Object).Add<UIText>();
        (text.Content, text.Wraps, text.UiRect.SizeDelta) = (content, wraps, new Vector2(200, 70));
        Play.RunFrames();
        var whole = text.Shape.Corners.Count;
        text.ellipsis = true;
        Play.RunFrames();

        var corners = text.Shape.Corners;
        Assert.Equal(corners.Count / 4 * 6, text.Shape.Triangles.Count);
        if (letters != null)
        {
            Assert.Equal(4 * letters, corners.Count);
            return;
        }

        Assert.True(corners.Count < whole);
        Assert.All(corners.SkipLast(12), corner => Assert.InRange(corner.Position.X, -101, 101));
        Assert.All(corners, corner => Assert.InRange(corner.Position.Y, -40, 40));
    }

    private static Film MakeFilm()
    {
        var film = Scene.Create("Film").Add<Film>();
        (film.Length, film.PlaysOnEnable) = (20, false);
        return film;
    }

    private static Text MakeText(string content)
    {
        var text = Scene.Create("Text", Scene.Create("Canvas").Add<Canvas>().Object).Add<Text>();
        text.Content = content;
        return text;
    }
}
