namespace Engine.Tests;

public sealed class ServiceTests : EngineTest
{
    private readonly List<string> calls = [];

    [Fact]
    public void Checksums_are_those_of_zip_files_however_long_the_pieces()
    {
        Assert.Equal(0xCBF43926, Crc32.Of("123456789"u8));

        var bytes = Enumerable.Range(0, 999).Select(static i => (byte)(i * i)).ToArray();
        foreach (var length in new[] { 127, 128, 191, 192, 255, 999 })
        {
            var sum = 0u;
            foreach (var value in bytes[..length])
                sum = Crc32.Of([value], sum);
            Assert.Equal(sum, Crc32.Of(bytes.AsSpan(0, length)));
            Assert.Equal(sum, Crc32.Of(bytes.AsSpan(7, length - 7), Crc32.Of(bytes.AsSpan(0, 7))));
        }
    }

    [Fact]
    public void Preferences_outlive_the_run()
    {
        using var folder = new TemporaryFolder();
        Folders.Persistent = folder.Path;
        Preferences.SetInt("level", 3);
        Preferences.SetFloat("volume", 0.5f);
        Preferences.SetText("name", "绳子");
        Preferences.SetText("volume", "loud"); // a name stands for one value
        Preferences.SetInt("gone", 1);
        Preferences.Delete("gone");

        Game.Reset();
        Folders.Persistent = folder.Path;
        Assert.Equal((3, 0.25f, "loud", "绳子"), (Preferences.GetInt("level"), Preferences.GetFloat("volume", 0.25f), Preferences.GetText("volume"), Preferences.GetText("name")));
        Assert.False(Preferences.Has("gone"));
        Assert.Equal(["preferences.json"], Directory.GetFiles(folder.Path).Select(Path.GetFileName));
    }

    [Fact]
    public void Preferences_of_two_clients_are_merged()
    {
        var file = Folders.Persistent + "/preferences.json";
        foreach (var name in new[] { "both", "mine", "theirs", "old" })
            Preferences.SetInt(name, 1);
        Preferences.Save();
        File.WriteAllText(file, """{ "Ints": { "both": 2, "mine": 1, "theirs": 3, "old": 1, "new": 4 } }""");
        Preferences.SetInt("both", 5);
        Preferences.SetText("mine", "six");
        Preferences.Delete("old");
        Preferences.Save();
        Assert.Equal((5, 3, 0, 4, "six"), (Preferences.GetInt("both"), Preferences.GetInt("theirs"), Preferences.GetInt("old"), Preferences.GetInt("new"), Preferences.GetText("mine")));

        var count = file + ".count";
        File.WriteAllText(count, "");
        Parallel.For(0, 80, _ =>
        {
            using (SafeFile.Lock(file))
                File.WriteAllText(count, File.ReadAllText(count) + "|");
        });
        Assert.Equal(80, File.ReadAllText(count).Length);
    }

    [Theory]
    [InlineData("", 1, "first")]
    [InlineData("[3]", 1, "first")]
    [InlineData("\0\0\0\0", 1, "first")]
    [InlineData("""{ "Ints": { "level": 3 }, "Texts": { "name": "thi""", 3, "first")]
    [InlineData("""{ "Ints": 3, "Texts": { "name": "third" } }""", 1, "third")]
    [InlineData("""{ "Ints": { "level": 99999999999, "a": {}, "b": null }, "Floats": { "c": 1e999, "d": "NaN" }, "Texts": { "name": "third", "e": [["f"]] } }""", 1, "third")]
    public void Damaged_preferences_are_kept_and_what_was_saved_before_fills_the_gaps(string damage, int level, string name)
    {
        using var folder = new TemporaryFolder();
        var file = folder.Path + "/preferences.json";
        Folders.Persistent = folder.Path;
        foreach (var (older, text) in new[] { (1, "first"), (2, "second") })
        {
            Preferences.SetInt("level", older);
            Preferences.SetText("name", text);
            Assert.True(Preferences.Save());
        }

        File.WriteAllText(file, damage);
        for (var run = 0; run < 2; run++)
        {
            Game.Reset();
            Folders.Persistent = folder.Path;
            Play.Errors.Clear();
            Assert.Equal((level, name), (Preferences.GetInt("level"), Preferences.GetText("name")));
            Assert.Equal(run == 0, Play.Errors.Any(error => error.StartsWith(file + " is damaged")));
            Preferences.SetFloat("more", 1);
            Assert.True(Preferences.Save());
        }

        Assert.Equal(damage, File.ReadAllText(file + ".damaged"));
    }

