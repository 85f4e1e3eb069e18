using System.Numerics;
using Engine;

namespace Pack.Tests;

public sealed class PictureTests : PackTest
{
    [Fact]
    public void Attributes_of_the_drawing_are_those_of_the_sprite()
    {
        WriteSource("panel.svg", Square("""data-pivot="0.5 0" data-border="4 3 2 1" data-pixels-per-unit="50" """));
        WriteSource("plain.svg", Square());
        Assert.Empty(Run());

        var panel = Assets.Get<Sprite>("panel.sprite");
        Assert.Equal(new Vector2(0.5f, 0), panel.Pivot);
        Assert.Equal(new Vector4(4, 3, 2, 1), panel.Border);
        Assert.Equal(new Vector2(0.8f, 0.4f), panel.Size);

        var plain = Assets.Get<Sprite>("plain.sprite");
        Assert.Equal(new Vector2(0.5f), plain.Pivot);
        Assert.Same(panel.Texture, plain.Texture);
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData("flag-sea.sprite", "#3b7cef")]
    [InlineData("flag-sun.sprite", "#ffc72c")]
    [InlineData("rope.sprite", "#c9d2e4")]
    public void Each_sprite_shows_its_own_colours_up_to_its_edges(string sprite, string color)
    {
        WriteSource("flag-sea.svg", Square("data-hues=\"sun\""));
        WriteSource("rope.svg", Square("data-tile=\"x\"", "#C9D2E4"));
        Assert.Empty(Run());

        var packed = Assets.Get<Sprite>(sprite);
        Color.TryParse(color, out var expected);
        for (var x = 0; x < 40; x++)
            for (var y = 0; y < 20; y++)
                Assert.Equal(expected, packed.Texture![(int)packed.Area.X + x, (int)packed.Area.Y + y]);
    }

    [Fact]
    public void What_repeats_or_is_large_has_a_picture_of_its_own()
    {
        WriteSource("rope.svg", Square("data-tile=\"x\""));
        WriteSource("sky.svg", Square().Replace("0 0 40 20", "0 0 900 20"));
        WriteSource("button.svg", Square());
        Assert.Empty(Run());

        Assert.Equal(new Vector2(40, 20), SizeOf("rope.png"));
        Assert.Equal(new Vector2(900, 20), SizeOf("sky.png"));
        Assert.False(IsPacked("button.png"));
    }

    [Theory]
    [InlineData("""data-border="1 2 3" """, "data-border needs 4 numbers")]
    [InlineData("""data-border="30 0 20 0" """, "larger than the picture")]
    [InlineData("""data-pivot="left" """, "data-pivot needs 2 numbers")]
    [InlineData("""data-hues="pink" """, "pink")]
    public void Wrong_attributes_are_named(string attribute, string problem)
    {
        WriteSource("button-sea.svg", Square(attribute));

        var error = Assert.Single(Run());
        Assert.StartsWith("button-sea.svg", error);
        Assert.Contains(problem, error);
    }

    private static Vector2 SizeOf(string picture)
    {
        var texture = Assets.Get<Texture>(picture);
        return new Vector2(texture.Width, texture.Height);
    }
}
