using Engine;
using War.Base;
using War.Common;
using War.Script;

namespace Framework.Tests;

public sealed class LoadingTests : BundleTest
{
    [Fact]
    public void Answers_come_in_order_when_all_that_a_bundle_needs_is_there()
    {
        Pack("level.txt", "one|two", needs: ["pictures", "sounds"]);
        Pack("pictures", "p", needs: ["sounds"]);
        Pack("sounds", "s");
        StartLoader();

        var answers = new List<string>();
        AssetLoader.LoadAssetAsync("level.txt", null, asset => answers.Add(TextOf(asset)));
        AssetLoader.LoadAssetAsync("level.txt", null, static _ => throw new InvalidOperationException("a callback's own fault"));
        AssetLoader.LoadAssetAsync("level.txt", "level.txt1", asset => answers.Add(TextOf(asset)));
        AssetLoader.LoadAssetAsync("level.txt", "three", asset => answers.Add(TextOf(asset)));
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync("level.txt", all => answers.Add($"{((object[])all!).Length} assets"));
        Assert.Empty(answers);

        Play.RunFrames(10);
        Assert.Equal(["one", "two", "none", "2 assets"], answers);
        Assert.Contains("a callback's own fault", Assert.Single(Play.Errors));
        Assert.Equal((5, 5, 5), (CountOf("level.txt"), CountOf("pictures"), CountOf("sounds")));
    }

    [Fact]
    public void What_is_asked_for_before_the_start_is_served_after_it()
    {
        Pack("board", "one|two", needs: ["sounds"]);
        Pack("sounds", "s");
        Pack("given back", "g");
        Pack("own.txt", "return { New = function() return { Awake = function() woken = true end } end }");
        Pack("hall.scene", """{ "children": [{ "name": "Hall" }] }""");
        Scene.Create("Scripts").Add<LuaEnvironment>();
        Scene.Create(Template("""{ "namespace": "War.Script", "LuaBehaviour": { "lScriptAssetBundleName": "own.txt" } }"""));

        var answers = new List<string>();
        AssetLoader.LoadAssetAsync(null!, null, asset => answers.Add(TextOf(asset))); // as scripts do by mistake
        AssetLoader.LoadAssetAsync("board", "board1", asset => answers.Add(TextOf(asset)));
        AssetLoader.LoadAssetAsync("given back", null, _ => answers.Add("too late"));
        AssetLoader.UnloadAssetBundle("given back");
        AssetBundleManager.LoadLevelAsync("hall.scene", null, isAdditive: true);
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync("board", all => answers.Add($"{((object[])all!).Length} assets"));
        Play.RunFrames(5);
        Assert.Empty(answers);

        StartLoader();
        Play.RunFrames(10);
        Assert.Equal(["none", "two", "2 assets"], answers);
        Assert.Equal((2, 2), (CountOf("board"), CountOf("sounds")));
        Assert.Equal(0, CountOf("given back"));
        Assert.True(Scene.Find("Hall") != null);
        Assert.Empty(Play.Errors);
        Assert.True((bool?)LuaEnvironment.LuaState!.Run("return woken")[0]);
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData("files.txt")]
    [InlineData("Android")]
    public void The_player_is_told_what_keeps_the_game_from_starting(string file)
    {
        var whole = Array.Empty<byte>();
        var trouble = StartAgain(() =>
        {
            whole = File.ReadAllBytes(BundleFolder + file);
            File.WriteAllText(BundleFolder + file, "damaged");
        });
        Play.Run(seconds: 3);
        Assert.True(trouble.Active);
        Assert.Contains($"\"{file}\" is missing or damaged", trouble.Get<Text>().Content);
        Assert.Single(Play.Errors, static error => error.Contains("can't start"));

        File.WriteAllBytes(BundleFolder + file, whole);
        Play.Run(seconds: 3);
        Assert.False(trouble.Active);
        Assert.Equal(["b"], Get("board"));
    }