    [Fact]
    public void Preferences_bear_what_is_broken_by_half()
    {
        var file = Folders.Persistent + "/preferences.json";
        File.WriteAllText(file, """{ "Ints": { "won": 3 }, "Texts": { "a": "\\ud800 \ud800 \ud83d\ude00", "\udc00": "b" } }""");
        Assert.Equal((3, @"\ud800 \ufffd 😀", "b"), (Preferences.GetInt("won"), Preferences.GetText("a").Replace("\ufffd", @"\ufffd"), Preferences.GetText("\ufffd")));

        Preferences.SetText("half", "\ud800");
        Preferences.SetText("none", null!);
        Assert.Throws<ArgumentNullException>(() => Preferences.SetText(null!, "x"));
        File.WriteAllText(file + ".0123.half", "{");
        Assert.True(Preferences.Save());
        Assert.Equal(["preferences.json", "preferences.json.last"], Directory.GetFiles(Folders.Persistent).Select(Path.GetFileName).Order());

        File.Delete(file);
        Directory.CreateDirectory(file + "/folder");
        Preferences.SetInt("won", 4);
        Assert.True(Preferences.Save());
        Assert.True(Directory.Exists(file + ".damaged/folder"));
    }

    [Fact]
    public void Preferences_wait_for_a_disk_that_takes_them()
    {
        var file = Folders.Persistent + "/preferences.json";
        Directory.CreateDirectory(file + ".lock"); // as if nothing might be written there
        Preferences.SetInt("won", 4);
        Assert.False(Preferences.Save());
        Assert.Single(Play.Errors);
        Directory.Delete(file + ".lock");
        Assert.True(Preferences.Save());
        Assert.Contains("\"won\":4", File.ReadAllText(file));
    }

    /// <summary>The path is as long as the system allows, so there is none for the file that is written first.</summary>
    [Fact]
    public void Damaged_preferences_stay_until_others_can_take_their_place()
    {
        if (!OperatingSystem.IsLinux())
            return;

        using var folder = new TemporaryFolder();
        var path = folder.Path;
        while (path.Length < 4060)
            path += "/" + new string('a', Math.Clamp(4059 - path.Length, 1, 200));
        Directory.CreateDirectory(path);
        File.WriteAllText(path + "/preferences.json", """{ "Ints": { "level": 3 }, "Te""");
        Folders.Persistent = path;
        Preferences.SetInt("more", 1);
        Assert.False(Preferences.Save());
        Game.Reset();
        Folders.Persistent = path;
        Assert.Equal(3, Preferences.GetInt("level"));
    }

    [Fact]
    public void What_a_killed_program_has_half_written_goes()
    {
        var half = Folders.Persistent + "/downloads/bundle.0123.half";
        SafeFile.Write(half, [1]);
        SafeFile.RemoveHalves(Folders.Persistent, TimeSpan.FromHours(1));
        Assert.True(File.Exists(half));
        SafeFile.RemoveHalves(Folders.Persistent, TimeSpan.Zero);
        Assert.False(File.Exists(half));
    }

