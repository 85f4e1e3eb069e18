using Engine.Tests;
using Engine;
using War.Base;

namespace Framework.Tests;

public sealed class ListTests : EngineTest
{
    private const string Text = """
        {
            "list": {
                "plain": ["3", "ab", "120", "77"],
                "art/a": ["1", "", "x", "1", "2", "3"],
                "art/b": ["1"],
                "../../outside": ["1"], "/etc/outside": ["1"], "art/../../outside": ["1"], "C:outside": ["1"]
            },
            "key2mark": { "allmarks": ["first"], "long_game": ["second"], "ch": ["third"] },
            "mark2list": { "first": ["art/a"], "second": ["art/b"], "third": ["art/c"] }
        }
        """;

    [Theory]
    [InlineData(new string[0], "", "plain art/a")]
    [InlineData(new[] { "long_game" }, "", "plain art/b")]
    [InlineData(new[] { "", "second" }, "", "plain art/a art/b")]
    [InlineData(new string[0], "mgame_long_game", "plain art/b")]
    public void Keys_choose_the_bundles_and_none_leads_out_of_its_folder(string[] keys, string preference, string bundles)
    {
        Preferences.SetInt(preference, 1);
        Assert.Equal(bundles, string.Join(' ', hashCheck.Parse(Text, keys)!.GetListKeys()));
    }

    [Fact]
    public void Entries_may_be_short_or_wrong()
    {
        var list = hashCheck.Parse(Text)!;
        Assert.Equal(("3", "ab", 120, 77L, 0L), (list.GetVer("plain"), list["plain"], list.GetSize("plain"), list.GetCheckSum("plain"), list.GetEngineCrc("plain")));
        Assert.Equal((0, 2L, 3L), (list.GetSize("art/a"), list.GetEngineCrc("art/a"), list.GetLazyEngineCrc("art/a")));
        Assert.Equal(("current", "", 0L, "0"), (list.GetVer("other"), list["other"], list.GetCheckSum("other"), list.GetCheckSumStr("other")));
        Assert.True(list.CheckSame("plain", ["3", "ab", "120", "77"]));
        Assert.False(list.CheckSame("plain", ["3", "ab", "120"]));

        Assert.False(list.Update("../outside", ["1"]) || list.isDirty);
        Assert.True(list.Update("other", ["2"]) && list.isDirty);
        Assert.Equal("2", hashCheck.Parse(list.ToJson())!.GetVer("other"));
        Assert.Null(hashCheck.Parse("{ half a li"));
        Assert.Equal("1", hashCheck.Parse("""{ "list": { "a": ["1"] }, "key2mark": { "allmarks": null } }""")!.GetVer("a"));
    }

    [Fact]
    public void Who_fails_when_a_version_has_been_noted_is_in_the_log_and_the_next_is_told()
    {
        AssetBundleManager.hashRemote = new hashCheck { list = [] };
        var isTold = false;
        OldResVersionManager.SaveHashFileTxtByThread(AssetBundleManager.HttpDownloadingPath + "noted.txt", null, false, 1, "", false, "", _ => throw new InvalidOperationException("mine"), () => isTold = true);
        Play.RunFrames(3);

        Assert.Contains("mine", Assert.Single(Play.Errors));
        Assert.True(isTold);
        Play.Errors.Clear();
    }

    [Fact]
    public void A_noted_version_keeps_the_bundles_that_the_key_has_chosen()
    {
        AssetBundleManager.res_key = "long_game";
        OldResVersionManager.SaveHashFileTxtBy(AssetBundleManager.HttpDownloadingPath + "hashRemoteVirtualFile7.txt", hashCheck.Parse(Text, "long_game"), 7, "");
        OldResVersionManager.remoteFilesUrlVer = 7;
        for (var steps = OldResVersionManager.InitLocalNewestHashRemoteVirtual(null); steps.MoveNext();)
            Play.RunFrames();
        Assert.Equal("plain art/b", string.Join(' ', OldResVersionManager.hashRemoteVirtual!.GetListKeys()));
    }

    [Theory]
    [InlineData("AssetBundleManager")]
    [InlineData("AssetsSync")]
    public void Scripts_save_any_bytes(string saver)
    {
        var path = Folders.Persistent + "/seal";
        using var state = new Scripting.ScriptState();
        state.Run($"Client.War.Base.{saver}.SaveFile('{path}', '\\x00\\xff\\x80a', 'seal')");
        Assert.Equal([0, 255, 128, (byte)'a'], File.ReadAllBytes(path));
    }
}
