using System.Numerics;

namespace Engine.Tests;

public sealed class FontTests : EngineTest
{
    // "A" is a box, 0.5 wide and 0.7 high; "B" has a round corner.
    private const string Boxes = """
        T1RUTwAGAEAAAgAgQ0ZGIHCBQOUAAAEEAAAAYWNtYXAADACVAAAA0AAAADRoZWFkL8GWHgAAAGwAAAA2aGhlYQUWAfYAAACkAAAAJGhtdHgCWAAAAAABaAAAAAhtYXhwAANQ
        AAAAAMgAAAAGAAEAAAABAADFg6ahXw889QADA+gAAAAA51upQQAAAADnW6lBAAAAAAH0ArwAAAADAAIAAAAAAAAAAQAAAyD/OAAAAlgAAABkAfQAAQAAAAAAAAAAAAAAAAAA
        AAEAAFAAAAMAAAAAAAIAAAADAAAAFAADAAEAAAAUAAQAIAAAAAQABAABAAAAQv//AAAAQf///8AAAQAAAAABAAQBAAEBAQZCb3hlcwABAQES+BsCi4v4iPlQBbsPi+wSvxEA
        AQEBBkJveGVzAAABACIBAAMBAQoWJ/jsixaVlYEHDvjsixb5UPiI/VAHDvjsixb3wPdc91z3wB78iAcOAAAAAlgAAAAAAAA=
        """;

    [Fact]
    public void A_font_file_is_an_asset_and_the_computer_adds_what_it_lacks()
    {
        var font = Load("thai.ttf", FindFile("Loma.ttf"))!;
        Assert.True(font.WidthOf('ก', 20) > 5);
        Assert.Equal(20, font.WidthOf('造', 20), 1f);
        Assert.NotEqual(Font.Default.LineHeight(20), font.LineHeight(20));
    }

    [Theory]
    [InlineData("A", 50, 70, 1)]
    [InlineData("B", 50, 50, 0.806f)]
    public void Letters_of_cubic_curves_are_filled(string letter, int width, int height, float part)
    {
        var generator = new TextGenerator();
        generator.Populate(letter, new TextSettings { Size = 100, Font = Load("boxes.otf", Convert.FromBase64String(Boxes)) });
        var (upperLeft, lowerRight) = (generator.Vertices[0], generator.Vertices[2]);
        Assert.Equal(new Vector3(width, -height, 0), lowerRight.Position - upperLeft.Position);
        Assert.Equal(part, InkBetween(upperLeft, lowerRight) / (255f * width * height), 0.01f);
    }

    [Fact]
    public void A_damaged_font_is_reported_and_never_ends_the_game()
    {
        var random = new Random(1);
        foreach (var whole in new[] { FindFile("Loma.ttf"), Convert.FromBase64String(Boxes) })
            for (var i = 0; i < 60; i++)
            {
                var damaged = whole.AsSpan(0, i % 3 == 0 ? random.Next(whole.Length) : whole.Length).ToArray();
                for (var hit = 0; hit < Math.Clamp(damaged.Length / 400, 2, 200) && damaged.Length > 0; hit++)
                    damaged[random.Next(i % 2 == 0 ? damaged.Length : Math.Min(damaged.Length, 2000))] = (byte)random.Next(256);
                var font = Load($"{whole.Length}-{i}.ttf", damaged);
                if (font != null)
                    new TextGenerator().Populate("Thai กขคงจ ABCdefg", new TextSettings { Font = font, Style = FontStyle.Bold });
            }

        Assert.Contains(Play.Errors, error => error.Contains(".ttf"));
    }

    /// <summary>How much of the glyph texture is covered between two corners of a letter.</summary>
    internal static int InkBetween(Vertex upperLeft, Vertex lowerRight)
    {
        var texture = TextGenerator.Texture;
        var pixels = texture.Pixels;
        var size = new Vector2(texture.Width, texture.Height);
        var (start, end) = (upperLeft.Uv * size, lowerRight.Uv * size);
        var ink = 0;
        for (var y = (int)MathF.Round(start.Y); y < (int)MathF.Round(end.Y); y++)
            for (var x = (int)MathF.Round(start.X); x < (int)MathF.Round(end.X); x++)
                ink += pixels[(((y * texture.Width) + x) * 4) + 3];
        return ink;
    }

    private static Font? Load(string path, byte[] file)
    {
        File.WriteAllBytes(Path.Combine(Assets.Folder, path), file);
        return Assets.Find<Font>(path);
    }

    private static byte[] FindFile(string name) =>
        File.ReadAllBytes(Directory.EnumerateFiles("/usr/share/fonts", name, SearchOption.AllDirectories).First());
}