    [Fact]
    public void The_cache_forgets_what_was_not_used_for_longest()
    {
        string Hash(int number) => number.ToString("x32");
        BundleCache.Folder = Folders.Persistent + "/cache/";
        BundleCache.LargestSize = 250;
        for (var i = 0; i < 2; i++)
            File.SetLastWriteTimeUtc(BundleCache.Store("cards.png", Hash(i), new byte[100]), DateTime.UtcNow.AddHours(i - 5));
        BundleCache.Find("cards.png", Hash(0));
        BundleCache.Store("cards.png", Hash(2), new byte[100]);

        Assert.Equal([true, false, true], Enumerable.Range(0, 3).Select(i => BundleCache.Find("cards.png", Hash(i)) != null));
        Assert.False(Directory.Exists(Path.GetDirectoryName(BundleCache.PathOf("cards.png", Hash(1)))));
        Assert.Throws<ArgumentException>(() => BundleCache.PathOf("../../etc", Hash(1)));
        Assert.Throws<ArgumentException>(() => BundleCache.PathOf("cards", ".."));
    }

    [Fact]
    public void Built_in_files_are_found_without_their_ending()
    {
        Directory.CreateDirectory(Assets.Folder + "/texts");
        Write("texts/default.json", """{ "ok": "OK" }""");
        Write("texts/default2.json", "other");
        BuiltIn.Folder = Assets.Folder;
        Assert.Equal("""{ "ok": "OK" }""", BuiltIn.FindText("texts/default"));
        Assert.Null(BuiltIn.FindText("texts/def"));
        Assert.Null(BuiltIn.FindBytes("nowhere/default"));
    }

    [Fact]
    public void Everybody_hears_what_happens_to_the_application()
    {
        Scene.Create("Ear").Add<Ear>().Calls = calls;
        App.Paused += paused => calls.Add($"app pause {paused}");
        App.MemoryLow += () => throw new InvalidOperationException("first");
        App.MemoryLow += () => calls.Add("memory");
        App.Quitting += () => calls.Add("app quit");

        foreach (var kind in (InputKind[])[InputKind.FocusLost, InputKind.Paused, InputKind.Resumed, InputKind.MemoryLow])
            Input.Post(new InputEvent(kind));
        Play.RunFrames();
        Assert.False(App.HasFocus);
        Assert.Single(Play.Errors);

        Game.Reset();
        Assert.Equal(["focus False", "pause True", "app pause True", "pause False", "app pause False", "memory", "quit", "app quit"], calls);
    }

    [Fact]
    public void Log_lines_of_other_threads_reach_the_main_thread_in_the_next_frame()
    {
        Log.WrittenOnMainThread += Note;
        var thread = new Thread(() => Log.Error("from afar"));
        thread.Start();
        thread.Join();
        Log.Warning("from here");
        Assert.Equal(["Warning from here"], calls);
        Play.RunFrames();
        Log.WrittenOnMainThread -= Note;
        Assert.Equal(["Warning from here", "Error from afar"], calls);

        void Note(LogLine line) => calls.Add($"{line.Kind} {line.Text}");
    }

    [Theory]
    [InlineData("https://example.org/a?b=c", true)]
    [InlineData("file:///usr/bin/env", false)]
    [InlineData("calculator", false)]
    public void Only_web_addresses_are_opened(string address, bool opened)
    {
        Assert.Equal(opened, Desktop.Open(address));
        Assert.Equal(opened ? address : "", Desktop.OpenedAddress);
    }

    [Theory]
    [InlineData("en-GB", Language.English)]
    [InlineData("zh-CN", Language.ChineseSimplified)]
    [InlineData("zh-Hant-HK", Language.ChineseTraditional)]
    [InlineData("xx", Language.Unknown)]
    public void The_language_follows_from_its_tag(string tag, Language language)
    {
        Device.LanguageTag = tag;
        Assert.Equal(language, Device.Language);
    }

    private sealed class TemporaryFolder : IDisposable
    {
        public string Path { get; } = Directory.CreateTempSubdirectory("services").FullName;

        public void Dispose() => Directory.Delete(Path, recursive: true);
    }

    private sealed class Ear : Component
    {
        public List<string> Calls { get; set; } = [];

        protected override void OnPause(bool paused) => Calls.Add($"pause {paused}");

        protected override void OnFocus(bool focused) => Calls.Add($"focus {focused}");

        protected override void OnQuit() => Calls.Add("quit");
    }
}
