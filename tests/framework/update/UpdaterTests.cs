using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Android;
using Engine;
using Peers;
using War.Base;

namespace Framework.Tests;

public sealed class UpdaterTests : UpdateTest
{
    private static readonly string[] all = ["ui/old", "ui/new", "casualgame/a/level"];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_has_changed_is_fetched_before_the_game_or_when_it_is_needed(bool isSigned)
    {
        if (isSigned)
            KnowDevelopers();
        var told = new List<(int, int)>();
        AssetsUpdator.OnProgress += (done, total) => told.Add((done, total));
        Start(() => Offer(2, ["ui/new", Scripts, "casualgame/a/level"]));
        Assert.Contains("resource/2/ui/new", Server.Asked);
        Assert.Equal(Server.Files["resource/2/ui/new"].Length + Server.Files[$"resource/2/{Scripts}.zip"].Length, told[^1].Item2);
        Assert.DoesNotContain("resource/2/casualgame/a/level", Server.Asked);
        Assert.Equal(told[^1].Item2, told[^1].Item1);
        Assert.Equal(["ui/old 1", "ui/new 2", "casualgame/a/level 2"], Get(all));

        // The next start asks only whether there is something new, and works without servers too.
        // What the last run had no time to note is found all the same.
        Server.Asked.Clear();
        Restart(() =>
        {
            File.Delete(AssetBundleManager.HttpDownloadingPath + AssetBundleManager.HashCachingPath);
            Announce(2);
        });
        Assert.All(Server.Asked, static path => Assert.Equal("update.json", path));
        Restart(() => Server.Files.Clear());
        Assert.Equal(["ui/old 1", "ui/new 2", "casualgame/a/level 2"], Get(all));
        Assert.Empty(Told);

    }

    [Theory]
    [InlineData("ui/new")]
    [InlineData(Scripts + ".zip")]
    public void A_version_of_which_something_does_not_come_is_none_to_start_with(string lost)
    {
        string[] names = ["ui/old", "ui/new", Scripts];
        string[] before = ["ui/old 1", "ui/new 2", Scripts + " 2"];
        Start(() => Offer(2, ["ui/new", Scripts]));
        Assert.Equal(before, Get(names));
        Restart(() =>
        {
            Offer(3, names);
            Server.Files.Remove("resource/3/" + lost);
        });
        Assert.Equal(before, Get(names));
        Assert.Equal(["EDownloadPatch"], Told);
        Restart(() => Server.Files.Clear());
        Assert.Equal(before, Get(names));

        Restart(() => Offer(3, names));
        Assert.Equal(["ui/old 3", "ui/new 3", Scripts + " 3"], Get(names));
    }

