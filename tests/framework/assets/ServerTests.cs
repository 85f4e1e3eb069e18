using System.Text;
using Engine;
using Peers;
using War.Base;

namespace Framework.Tests;

public sealed class ServerTests : BundleTest
{
    private readonly ResourceServer server = new();
    private readonly hashCheck offered = new() { list = [] };
    private string address;

    public ServerTests()
    {
        address = server.Address;
        AssetBundleManager.s_IsLocalRWing = false;
        Pack("old", "as installed");
        Pack("new", "as installed");
        Pack("luascript", "print(1)", store: static plain => BundleCipher.Encrypt(plain, "luascript"));
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Newer_bundles_are_downloaded_and_kept()
    {
        Offer("new", "newer");
        Offer("luascript", "print(2)", BundleCipher.Encrypt);
        StartOnline();
        Assert.Equal(["luascript.zip", "new"], AssetBundleManager.GetDiffList(false)!.Order());

        Assert.Equal(["as installed", "newer", "print(2)"], Get("old", "new", "luascript"));
        Play.Run(seconds: 3);
        Assert.Empty(AssetBundleManager.GetDiffList(false)!);

        // The next start finds them on the disk, though the server has lost them.
        server.Files.Remove("resource/7/new");
        server.Files.Remove("resource/7/luascript.zip");
        Restart();
        Assert.Equal(["newer", "print(2)"], Get("new", "luascript"));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Any_web_server_can_offer_the_files()
    {
        using var nginx = new Nginx();
        address = nginx.Address;
        Offer("new", new string('n', 1_000_000));
        Offer("luascript", "print(2)", BundleCipher.Encrypt);
        StartOnline(() =>
        {
            foreach (var (path, content) in server.Files)
                nginx.Write(path, content);
        });
        Assert.Equal(["as installed", new string('n', 1_000_000), "print(2)"], Get("old", "new", "luascript"));
        Assert.Empty(server.Asked);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Lists_that_an_updater_has_read_are_used_and_kept()
    {
        AssetBundleManager.serverUpdateJson = "{}";
        StartLoader(beforeStart: () =>
        {
            // The server has nothing but what was installed.
            AssetBundleManager.hashRemote = AssetBundleManager.hashPackageAssets = hashCheck.Parse(Listed.ToJson());
            AssetBundleManager.hashPersistent = new hashCheck();
            AssetBundleManager.hashPersistent.Update("unpacked", ["1"]);
        });
        Assert.True(AssetBundleManager.isLocal && AssetBundleManager.IsLocalFile("new") && !AssetBundleManager.IsRemote("new"));
        Assert.Empty(AssetBundleManager.GetDiffList(false)!);
        Assert.Equal(["as installed", "print(1)"], Get("new", "luascript"));
        Assert.Equal("1", hashCheck.Parse(File.ReadAllText(AssetBundleManager.BaseDownloadingPath + "files.txt"))!.GetVer("unpacked"));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void What_scripts_ask_for_ahead_is_fetched_once()
    {
        Offer("new", "newer");
        Offer("old", "newer");
        Offer("luascript", "print(2)", BundleCipher.Encrypt);
        StartOnline();
        var right = server.Files["resource/7/old"];
        server.Files["resource/7/old"] = "a page of the hotel's network"u8.ToArray();
        AskAhead("new", "old", "luascript");

        server.Files["resource/7/old"] = right;
        server.Asked.Clear();
        Assert.Equal(["newer", "newer", "print(2)"], Get("new", "old", "luascript"));
        Assert.Equal(["resource/7/old"], server.Asked.Distinct()); // what came was something else
        Restart();
        Assert.Equal(["newer", "print(2)"], Get("new", "luascript"));
        Assert.Equal(0, PreposeWebRequestBox.Count);
    }

    [Fact]
    public void What_came_ahead_and_wasn_t_needed_is_there_in_the_next_run()
    {
        Offer("new", "newer");
        StartOnline();
        AskAhead("new");
        Restart();
        server.Asked.Clear();
        AskAhead("new");
        Assert.Equal(["newer"], Get("new"));
        Assert.Empty(server.Asked);
    }

    [Fact]
    public void A_damaged_bundle_is_fetched_anew()
    {
        Offer("old", "as installed");
        File.WriteAllText(FileOf("old"), "damaged");
        StartOnline();
        Play.Errors.Clear();
        Assert.Equal(["as installed"], Get("old"));
    }

    [Theory]
    [InlineData("nothing")]
    [InlineData("another file")]
    public void When_no_server_has_the_right_file_the_answer_is_none(string instead)
    {
        Offer("new", "newer");
        Offer("luascript", "print(2)", BundleCipher.Encrypt);
        foreach (var file in new[] { "resource/7/new", "resource/7/luascript.zip" })
        {
            if (instead == "nothing")
                server.Files.Remove(file);
            else
                server.Files[file] = Encoding.UTF8.GetBytes("a page of the hotel's network");
        }

        StartOnline();
        var answers = new List<object?>();
        AssetLoader.LoadAssetAsync("new", null, answers.Add);
        AssetLoader.LoadAssetAsync("luascript", null, answers.Add);
        Play.Run(seconds: 20);
        Assert.Equal([null, null], answers);
        Assert.Equal(["as installed"], Get("old"));
        Assert.False(File.Exists(AssetBundleManager.BaseDownloadingPath + "luascript.zip"));
    }

    [Fact]
    public void A_server_that_comes_back_is_asked_again()
    {
        Offer("new", "newer");
        StartOnline();
        AssetBundleManager.resource_urls = ["http://127.0.0.1:1/resource/$file_ver/", AssetBundleManager.resource_url!];
        Assert.Equal([null], Get("new"));
        Play.Run(seconds: 4);
        Assert.Equal(["newer"], Get("new"));
    }

    [Theory]
    [InlineData("new")]
    [InlineData("luascript")]
    public void However_often_scripts_begin_a_download_anew_it_comes_once(string name)
    {
        Offer("new", "newer");
        Offer("luascript", "newer", BundleCipher.Encrypt);
        StartOnline();
        var file = "resource/7/" + AssetBundleManager.GetEncryAssetBundleName(name);
        server.Manners[file] = new Manner { CutAfter = 0 };
        var answer = "";
        AssetLoader.LoadAssetAsync(name, null, asset => answer += TextOf(asset));
        for (var time = 0; time < 5; time++)
        {
            Play.Run(seconds: time); // in the middle, and while it rests
            AssetBundleManager.ReWebLoad(AssetBundleManager.GetLoadState(name)!, "slow", null);
        }

        server.Manners.Clear();
        server.Asked.Clear();
        Play.Run(seconds: 20);
        Assert.Equal("newer", answer);
        Assert.Equal([file], server.Asked);
    }

    [Fact]
    public void Who_needs_a_bundle_again_in_the_frame_in_which_its_download_was_given_up_gets_it()
    {
        Offer("new", "newer");
        StartOnline();
        AssetLoader.LoadAssetAsync("new", null, null);
        AssetLoader.UnloadAssetBundle("new");
        AssetBundleManager.ReWebLoad(AssetBundleManager.GetLoadState("new")!, "slow", null); // for nobody
        Assert.Equal(["newer"], Get("new"));
    }

    [Fact]
    public void A_download_that_is_cancelled_keeps_nobody_waiting()
    {
        Offer("new", "newer");
        StartOnline();
        var answer = "";
        AssetLoader.LoadAssetAsync("new", null, asset => answer += TextOf(asset));
        BgDownloadMgr.Instance.CancleTask("new");
        Play.Run(seconds: 4);
        Assert.Equal("newer", answer);
    }

    [Fact]
    public void An_old_version_serves_while_the_new_one_is_too_large()
    {
        Offer("new", "newer");
        Offer("far", "never fetched");
        StartOnline();
        Get("new");
        OldResVersionManager.SetIsSaveHashRemoteVirtual(true);
        OldResVersionManager.CreateHashRemoteVirtualOfCurrentDownLoad();
        Play.RunFrames(3);

        Offer("new", "newest", version: "8");
        Offer("old", "newest", version: "8");
        Restart(() =>
        {
            OldResVersionManager.SetIsOpenOldResVersion(true);
            OldResVersionManager.SetRemoteFilesUrl("http://x/resource/8/files.txt", false);
            Play.Finish(Run(OldResVersionManager.UseOldResVersionByRoutine("exceed_update_res_size")));
        });
        Assert.True(OldResVersionManager.IS_OLD_RES_VERSION);
        Assert.Equal(["newer", "as installed", "print(1)"], Get("new", "old", "luascript"));

        // Noted once more, it still tells where each bundle is to be had.
        var noted = OldResVersionManager.CreateHashRemoteFileVirtual();
        Assert.Equal((FILE_PATH_TYPE.NEW_CACHING, FILE_PATH_TYPE.REMOTE), (OldResVersionManager.GetFilePathType(noted, "new"), OldResVersionManager.GetFilePathType(noted, "far")));
    }

    [Theory]
    [InlineData("1.3", "1.2-1.4", true)]
    [InlineData("1.4", "1.2-1.4", true)]
    [InlineData("1.5", "1.2-1.4", false)]
    [InlineData("1.10", "1.9-2", true)]
    [InlineData("1.2.0", "1.2", false)]
    public void Versions_are_compared_by_numbers(string version, string range, bool isIncluded) =>
        Assert.Equal(isIncluded, AssetBundleManager.VersionIsInclude(version, range));

    [Fact]
    public void What_a_server_says_wrongly_is_left_out()
    {
        var info = UpdateInfo.FromJson("""{ "update_urls": [null, "http://a/"], "res_key": 3, "files_url": "http://b/" }""")!;
        Assert.Equal((null, "http://b/"), (info.Res_Key, info.FilesUrl));
        Assert.Equal(["http://a/"], info.Update_Urls!);

        UpdateInfo.SetInfoByKv("version", 7.0, info); // as scripts call it
        Assert.Equal(7, info.Version);
    }

    [Fact]
    public void Each_retry_goes_to_the_next_server()
    {
        AssetBundleManager.InitResUrls("http://a/res/$file_ver/", ["http://b/update.json", "http://c/update.json"]);
        AssetBundleManager.DNS_IND = 1;
        Assert.Equal("http://c/res/current/level", AssetBundleManager.GetResUrlOffset("level"));
        AssetBundleManager.RetryTimes("level");
        Assert.Equal("http://b/res/current/level", AssetBundleManager.GetResUrlOffset("level"));

        AssetBundleManager.InitResUrls("http://a/resource/$file_ver/", null);
        Assert.Equal("http://a/PackageAssets/AssetBundles/WebGL/level_", AssetBundleManager.GetMiniAppResUrlOffset("level"));
    }

    private static async Task<bool> Run(IEnumerator<Wait> steps)
    {
        while (steps.MoveNext())
            await Task.Yield();
        return true;
    }

    private void Offer(string name, string text, Func<byte[], string, byte[]>? store = null, string version = "7")
    {
        var plain = BundleOf(name, text).ToBytes();
        var stored = store != null ? store(plain, name) : plain;
        var file = AssetBundleManager.GetEncryAssetBundleName(name);
        offered.list![file] = EntryOf(plain, stored, version);
        server.Files[$"resource/{version}/{file}"] = stored;
    }

    private void AskAhead(params string[] names)
    {
        foreach (var name in names)
        {
            var stored = AssetBundleManager.GetEncryAssetBundleName(name);
            _ = new EngineWebRequestUnit(AssetBundleManager.GetResUrlOffset(stored)!, name, AssetBundleManager.hashRemote![stored] ?? "");
        }

        PreposeWebRequestBox.Enabled = true;
        EngineWebRequestUnit.SetHost(Scene.Get<AssetLoader>());
        EngineWebRequestUnit.Start();
        while (EngineWebRequestUnit.IsRunning)
            Play.RunFrames();
    }

    /// <summary>Starts with a server that offers the package's bundles too, as far as there are no newer ones.</summary>
    private void StartOnline(Action? beforeStart = null)
    {
        SafeFile.Write(BundleFolder + "update.json", Encoding.UTF8.GetBytes($$"""{ "update_url": "{{address}}update.json" }"""));
        server.Files["update.json"] = Encoding.UTF8.GetBytes($$"""{ "files_url_map": { "1.x-2": "no range" }, "files_url": "{{address}}resource/7/files.txt", "resource_url": "{{address}}resource/$file_ver/" }""");
        StartLoader(beforeStart: () =>
        {
            WriteOffer();
            beforeStart?.Invoke();
        });
    }

    private void WriteOffer()
    {
        foreach (var (name, entry) in Listed.list!)
            offered.list!.TryAdd(name, entry);
        server.Files["resource/7/files2.txt"] = offered.ToBytes();
    }

    private void Restart(Action? between = null)
    {
        Scene.Get<AssetLoader>().Object.DestroyNow();
        Scene.Get<AssetBundleManager>().Object.DestroyNow();
        WriteOffer();
        between?.Invoke();
        Scene.Create("Loader").Add<AssetLoader>();
        Play.RunFrames(10);
        Assert.True(AssetLoader.IsReady);
    }
}
