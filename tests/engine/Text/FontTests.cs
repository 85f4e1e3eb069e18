namespace Engine.Tests;

public sealed class FontTests : EngineTest
{
    [Fact]
    public void A_font_file_is_an_asset_and_the_computer_adds_what_it_lacks()
    {
        Write("thai.ttf", FontFile("Loma.ttf"));
        var font = Assets.Get<Font>("thai.ttf");
        Assert.True(font.WidthOf('ก', 20) > 5);
        Assert.Equal(20, font.WidthOf('造', 20), 1f);
        Assert.NotEqual(Font.Default.LineHeight(20), font.LineHeight(20));
    }

    [Fact]
    public void A_damaged_font_is_reported_and_never_ends_the_game()
    {
        var whole = FontFile("Loma.ttf");
        var random = new Random(1);
        for (var i = 0; i < 60; i++)
        {
            var damaged = whole.AsSpan(0, i % 3 == 0 ? random.Next(whole.Length) : whole.Length).ToArray();
            for (var hit = 0; hit < 200 && damaged.Length > 0; hit++)
                damaged[random.Next(i % 2 == 0 ? damaged.Length : Math.Min(damaged.Length, 2000))] = (byte)random.Next(256);
            Write($"{i}.ttf", damaged);
            var font = Assets.Find<Font>($"{i}.ttf");
            if (font != null)
                new TextGenerator().Populate("Thai กขคงจ ABCdefg", new TextSettings { Font = font, Style = FontStyle.Bold });
        }

        Assert.Contains(Play.Errors, error => error.Contains(".ttf"));
    }

    private static byte[] FontFile(string name) =>
        File.ReadAllBytes(Directory.EnumerateFiles("/usr/share/fonts", name, SearchOption.AllDirectories).First());

    private static void Write(string path, byte[] bytes) => File.WriteAllBytes(Path.Combine(Assets.Folder, path), bytes);
}