    [Fact]
    public void What_is_only_slow_is_not_told_as_damaged()
    {
        var disk = new TaskCompletionSource();
        var trouble = StartAgain(() => AssetBundleManager.loadFuncLocalPackage = (list, name, bundle, _, _) => bundle.m_AssetBundleRequest = Open(list.pathFunc!(name)!));
        Play.Run(seconds: 30);
        Assert.True(trouble.Active);
        Assert.Contains("takes longer", trouble.Get<Text>().Content);

        disk.SetResult();
        Play.RunFrames(10);
        Assert.False(trouble.Active);
        Assert.Equal(["b"], Get("board"));
        Assert.Empty(Play.Errors);

        async Task<Bundle?> Open(string path)
        {
            await disk.Task;
            return await Bundle.OpenAsync(path);
        }
    }

    [Theory]
    [InlineData("file")]
    [InlineData("memory")]
    [InlineData("reader")]
    [InlineData("download")]
    [InlineData("request")]
    public void Scripts_can_bring_bundles_in_their_own_ways(string way)
    {
        Pack("board", "one");
        StartLoader();
        AssetBundleManager.hashPackageAssets!.loadFunc = (list, name, bundle, _, _) =>
        {
            var path = list.pathFunc!(name)!;
            if (way == "file")
                AssetBundleManager.LoadFromFileAsync(bundle, path, (uint)list.GetEngineCrc(name), 0);
            else if (way == "memory")
                AssetBundleManager.LoadFromMemoryAsync(bundle, File.ReadAllBytes(path), 0);
            else if (way == "reader")
                AssetBundleManager.m_EncryptResourceWorker!.RequestLoad(bundle.m_WebLoad = new EncryptResourceLoader(name, path, false, false));
            else if (way == "download")
                bundle.m_cWebLoad = AssetBundleManager.makeWebLoad(path, 5);
            else
                bundle.m_webWebLoad = AssetBundleManager.GetAssetBundleRequest(path, out _, 5);
        };
        Assert.Equal(["one"], Get("board"));
    }

