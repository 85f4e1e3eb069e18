using Engine;
using War.Base;
using War.Common;

namespace Framework.Tests;

using Utility = War.Script.Utility;

/// <summary>Files, and bundles that are loaded without the bundle manager.</summary>
public class SingleBundleTests : BundleTest
{
    [Fact]
    public void Texts_are_written_and_files_found()
    {
        var path = Folders.Persistent + "/notes/one.txt";
        Assert.True(Utility.WriteTextFile(path, "好"));
        Assert.Equal("好", Utility.ReadTextFile(path));
        Assert.Equal([path], Utility.GetFiles(Folders.Persistent + "/notes/"));
        Assert.Equal([path], Utility.GetFiles(path, "*.txt", SearchOption.AllDirectories));

        Assert.Empty(Utility.GetFiles(Folders.Persistent + "/nowhere/", "*", SearchOption.AllDirectories));
        Assert.Equal((false, "", null), (Utility.FileIsExist(""), Utility.ReadTextFile("nowhere"), Utility.ReadAllBytes("nowhere")));
        Assert.False(Utility.WriteTextFile("", "text"));
        Assert.False(Utility.WriteTextFile(Folders.Persistent, "text"));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0)] // every third byte turned over
    [InlineData(0, 100)] // begins behind other bytes
    public void Bundles_of_the_package_are_opened_in_the_form_of_the_build(int worker, int start)
    {
        Write("bconfig.data", $$"""
            { "namespace": "War.Common", "type": "ResKey", "keys": [
                { "key": "worker", "Text": "{{worker}}" }, { "key": "abBaseOffset", "Text": "{{start}}" }, { "key": "abNameMod", "Text": "5" }] }
            """);
        BuiltIn.Folder = Assets.Folder;
        Pack("ui/board", "first|second", store: Store("ui/board"));
        StartLoader(Store(BaseLoader.GetBundlePlatformFolder()));

        Assert.Equal("second", TextOf(Utility.LoadAssetFile("ui/board", "board1", typeof(EngineObject), out var path, out var bundle)));
        Assert.Equal(BundleFolder + "ui/board", path);
        bundle!.Unload(true);

        Bundle? opened = null;
        Scene.Get<AssetLoader>().StartRoutine(Utility.LoadPackageAssetsIE(path, "ui/board", found => opened = found));
        Play.RunFrames(3);
        Assert.Equal("first", TextOf(opened!.Main));
        Assert.Empty(Play.Errors);

        Func<byte[], byte[]> Store(string name) => plain =>
        {
            ResKey.CalContent(plain, plain.Length, worker);
            return [.. new byte[start > 0 ? start + (name.Length % 5) : 0], .. plain];
        };
    }

    [Fact]
    public void Downloaded_bundles_go_before_those_of_the_package()
    {
        Pack("board", "old");
        StartLoader();
        SafeFile.Write(BgDownloadFileMgr.GetCurNewCachingDataPath("board"), BundleOf("board", "new|more").ToBytes());
        var answers = new List<string>();
        var loader = Scene.Get<AssetLoader>();

        loader.StartRoutine(Utility.LoadAssetFileAsync("board", "board", (asset, path, bundle) =>
        {
            answers.Add(TextOf(asset) + path[..9]);
            bundle!.Unload(true);
        }));
        Play.RunFrames(5);
        loader.StartRoutine(Utility.LoadAllAssetAsync("board", (all, _, _) => answers.Add(string.Join('+', all!.Select(TextOf))), null));
        loader.StartRoutine(Utility.LoadAssetFileAsync("nowhere", "board", (asset, _, bundle) => answers.Add($"{asset}{bundle}nothing")));
        Play.RunFrames(5);

        Assert.Equal(["newfile:////", "nothing", "new+more"], answers);
        Assert.Equal("new", TextOf(Utility.LoadAssetFile("board", "board", null, out _, out var opened)));
        opened!.Unload(true);

        loader.StartRoutine(Utility.LoadAssetFileAsync("board", null, (asset, _, bundle) => answers.Add($"{asset}{bundle!.Names.Count}")));
        Play.RunFrames(5);
        Assert.Equal("2", answers[^1]);
    }

    [Fact]
    public void A_file_is_lent_to_one_at_a_time()
    {
        var path = Folders.Persistent + "/downloads/a";
        var file = FSMgr.Instance.Get(path)!;
        Assert.Equal((null, false), (FSMgr.Instance.Get(path), FSMgr.Instance.IsFree(path)));

        file.WriteByte(1);
        FSMgr.Instance.Return(path, file);
        FSMgr.Instance.Return(path, file);
        Assert.True(FSMgr.Instance.IsFree(path));
        Assert.Equal(1, FSMgr.Instance.Get(path)!.Length);

        Assert.Null(FSMgr.Instance.Get(Folders.Persistent));
        Assert.Equal((true, false), (FSMgr.Instance.isOccupate(Folders.Persistent), FSMgr.Instance.IsFree("")));
    }
}