    [Theory]
    [InlineData("ui/old", false)]
    [InlineData(Scripts + ".zip", true)]
    public void Failed_updates_never_push_out_the_last_version_that_was_whole(string lost, bool isSigned)
    {
        if (isSigned)
            KnowDevelopers();
        string[] names = ["ui/old", "ui/new", Scripts];
        string[] whole = ["ui/old 1", "ui/new 2", Scripts + " 2"];
        Start(() => Offer(2, ["ui/new", Scripts]));
        for (var version = 3; version < 8; version++)
        {
            Restart(() =>
            {
                Offer(version, names);
                Server.Files.Remove($"resource/{version}/{lost}");
            });
            Assert.Equal(whole, Get(names));
        }

        Restart(() => Server.Files.Clear());
        Assert.Equal(whole, Get(names));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void While_an_update_is_too_large_to_wait_for_the_last_version_is_played(bool isNoted)
    {
        Switches = $", \"is_open_old_res_version\": true, \"is_save_hash_remote_virtual\": {(isNoted ? "true" : "false")}";
        Start(() => Offer(2, ["ui/new", Scripts, "casualgame/a/level"]));
        RunUntil(() => File.Exists(AssetBundleManager.HttpDownloadingPath + "hashRemoteVirtualFile2.txt") == isNoted);

        OldResVersionManager.OPEN_CONDITIONS__UPDATE_RES_SIZE = 10;
        Play.WaitsForWork = false;
        Server.Manners["resource/3/ui/"] = new Manner { StallAfter = 0 };
        for (var start = 0; start < 2; start++)
        {
            Restart(() => Offer(3, ["ui/old", "ui/new", Scripts]));
            Assert.True(OldResVersionManager.IS_OLD_RES_VERSION);
            Assert.Equal(["ui/old 1", "ui/new 2", Scripts + " 2"], WaitFor("ui/old", "ui/new", Scripts));
        }

        // A game that the player opens comes first.
        Assert.NotEqual(0u, BgDownloadMgr.Instance.GetTask("ui/old"));
        var game = BundleBatch.Begin("casualgame/a/")!;
        Assert.Equal(0u, BgDownloadMgr.Instance.GetTask("ui/old"));
        RunUntil(() => game.IsOver);
        Assert.Equal(["casualgame/a/level 2"], WaitFor("casualgame/a/level"));

        // Meanwhile the newer one comes, for a later start.
        Server.Manners.Clear();
        Restart(static () => { });
        RunUntil(() => Directory.GetFiles(AssetBundleManager.HttpDownloadingPath, "__data", SearchOption.AllDirectories).Length == 6);
        Restart(static () => { });
        Assert.Equal(["ui/old 3", "ui/new 3", Scripts + " 3"], WaitFor("ui/old", "ui/new", Scripts));
    }

    [Fact]
    public void The_platform_counts_what_happens_in_the_update_and_in_the_game()
    {
        StandIns.All["com.tovan.support.TovanSDKWrapper"] = typeof(Platform);
        Start(() => Offer(2, ["ui/new"]));
        Restart(static () => { });
        var counted = Preferences.GetText("counted").Split(' ');
        foreach (var ev in new[] { "asset_updator_end", "abm_each_initialize", "abm_initialize_end" })
            Assert.Equal(2, counted.Count(name => name == ev));
    }

    [Fact]
    public void A_host_may_have_only_the_steps_of_an_update_counted()
    {
        AssetsUpdator.isOpenReportEvent = false;
        var counted = new List<string>();
        AssetBundleManager.trackEvent += (name, _) => counted.Add(name);
        Start(() => Offer(2, ["ui/new"]));
        Assert.Contains("update_config_start", counted);
        Assert.DoesNotContain("update_config_finish", counted);
    }

    [Fact]
    public void Whatever_fails_in_an_update_the_installed_version_starts()
    {
        Start(() => Offer(2, ["ui/new"]));
        AssetsUpdator.StartDownloadApk += static _ => throw new InvalidOperationException("Nobody has thought of this.");
        Restart(() => Offer(3, ["ui/new"]));
        Assert.Equal(["ui/new 2"], Get("ui/new"));
    }

    [Fact]
    public void A_game_fetches_what_it_shares_with_others_as_well()
    {
        Pack("casualgame/shared/art", "casualgame/shared/art 1");
        Pack("casualgame/a/level", "casualgame/a/level 1", needs: ["casualgame/shared/art"]);
        Start(() => Offer(2, ["casualgame/shared/art"]));
        Assert.Null(BundleBatch.Begin("casualgame/b/"));
        var batch = BundleBatch.Begin("casualgame/a/")!;
        RunUntil(() => batch.IsOver);
        Assert.Contains("resource/2/casualgame/shared/art", Server.Asked);
        Assert.Equal(batch.Total, batch.Received);
    }

    [Fact]
    public void Scripts_can_have_patches_unpacked()
    {
        Start(() =>
        {
            Offer(2, ["casualgame/a/level"]);
            Server.Files["patch/2.json"] = Encoding.UTF8.GetBytes($$"""{ "list": { "casualgame/a/level": [] }, "total_size": 1000, "patch_list": ["{{Server.Address}}patch/$version/all.zip"] }""");
            Server.Files["patch/2/all.zip"] = Zip(("casualgame/a/level", Server.Files["resource/2/casualgame/a/level"]), ("../thief", new byte[10]), ("ui/old", new byte[10]));
        });
        var versions = new List<string>();
        AssetsUpdator.StartDownloadApk += versions.Add;
        var told = (0, 0);
        AssetsUpdator.OnProgress += (done, total) => told = (done, total);
        var updater = Scene.Create("Updator").Add<AssetsUpdator>();
        updater.StartRoutine(updater.HandlePatchsFromServer(Server.Address + "patch/$version.json", 1, 2));
        RunUntil(static () => AssetBundleManager.IsLocalFile("casualgame/a/level"));
        Assert.Equal(["ui/old 1", "casualgame/a/level 2"], Get("ui/old", "casualgame/a/level"));
        Assert.DoesNotContain("resource/2/casualgame/a/level", Server.Asked);
        Assert.Equal(["2/all"], versions);
        Assert.Equal((1000, 1000), told);
    }

    [Fact]
    public void Killed_while_it_unpacks_a_patch_the_client_takes_no_bundle_for_another_version()
    {
        const string level = "casualgame/a/level";
        Start(() => Offer(2, [level]));
        var list = AssetBundleManager.BaseDownloadingPath + "files.txt";
        Unpack(2);
        RunUntil(() => File.Exists(list) && File.ReadAllText(list).Contains(level));
        Restart(() => Offer(3, [level]));
        Unpack(3);
        var killed = File.ReadAllBytes(list);
        Restart(() =>
        {
            SafeFile.Write(list, killed);
            Offer(4, ["ui/new"]);
            var (last, before) = (ListOf(4), ListOf(2)); // the developers have taken their change back
            last.Update(level, before.GetListKeyContent(level));
            Server.Files["resource/4/files2.txt"] = last.ToBytes();
            Server.Files["resource/4/" + level] = Server.Files["resource/2/" + level];
        });
        Assert.Equal([level + " 2"], WaitFor(level));

        hashCheck ListOf(int version) => hashCheck.Parse(Encoding.UTF8.GetString(Server.Files[$"resource/{version}/files2.txt"]))!;

        void Unpack(int version)
        {
            var (bundle, file) = (Server.Files[$"resource/{version}/{level}"], AssetBundleManager.BaseDownloadingPath + level);
            var updater = Scene.Create("Updator").Add<AssetsUpdator>();
            updater.UnpackResToPersistentDataPath(Zip((level, bundle)), null);
            Assert.True(SpinWait.SpinUntil(() => File.Exists(file) && File.ReadAllBytes(file).SequenceEqual(bundle), 10_000));
            updater.Object.DestroyNow();
        }
    }

    [Fact]
    public void A_newer_client_does_not_go_back_to_what_the_last_one_had_downloaded()
    {
        Start(() => Offer(2, ["ui/new", "ui/old"]));
        Restart(() =>
        {
            Server.Files.Clear();
            var bundle = BundleOf("ui/new", "ui/new 3");
            Pack("ui/new", bundle);
            Listed.list!["ui/new"] = EntryOf(bundle.ToBytes(), bundle.ToBytes(), "3");
            SafeFile.Write(BundleFolder + "files.txt", Listed.ToBytes());
            Install();
        });
        Assert.Equal(["ui/old 1", "ui/new 3"], Get("ui/old", "ui/new"));
    }

    [Fact]
    public void A_list_that_comes_late_is_for_the_next_start()
    {
        byte[] list = [];
        Start(() =>
        {
            Offer(2, ["ui/new"]);
            Server.Files.Remove("resource/2/files2.txt", out list!);
        });
        Assert.Equal(["ui/new 1"], Get("ui/new"));
        Server.Files["resource/2/files2.txt"] = list;
        RunUntil(static () => KeptList.Address != "");
        Assert.Equal(["ui/old 1"], Get("ui/old"));
        Restart(static () => { });
        Assert.Equal(["ui/new 2"], Get("ui/new"));
    }

    [Fact]
    public void A_late_list_leaves_a_reviewed_version_alone_that_has_lost_its_own()
    {
        using var mirror = new ResourceServer();
        Switches = """, "reviewing_version": 1 """;
        Start(() =>
        {
            Offer(2, ["ui/new"]);
            Announce(2, $$""", "update_urls": ["{{mirror.Address}}update.json"]""");
            foreach (var name in Listed.list!.Keys)
                Server.Files["resource/1/" + name] = File.ReadAllBytes(BundleFolder + name);
            File.Delete(BundleFolder + "files.txt");
        });
        mirror.Files["resource/2/files2.txt"] = Server.Files["resource/2/files2.txt"];
        RunUntil(static () => KeptList.Address != "");
        Assert.Equal(["ui/old 1"], WaitFor("ui/old"));
    }

    [Fact]
    public void A_list_may_come_as_an_archive()
    {
        Start(() =>
        {
            Offer(2, ["ui/new"]);
            Server.Files.Remove("resource/2/files2.txt", out var list);
            Server.Files["resource/2/files2.bytes"] = Zip(("files2.txt", list!));
            Announce(2, """, "use_file2_zip": "true" """);
        });
        Assert.Equal(["ui/new 2"], Get("ui/new"));
    }

    [Fact]
    public void Downloads_that_no_kept_list_names_are_removed()
    {
        Start(() => Offer(2, ["ui/new", "ui/old"]));
        for (var version = 3; version < 8; version++)
        {
            foreach (var file in Directory.GetFiles(AssetBundleManager.HttpDownloadingPath, "__data", SearchOption.AllDirectories))
                File.Copy(file, file + ".part", overwrite: true); // as if some of it had come again
            Restart(() => Offer(version, ["ui/new"]));
        }

        RunUntil(() => Versions("ui/new") <= 4);
        Assert.DoesNotContain(Play.Errors, static error => error.Contains(nameof(DirectoryNotFoundException)));
        Assert.Equal(["ui/old 1", "ui/new 7"], Get("ui/old", "ui/new"));
        Restart(() => Server.Files.Clear());
        Assert.Equal(["ui/old 1", "ui/new 7"], Get("ui/old", "ui/new"));

        static int Versions(string name) => Directory.GetFiles(AssetBundleManager.HttpDownloadingPath + name, "__data", SearchOption.AllDirectories).Length;
    }

    [Theory]
    [InlineData("nobody's", "the developers haven't signed it")]
    [InlineData("somebody else's", "the developers haven't signed it")]
    [InlineData("an older version", "is older than 2")]
    [InlineData("a late signature", "its signature was good until")]
    [InlineData("a list of another version", "it isn't the list that the developers have signed")]
    [InlineData("a changed list", "it isn't the list that the developers have signed")]
    [InlineData("a list without end", "")]
    public void A_hostile_server_changes_nothing(string attack, string reason)
    {
        KnowDevelopers();
        Start(() => Offer(2, ["ui/new"]));
        Assert.Equal(["ui/new 2"], Get("ui/new"));

        var lines = new List<string>();
        Log.Written += line => lines.Add(line.Text);
        using var stranger = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        Restart(() =>
        {
            var isOld = attack == "an older version";
            Offer(isOld ? 1 : 3, ["ui/new", "ui/old"], attack == "somebody else's" ? stranger : null, proof => attack == "a late signature" ? proof with { End = DateTime.UtcNow.AddDays(-1) } : proof);
            switch (attack)
            {
                case "nobody's":
                    Server.Files.Remove("resource/3/files2.sig");
                    Server.Manners["resource/3/files2.sig"] = new Manner { Lie = "<html>"u8.ToArray() };
                    break;
                case "a list of another version":
                    Server.Files["resource/3/files2.txt"] = Server.Files["resource/2/files2.txt"];
                    break;
                case "a changed list":
                    Server.Files["resource/3/files2.txt"] = [.. Server.Files["resource/3/files2.txt"], (byte)' '];
                    break;
                case "a list without end":
                    Server.Manners["resource/3/files2.txt"] = new Manner { Endless = Endless.Body };
                    break;
            }
        });
        Assert.Equal(["ui/old 1", "ui/new 2"], Get("ui/old", "ui/new"));
        if (reason != "")
            Assert.Single(lines, line => line.Contains(" is refused: ") && line.Contains(reason));

        // What is installed starts at any date.
        Restart(() => Server.Files.Clear());
        Assert.Equal(["ui/old 1", "ui/new 2"], Get("ui/old", "ui/new"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_bundle_that_the_developers_have_not_signed_is_not_used(bool neverEnds)
    {
        KnowDevelopers();
        Start(() =>
        {
            // Whoever knows how can make a file of any length and CRC-32.
            Offer(2, ["casualgame/a/level"], sign: proof => neverEnds ? proof : proof with { Bundles = new(proof.Bundles) { ["casualgame/a/level"] = ListProof.SumOf([]) } });
            Server.Manners["resource/2/casualgame"] = new Manner { Endless = neverEnds ? Endless.Body : Endless.Nothing };
        });
        object? answer = "";
        AssetLoader.LoadAssetAsync("casualgame/a/level", null, asset => answer = asset);
        RunUntil(() => answer == null);
        Assert.DoesNotContain(Directory.GetFiles(AssetBundleManager.HttpDownloadingPath, "__data", SearchOption.AllDirectories), static file => file.Contains("level"));
    }

    [Fact]
    public void The_first_mirror_that_tells_the_truth_counts()
    {
        KnowDevelopers();
        using var liar = new ResourceServer { Manners = { [""] = new Manner { Lie = "<html>Welcome to the hotel's network</html>"u8.ToArray() } } };
        AssetsUpdator.OtherServer = $"{liar.Address},{Server.Address}";
        Start(() =>
        {
            Offer(2, ["ui/new"]);
            Announce(2, $$""", "update_urls": ["{{liar.Address}}update.json", "{{Server.Address}}update.json"]""");
            Server.Files[$"{BaseLoader.GetBundlePlatformFolder()}/update.json"] = Server.Files["update.json"];
        });
        Assert.Equal(["ui/new 2"], Get("ui/new"));
        Assert.NotEmpty(liar.Asked);
    }

    [Fact]
    public void What_nobody_has_signed_of_newer_clients_is_refused()
    {
        KnowDevelopers();
        Start(() =>
        {
            Offer(2, ["ui/new"]);
            Announce(2, """, "reinstall_versions": [1], "downdload_url": "https://thief.example/game_99.1.zip" """);
        });
        Assert.Equal(["ui/new 2"], Get("ui/new"));
        Assert.Empty(Told);
    }

    [Theory]
    [InlineData(""" "reinstall_versions": [1] """, "EReinstall", false)]
    [InlineData(""" "downdload_url": "https://game.example/game_99.1.zip" """, "EShowAppStoreUI", false)]
    [InlineData(""" "downdload_url": "https://game.example/game_99.1.zip" """, "EShowAppStoreUI", true)]
    public void A_client_that_is_too_old_waits_for_the_player(string news, string error, bool isSigned)
    {
        if (isSigned)
            KnowDevelopers();
        Install();
        Offer(2, []);
        Announce(2, $", {news}, \"{PackageNews.Signature}\": \"{PackageNews.Sign(JsonTable.Parse($"{{ {news} }}")!, Developers)}\"");
        Scene.Create("Updator").Add<AssetsUpdator>();
        RunUntil(() => Told.Count > 0);
        Play.Run(seconds: 1);
        Assert.Equal([error], Told);
        Assert.False(AssetsUpdator.IsReady);
    }

    [Fact]
    public void Copies_of_what_the_package_has_can_go()
    {
        var (both, stream) = (ListOf("both/a", "gone/a"), ListOf("both/a"));
        AssetsUpdator.CombineHashCheck(both, both, stream);
        Assert.Equal(["both/a"], both.GetListKeys());

        var copy = AssetsSync.Instance.m_BaseDownloadingPath + "both/a";
        SafeFile.Write(copy, [1]);
        AssetsUpdator.CombineHashCheck(both, both, stream);
        Assert.False(File.Exists(copy));

        static hashCheck ListOf(params string[] names) => new() { list = names.ToDictionary(static name => name, static _ => new string?[] { "1", "hash", "1", "2" }) };
    }

    [Theory]
    [InlineData("http://a/resource/1234/files2.txt", 1234)]
    [InlineData("http://a/resource/x/files2.txt", -1)]
    [InlineData("http://a/1234/files2.txt", -1)]
    [InlineData("", 0)]
    public void The_address_of_a_list_tells_its_version(string url, int version) => Assert.Equal(version, AssetsUpdator.GetFileVer(url));

    private static byte[] Zip(params (string Name, byte[] Content)[] files)
    {
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create))
            foreach (var (name, content) in files)
                using (var file = zip.CreateEntry(name).Open())
                    file.Write(content);
        return archive.ToArray();
    }

    private static class Platform
    {
        public static void trackEvent(string name, string properties) => Preferences.SetText("counted", $"{Preferences.GetText("counted")}{name} ");
    }
}