    [Fact]
    public void Scripts_can_choose_the_main_asset_of_a_bundle()
    {
        Pack("board", "one|two");
        StartLoader();
        var open = AssetBundleManager.loadFuncLocal;
        AssetBundleManager.hashPackageAssets!.loadFunc = (list, name, bundle, isManifest, isEncrypted) =>
        {
            open(list, name, bundle, isManifest, isEncrypted);
            bundle.m_AssetName = "board1";
        };
        Assert.Equal(["two"], Get("board"));
        Assert.Equal("board1", AssetBundleManager.GetLoadState("board")!.AssetName);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_reader_is_done_with_a_missing_file_unless_it_was_to_be_decrypted(bool isEncrypted)
    {
        StartLoader();
        var node = new EncryptResourceLoader("board", BundleFolder + "missing", isEncrypted, false);
        AssetBundleManager.m_EncryptResourceWorker!.RequestLoad(node);
        Play.RunFrames(3);
        Assert.Equal((!isEncrypted, null), (node.isDone, node.bytes));
        Assert.Contains("missing", node.error);
        Play.Errors.Clear();
    }

    [Fact]
    public void Nobody_waits_on_for_a_reader_that_was_given_up()
    {
        var bundle = new LoadedAssetBundle(new CachedAssetBundle("board", ""), false) { m_WebLoad = new EncryptResourceLoader("board", "", false, false) };
        var request = BundleSources.Follow(bundle)!;
        Play.RunFrames(2);
        Assert.False(request.IsCompleted);
        bundle.ClearLoadState();
        Assert.Null(Play.Finish(request));
    }

    [Fact]
    public void Patches_of_the_manager_hold_for_all()
    {
        Pack("board", "one");
        Pack("board.old", "two");
        StartLoader();
        AssetBundleManager.s_IsLocalRWing = false;
        AssetBundleManager.hashRemote = new hashCheck { list = new(Listed.list!) };
        Scene.Create("Scripts").Add<LuaEnvironment>();
        LuaEnvironment.LuaState!.Run("""
            local bundles = Client.War.Base.AssetBundleManager
            function bundles.RemapVariantName(name) return name == "board" and "board.old" or name end
            function bundles.GetHashCheck(name) return name == "board.old" and bundles.hashPackageAssets or nil end
            """);
        Assert.Equal(["two"], Get("board"));
        Assert.Contains("board", AssetBundleManager.GetDiffList(false)!);
        Assert.DoesNotContain("board.old", AssetBundleManager.GetDiffList(false)!);

        LuaEnvironment.LuaState.Run("function Client.War.Base.AssetBundleManager.LoadAssetAsync(name, asset, type, callback) callback(nil) end");
        Assert.Equal(["none"], Get("board"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_closed_by_others_is_loaded_again(bool inBatches)
    {
        Pack("board", "one");
        StartLoader();
        Config.SetConfig("p_CheckFakeBundle", inBatches);
        Get("board");
        var board = AssetBundleManager.GetLoadState("board")!;
        board.Dispose();
        board.m_ReferencedCount = 1;
        Play.Run(seconds: 4);
        Assert.True(board.IsMem);
    }

    [Theory]
    [InlineData("missing")]
    [InlineData("cut")]
    [InlineData("swapped")]
    [InlineData("tampered")]
    [InlineData("unlisted")]
    public void A_bad_bundle_is_told_once_to_each_and_stops_no_other(string fault)
    {
        Pack("bad", "a text that is long enough to be cut");
        Pack("other", "o");
        Pack("needs bad", "n", needs: ["bad"]);
        Pack("luascript", "print(1)", store: static plain => BundleCipher.Encrypt(plain, "luascript"));
        Spoil(FileOf("bad"), fault);
        Spoil(FileOf("luascript"), fault);
        StartLoader();

        Assert.Equal(["none", "o", "none", "none", "none", "none", "none"], Get("bad", "other", "needs bad", "bad", "luascript", "unheard of", ""));
        Assert.Equal(["o"], Get("other"));
    }

    [Fact]
    public void What_is_mended_can_be_loaded()
    {
        Pack("bad", "b");
        var whole = File.ReadAllBytes(FileOf("bad"));
        File.Delete(FileOf("bad"));
        StartLoader();
        Assert.Equal(["none"], Get("bad"));

        File.WriteAllBytes(FileOf("bad"), whole);
        Assert.Equal(["b"], Get("bad"));
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(3, 0, 0)]
    [InlineData(0, 100, 7)]
    public void Each_stored_form_is_read(int worker, int offset, int mod)
    {
        BuiltIn.Folder = Folders.Temporary;
        File.WriteAllText(Folders.Temporary + "/bconfig.data", $$"""
            { "namespace": "War.Common", "type": "ResKey", "keys": [
                { "key": "worker", "Text": "{{worker}}" }, { "key": "abBaseOffset", "Text": "{{offset}}" }, { "key": "abNameMod", "Text": "{{mod}}" }] }
            """);
        File.WriteAllText(Folders.Temporary + "/garbleABPath.data", """{ "namespace": "War.Common", "type": "ABPathKey", "singleEcryptWorker": 2, "keys": [{ "key": "elgnis", "value": "x7" }] }""");
        Config.SetConfig("p_use_single_encryp", true);

        Pack("level.txt", "one", store: Store("level.txt"));
        Pack("single", "s", store: plain => Store("single")(Turn(plain, 2)));
        File.Move(FileOf("single"), FileOf("x7"));
        Pack("luascript", "print(1)", store: plain => Turn(BundleCipher.Encrypt(plain, "luascript"), worker));
        StartLoader(Store(BaseLoader.GetBundlePlatformFolder()));

        Assert.Equal(["one", "print(1)"], Get("level.txt", "luascript"));
        if (offset == 0) // what is turned over by itself has no padding
            Assert.Equal(["s"], Get("single"));

        Func<byte[], byte[]> Store(string name) => plain =>
        {
            var padding = new byte[offset == 0 ? 0 : offset + (name.Length % mod)];
            return Turn([.. padding, .. plain, .. padding], worker);
        };
    }

    [Fact]
    public void Released_bundles_stay_until_memory_is_short()
    {
        var names = Enumerable.Range(0, 12).Select(static i => $"level{i}").ToArray();
        foreach (var name in names)
            Pack(name, name, needs: ["shared things"]);
        Pack("shared things", "s");
        StartLoader();
        Get(names);

        var dropped = false;
        AssetLoader.LoadAssetAsync("level0", null, _ => dropped = true);
        AssetLoader.UnloadAssetBundle("level0");
        foreach (var name in names)
            AssetLoader.UnloadAssetBundle(name);
        Play.Run(seconds: 3);
        Assert.False(dropped);
        Assert.True(IsOpen("shared things"));

        AssetBundleManager.MEM_UNLOAD_SIZE = int.MaxValue;
        Assert.Equal(["level3"], Get("level3"));
        Play.Run(seconds: 3);
        Assert.True(IsOpen("level3") && IsOpen("shared things"));
        Assert.InRange(names.Count(IsOpen), 1, 7);

        Assert.Equal(names, Get(names));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Scripts_can_have_a_bundle_loaded_anew_that_is_on_its_way()
    {
        Pack("level", "l", needs: ["pictures"]);
        Pack("pictures", "p");
        StartLoader();
        object? level = null;
        AssetLoader.LoadAssetAsync("level", null, asset => level = asset);
        var coming = AssetBundleManager.GetLoadState("pictures")!;
        AssetBundleManager.BundleToLoadingRemove(coming);
        Assert.False(AssetBundleManager.IsBundleToLoading("pictures"));
        Play.Run(seconds: 5);
        Assert.Equal("l", TextOf(level));

        AssetLoader.UnloadAssetBundle("level");
        AssetBundleManager.TriggerUnLoaded("pictures");
        AssetBundleManager.AddNextUnloadOp("pictures");
        Assert.True(AssetBundleManager.IsBundleToUnLoad("level"));
    }

    [Fact]
    public void A_bundle_that_is_there_stays_when_a_script_has_it_loaded_anew()
    {
        Pack("level", "l");
        StartLoader();
        Get("level");
        AssetBundleManager.ReWebLoad(AssetBundleManager.GetLoadState("level")!, "slow", null);
        Play.Run(seconds: 5);
        Assert.Equal(["l"], Get("level"));
    }

    [Fact]
    public void Bundles_that_nobody_needs_any_more_go_too()
    {
        Pack("one", "1", needs: ["pictures"]);
        Pack("lost", "2", needs: ["sounds"]);
        Pack("pictures", "p");
        Pack("sounds", "s");
        Pack("king", "k", needs: ["queen"]);
        Pack("queen", "q", needs: ["king"]);
        File.Delete(FileOf("lost"));
        StartLoader();
        AssetBundleManager.MEM_UNLOAD_COUNT = 1;

        Get("one", "lost", "pictures", "king", "queen");
        AssetLoader.UnloadAssetBundle("king");
        AssetLoader.UnloadAssetBundle("queen");
        AssetLoader.UnloadAssetBundle("one");
        AssetLoader.UnloadAssetBundle("lost");
        AssetBundleManager.UnloadAllUnusedBundle(100);
        Assert.Equal((false, false, true), (IsOpen("one"), IsOpen("sounds"), IsOpen("pictures")));
        Assert.False(IsOpen("king") || IsOpen("queen"));

        var isAnswered = false;
        AssetLoader.LoadAssetAsync("pictures", null, _ => isAnswered = true);
        AssetLoader.UnloadAssetBundle("pictures");
        AssetLoader.UnloadAssetBundle("pictures");
        AssetBundleManager.UnloadAllUnusedBundle(100);
        Play.RunFrames(2);
        Assert.False(IsOpen("pictures") || isAnswered);
    }

    /// <summary>As when a game is left while its sounds are still being fetched.</summary>
    [Fact]
    public void What_comes_after_those_that_needed_it_were_closed_goes_too()
    {
        Pack("level", "l", needs: ["sounds"]);
        Pack("sounds", "s");
        StartLoader();
        AssetBundleManager.MEM_UNLOAD_COUNT = 1;
        var late = new TaskCompletionSource<Bundle?>();
        AssetBundleManager.hashPackageAssets!.loadFunc = (_, name, bundle, _, _) => bundle.m_AssetBundleRequest = name == "sounds" ? late.Task : Bundle.OpenAsync(FileOf(name));
        Get("level");
        AssetLoader.UnloadAssetBundle("level");
        AssetBundleManager.UnloadAllUnusedBundle(100);
        Assert.False(IsOpen("level"));

        late.SetResult(Bundle.Open(FileOf("sounds")));
        Play.RunFrames();
        AssetBundleManager.UnloadAllUnusedBundle(100);
        Assert.False(IsOpen("sounds"));
    }

    [Fact]
    public void Who_has_released_a_bundle_before_it_came_isn_t_answered_with_the_next_one()
    {
        Pack("board", "b");
        StartLoader();
        var told = "";
        AssetLoader.LoadAssetAsync("board", null, _ => told += "first");
        AssetLoader.UnloadAssetBundle("board");
        AssetLoader.LoadAssetAsync("board", null, _ => told += "second");
        Play.RunFrames(10);
        Assert.Equal("second", told);
    }

    [Fact]
    public void In_whatever_order_bundles_are_asked_for_and_given_back_all_come_and_all_go()
    {
        const int count = 10;
        var random = new System.Random(1);
        for (var i = 0; i < count; i++)
            Pack($"b{i}", $"{i}", needs: [.. Enumerable.Range(0, count).Where(other => other != i && random.Next(6) == 0).Select(static other => $"b{other}")]);
        StartLoader();
        AssetBundleManager.MEM_UNLOAD_COUNT = 0;
        for (var round = 0; round < 50; round++)
        {
            var held = new List<int>();
            for (var step = 0; step < 200; step++)
            {
                var i = random.Next(count);
                var kind = random.Next(8);
                if (kind < 3)
                {
                    held.Add(i);
                    AssetLoader.LoadAssetAsync($"b{i}", null, asset => Assert.Equal($"{i}", TextOf(asset)));
                }
                else if (kind < 6 && held.Remove(i))
                {
                    AssetLoader.UnloadAssetBundle($"b{i}");
                }
                else if (kind == 6)
                {
                    AssetBundleManager.UnloadAllUnusedBundle(random.Next(101));
                }
                else
                {
                    Play.RunFrames(random.Next(3));
                }
            }

            Assert.Equal(held.Distinct().Select(static i => $"{i}"), Get([.. held.Distinct().Select(static i => $"b{i}")]));
            foreach (var i in held.Concat(held.Distinct()))
                AssetLoader.UnloadAssetBundle($"b{i}");
            AssetBundleManager.UnloadAllUnusedBundle(100);
            AssetBundleManager.UnloadAllUnusedBundle(100);
            Assert.Equal([BaseLoader.GetBundlePlatformFolder()], AssetBundleManager.GetLoadedAssetBundles().Keys);
        }

        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Assets_that_somebody_has_destroyed_are_loaded_again()
    {
        Pack("board", "one|two");
        StartLoader();
        for (var i = 0; i < 2; i++)
        {
            EngineObject? main = null;
            EngineObject[] all = [];
            AssetLoader.LoadAssetAsync("board", null, asset => main = (EngineObject?)asset);
            AssetLoader.LoadAssetBundleLoadAllAssetsAsync("board", assets => all = (EngineObject[])assets!);
            Play.RunFrames(10);
            Assert.Equal("one", TextOf(main));
            Assert.Equal(["one", "two"], all.Where(static asset => asset != null).Select(TextOf));
            foreach (var asset in all)
                asset.DestroyNow();
        }
    }

    [Fact]
    public void Who_waits_is_told_once_when_all_bundles_are_forgotten()
    {
        Pack("board", "one");
        Pack("hall.scene", "{}");
        StartLoader();
        var told = new List<string>();
        AssetLoader.LoadAssetAsync("board", null, _ =>
        {
            AssetLoader.LoadLevelAsync("hall.scene", null, isAdditive: true, () => told.Add("scene"));
            AssetBundleManager.ClearMGRCollection();
        });
        AssetLoader.LoadAssetAsync("board", null, asset => told.Add(TextOf(asset)));
        Play.RunFrames(10);
        Assert.Equal(["none", "scene"], told);
    }

    [Fact]
    public void A_scene_loads_from_its_bundle_and_a_missing_one_ends_too()
    {
        Pack("hall.scene", """{ "children": [{ "name": "Hall" }] }""");
        StartLoader();

        var ends = 0;
        AssetLoader.LoadLevelAsync("hall.scene", null, isAdditive: true, () => ends++);
        AssetLoader.LoadLevelAsync("nowhere", null, isAdditive: true, () => ends++);
        AssetLoader.LoadLevelAsync("", "Hall", isAdditive: true, () => ends++);
        Play.RunFrames(10);
        Assert.Equal(3, ends);
        Assert.True(Scene.Find("Hall") != null);

        var operation = AssetBundleManager.LoadLevelAsync("hall.scene", null, isAdditive: true);
        var waiting = Scene.Create("Waiting").Transform.StartRoutine(operation);
        Play.RunFrames(2);
        Scene.Find("Hall")!.DestroyNow();
        Scene.Find("Hall")!.DestroyNow();
        Assert.False(operation.Update()); // it has loaded it already
        Play.RunFrames(2);
        Assert.True(operation.IsDone() && waiting.IsDone && Scene.Find("Hall") == null);
    }

    [Fact]
    public void A_scene_that_is_added_right_after_another_one_stays()
    {
        Pack("hall.scene", """{ "children": [{ "name": "Hall" }] }""");
        Pack("lamp.scene", """{ "children": [{ "name": "Lamp" }] }""");
        StartLoader();

        for (var time = 0; time < 2; time++) // the second time, both bundles are there
        {
            AssetLoader.LoadLevelAsync("hall.scene", null, isAdditive: false, null);
            AssetLoader.LoadLevelAsync("lamp.scene", null, isAdditive: true, null);
            Play.RunFrames(10);
            Assert.True(Scene.Find("Hall") != null && Scene.Find("Lamp") != null);
        }
    }

    [Fact]
    public void The_size_of_a_bundle_has_all_that_it_needs_before_anybody_loads_it()
    {
        Pack("level", "l", needs: ["pictures"]);
        Pack("pictures", "p");
        StartLoader();
        AssetBundleManager.hashRemote = new hashCheck { list = new() { ["level"] = ["1", "", "5"], ["pictures"] = ["1", "", "10"] } };
        Assert.Equal(15, AssetBundleManager.GetResSize("level"));
    }

    private static int CountOf(string bundle) => AssetBundleManager.GetLoadState(bundle)!.m_ReferencedCount;

    private static bool IsOpen(string bundle) => AssetBundleManager.GetLoadState(bundle)?.IsMem == true;

    /// <summary>Starts the loader anew, with a package that has a "board".</summary>
    /// <returns>What tells the player of trouble.</returns>
    private SceneObject StartAgain(Action beforeStart)
    {
        Pack("board", "b");
        StartLoader();
        Scene.Get<AssetLoader>().Object.DestroyNow();
        Scene.Get<AssetBundleManager>().Object.DestroyNow();
        beforeStart();
        var root = Scene.Create(Template("""{ "Canvas": {}, "children": [{ "active": false, "Text": {} }] }"""));
        root.Name = "ConfirmRoot";
        Scene.Create("Loader").Add<AssetLoader>();
        return root.Children[0];
    }

    private static byte[] Turn(byte[] bytes, int step)
    {
        ResKey.CalContent(bytes, bytes.Length, step);
        return bytes;
    }

    private void Spoil(string file, string fault)
    {
        var bytes = File.ReadAllBytes(file);
        switch (fault)
        {
            case "missing":
                File.Delete(file);
                break;
            case "cut":
                File.WriteAllBytes(file, bytes[..^16]);
                break;
            case "swapped":
                File.Copy(FileOf("other"), file, overwrite: true);
                break;
            case "tampered":
                bytes[^1] ^= 1;
                File.WriteAllBytes(file, bytes);
                break;
            case "unlisted":
                Listed.list!.Remove(Path.GetFileName(file));
                break;
        }
    }
}
