namespace Pack.Tests;

public sealed class PackerTests : PackTest
{
    public PackerTests()
    {
        WriteSource("start.template", """{ "name": "Start" }""");
        WriteSource("ui/button.svg", Square());
        WriteSource("ui/panel.svg", Square());
        WriteSource("ui/about.md", "For people.");
    }

    [Fact]
    public void Only_what_changed_is_done_again()
    {
        Assert.Empty(Run());
        Assert.Empty(Run(out var done));
        Assert.Empty(done);

        WriteSource("start.template", """{ "name": "Another" }""");
        Run(out done);
        Assert.Equal(["start.template"], done);

        WriteSource("ui/icon.svg", Square());
        Run(out done);
        Assert.Equal(["ui/*.svg"], done);

        // Dates tell nothing: files are copied, and checked out anew.
        var date = DateOf("start.template");
        WriteSource("start.template", """{ "name": "Changed" }""");
        SetDate("start.template", date);
        SetDate("ui/icon.svg", date.AddDays(1));
        Run(out done);
        Assert.Equal(["start.template"], done);
    }

    [Fact]
    public void What_has_no_source_any_more_goes()
    {
        WriteSource("old/sign.template", "{}");
        Run();
        DeleteSource("old/sign.template");
        DeleteSource("start.template");
        DeleteSource("ui/panel.svg");
        Run();

        Assert.False(IsPacked("start.template"));
        Assert.False(Directory.Exists(Path.Combine(Engine.Assets.Folder, "old")));
        Assert.False(IsPacked("ui/panel.sprite"));
        Assert.True(IsPacked("ui/button.sprite"));
        Assert.False(IsPacked("ui/about.md"));
    }

    [Fact]
    public void What_editors_keep_beside_an_open_file_is_no_content()
    {
        WriteSource("gamescp/texts.csv", "id,text");
        foreach (var beside in new[] { ".texts.csv.swp", ".#texts.csv", "#texts.csv#", "texts.csv~" })
            WriteSource("gamescp/" + beside, "b0VIM\n\"1\"2");

        Assert.Empty(Run());
        Assert.Equal(["GameScheme.dsr", "tables.bin", "texts.bin"], Directory.GetFiles(Path.Combine(Result, "gamescp")).Select(Path.GetFileName).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void A_text_may_begin_with_the_mark_of_some_editors()
    {
        WriteSource("start.template", "\uFEFF{ \"name\": \"Start\" }");
        Assert.Empty(Run());
        Assert.Equal("{ \"name\": \"Start\" }"u8, ReadPacked("start.template"));
    }

    [Fact]
    public void A_broken_source_is_named_each_time_until_it_is_mended_and_the_others_go_on()
    {
        WriteSource("ui/panel.svg", "<svg>\n<rect></svg>");

        for (var run = 0; run < 2; run++)
        {
            Assert.StartsWith("ui/panel.svg(2): ", Assert.Single(Run()));
            Assert.True(IsPacked("ui/button.sprite"));
            Assert.True(IsPacked("start.template"));
        }

        WriteSource("ui/panel.svg", Square());
        Assert.Empty(Run());
        Assert.True(IsPacked("ui/panel.sprite"));
    }

    [Theory]
    [InlineData("level.template", "{\n\"name\": \"Level\",\n\"children\": [\n{ }\n}", 5)] // without "]"
    [InlineData("level.data", "{\n\"speed: 2 }", 2)]
    [InlineData("levels.csv", "# from the first\nlevel,speed\n1,2\n2", 4)]
    [InlineData("levels.csv", "level,text\n1,\"Tap", 2)]
    [InlineData("levels.csv", "level:int32,gaps:float[]\n1,2;3\n2,2;x", 3)]
    public void A_level_is_looked_through_though_only_its_game_reads_it(string source, string text, int line)
    {
        WriteSource("casualgame/toy/" + source, text);
        Assert.StartsWith($"casualgame/toy/{source}({line}): ", Assert.Single(Run()));
    }

    [Theory]
    [InlineData("ui/button.sprite", "{}", "ui/button.sprite")]
    [InlineData("ui/flag-sea.svg", "<svg viewBox=\"0 0 9 9\" data-hues=\"sun\"/>", "ui/flag-sun.sprite")]
    [InlineData("UI/sign.template", "{}", "ui")] // one folder on Windows
    public void Two_sources_of_one_asset_are_an_error(string source, string text, string asset)
    {
        WriteSource("ui/flag-sun.svg", Square());
        Run();
        WriteSource(source, text);

        Assert.Contains($"\"{asset}\"", Assert.Single(Run()));
    }
}
