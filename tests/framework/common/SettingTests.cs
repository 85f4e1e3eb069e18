using Engine;
using Engine.Tests;
using War.Common;

namespace Framework.Tests.Common;

public class SettingTests : EngineTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("keys").FullName;

    public SettingTests() => Folders.Package = BuiltIn.Folder = folder;

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Settings_are_texts_numbers_and_flags()
    {
        Assert.Null(ResKey.Instance);
        File.WriteAllText(Path.Combine(folder, "bconfig.data"), """
            {
                "type": "ResKey", "namespace": "War.Common",
                "keys": [{ "key": "worker", "Text": "7" }, { "key": "worker", "Text": "8" }, { "key": "open", "value": [49] }, { "key": "odd", "Text": "1é" }],
            }
            """);

        var table = ResKey.Instance!;
        Assert.Equal((7, 1, 0, 0), (table.GetInt("worker"), table.GetInt("open"), table.GetInt("odd"), table.GetInt("none")));
        Assert.Equal((true, false, false), (table.GetB("open"), table.GetB("odd"), table.GetB("none")));
        Assert.Equal(("1é", null), (table.Get("odd"), table.Get("none")));
        Assert.Equal([49], table.GetBytes("open")!);
    }

    [Theory]
    [InlineData("cba|x1\r\nmany|parts|here\r\n\r\nd/cba|x2\r\n", "x1", "x2")]
    [InlineData("cba|12", "12", null)]
    [InlineData("cba|1\ncba|2", null, null)] // a table with two answers is none
    public void Bundles_have_other_names_in_the_package(string lines, string? abc, string? abcd)
    {
        App.Identifier = "org.some.game";
        File.WriteAllText(folder + "/garbledABPathLog_.ccmm1objsome2objgame", lines);

        var table = ABPathKey.Instance;
        Assert.Equal(abc == null, table == null);
        if (table == null)
            return;

        Assert.Equal((abc, abcd, null), (table.Get("abc"), table.Get("abc/d"), table.Get("cba")));
        Assert.Equal(abc == "12" ? 12 : 0, table.GetInt("abc"));
    }

    [Fact]
    public void Files_are_read_whole_into_arrays_of_their_own()
    {
        var path = Path.Combine(folder, "text.txt");
        File.WriteAllText(path, "早上好");

        var first = FileEd.ReadAllBytes(path, out var size)!;
        var second = FileEd.ReadAllBytes(path, out _);
        Assert.NotSame(first, second);
        Assert.Equal(9, size);
        Assert.Equal("早上好", FileEd.ReadAllText(path));
        Assert.Equal(9, FileEd.LoadBytes("text.txt")!.Length);
        Assert.Null(FileEd.ReadAllText(path + "x"));
        Assert.Null(FileEd.LoadBytes(path + "x"));
        Assert.Null(FileEd.LoadBytes(null));
    }

    [Fact]
    public void Tagged_resources_travel_by_the_clipboard()
    {
        LogHelpBase.clipboard = "a  e\u0301a\u0323\u0302\u1112\u1161\u11AB"; // letters and their marks one by one
        var item = new ResTagItem { tag = "mini" };
        item.ImportClipBoard();
        Assert.Equal(["a", "", "éậ한"], item.list);
        item.ExportClipBoard();
        Assert.Equal("a\n\néậ한\n", LogHelpBase.clipboard);

        Assert.Equal("mini", ResTag.ToObj<ResTagItem>(ResTag.ToJson(item))!.tag);
        Assert.True(BConfig.Instance["IsOfflineOn"]);
        Assert.False(BConfig.Instance.GetConfig("IsFlying"));
    }
}
