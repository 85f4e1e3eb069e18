using System.Diagnostics;
using Engine;
using Pack.Bundles;
using War.Base;

namespace Pack.Tests;

using Folders = Engine.Folders;

public sealed class PackageTests : PackTest
{
    public PackageTests()
    {
        WriteSource("game.scene", """{ "children": [{ "template": "startup/sign.template" }] }""");
        WriteSource("startup/sign.template", """{ "name": "Sign", "SpriteRenderer": { "Sprite": "ui/button.sprite" } }""");
        WriteSource("level.template", """{ "name": "Level", "children": [{ "template": "startup/sign.template" }] }""");
        WriteSource("ui/button.svg", Square());
        WriteSource("scripts/init.lua", "print 'here'");
        Assets.Folder = Folders.Package = Folders.Temporary + "/package";
        AssetBundleManager.s_IsLocalRWing = true;
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(3, 0, 0)]
    [InlineData(0, 100, 7)]
    [InlineData(3, 100, 7)]
    public void The_client_loads_everything_from_the_package(int step, int offset, int mod)
    {
        Build();
        var plain = File.ReadAllBytes(BaseLoader.GetPackageAssetsPath() + "level.template");
        BuiltIn.Folder = Directory.CreateDirectory(Folders.Temporary + "/builtin").FullName;
        File.WriteAllText(BuiltIn.Folder + "/bconfig.data", $$"""
            { "namespace": "War.Common", "type": "ResKey", "keys": [
                { "key": "worker", "Text": "{{step}}" }, { "key": "abBaseOffset", "Text": "{{offset}}" }, { "key": "abNameMod", "Text": "{{mod}}" }] }
            """);
        StoredPackage.Write(Folders.Package, Result, null, Device.Platform);
        var isStoredPlain = step + offset == 0;
        Assert.Equal(isStoredPlain, plain.AsSpan().SequenceEqual(File.ReadAllBytes(BaseLoader.GetPackageAssetsPath() + "level.template")));
        if (!isStoredPlain)
            Assert.Equal(plain, File.ReadAllBytes(BaseLoader.GetPackageAssetsPath().Replace(Folders.Package, Path.ChangeExtension(Folders.Package, ".server")) + "level.template"));
        Assert.Equal("Sign", Assets.Get<SceneObject>("game.scene").Children[0].Name);
        Scene.Create("Loader").Add<AssetLoader>();
        Play.RunFrames(10);

        var loaded = new List<object?>();
        AssetLoader.LoadAssetAsync("level.template", null, loaded.Add);
        AssetLoader.LoadAssetAsync("ui/button.sprite", null, loaded.Add);
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync("luascript", scripts => loaded.Add(((object[])scripts!)[0]));
        Play.RunFrames(10);
        Assert.Equal(["Level", "Sprite", "print 'here'"], loaded.Select(static asset => asset switch
        {
            SceneObject template => template.Name,
            TextAsset text => text.Text,
            _ => asset!.GetType().Name,
        }).Order());
        Assert.Empty(Play.Errors);
        Assert.DoesNotContain("here", File.ReadAllText(BaseLoader.GetPackageAssetsPath() + "luascript.zip"));
    }

    [Fact]
    public void Only_what_changed_gets_a_new_version()
    {
        Build();
        Assert.Empty(Build());

        WriteSource("level.template", """{ "name": "Another" }""");
        Assert.Equal([BaseLoader.GetBundlePlatformFolder(), "level.template"], Build().Order());
        DeleteSource("startup/sign.template");
        Build();

        var list = hashCheck.Parse(File.ReadAllText(BaseLoader.GetPackageAssetsPath() + "files.txt"))!;
        Assert.Equal(("1", "2", "current"), (list.GetVer("ui/shared"), list.GetVer("level.template"), list.GetVer("startup/sign.template")));
        Assert.False(File.Exists(BaseLoader.GetPackageAssetsPath() + "startup/sign.template"));
    }

    [Theory]
    [InlineData("toys/car.solid", """{ "pieces": [{ "box": [1, 1, 1], "color": "sea" }] }""", """{ "template": "toys/car.template", "name": "Part" }""")]
    [InlineData("toys/car.svg", "<svg viewBox='0 0 9 9'/>", """{ "name": "Part", "SpriteRenderer": { "Sprite": "toys/car.sprite" } }""")]
    [InlineData("toys/car.sound", """{ "layers": [{ "play": "sine", "notes": "C5" }] }""", """{ "name": "Part", "SoundSource": { "Clip": "toys/car.wav" } }""")]
    public void What_uses_a_mended_source_is_whole_again(string source, string text, string user)
    {
        WriteSource("level.template", $$"""{ "children": [{{user}}] }""");
        WriteSource("common/sounds/instruments.json", "{}");
        WriteSource(source, "{ broken");
        Build();
        WriteSource(source, text);
        Assert.Empty(Run());
        Build();

        var level = Load("level.template");
        Assert.Equal("Part", level.Children[0].Name);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void What_a_level_names_and_isnt_there_is_told_until_it_is_there()
    {
        WriteSource("level.template", "{\n\"SpriteRenderer\": { \"Sprite\": \"ui/buton.sprite\" } }");
        for (var run = 0; run < 2; run++)
        {
            Run();
            Assert.Equal(["level.template(2): there is no \"ui/buton.sprite\"; did you mean \"ui/button.sprite\"?"], StoredPackage.Write(Folders.Package, Result, null, Device.Platform));
        }

        WriteSource("ui/buton.svg", Square());
        Run();
        Assert.Empty(StoredPackage.Write(Folders.Package, Result, null, Device.Platform));
    }

    [Fact]
    public void Volumes_that_the_first_scene_sets_hold_for_all_bundles()
    {
        const string sound = """ "SoundSource": { "Group": "game.mixer/Master" } """;
        WriteSource("game.mixer", """{ "Groups": { "Master": "All" } }""");
        WriteSource("game.scene", $$"""{ "children": [{ "name": "Main", {{sound}} }] }""");
        WriteSource("level.template", $$"""{ {{sound}} }""");
        Build();
        Assets.PrefersBundles = true;
        var before = Assets.Get<SceneObject>("game.scene");
        Assert.Same(before.Get<SoundSource>(In.Children).Group, Load("level.template").Get<SoundSource>().Group);

        WriteSource("game.mixer", """{ "Groups": { "Master": "Every" } }""");
        Build();
        Assert.Contains("Every", File.ReadAllText(Folders.Package + "/game.mixer"));
    }

    [Fact]
    public void Whenever_the_packer_is_ended_all_is_as_before_or_as_it_shall_be()
    {
        const int cards = 300, moments = 30;
        var result = Folders.Temporary + "/ended";
        Change(0);
        var clock = Stopwatch.StartNew();
        Finish(result);
        var duration = clock.Elapsed;
        for (var i = 1; i <= moments; i++)
        {
            Change(i);
            using (var packer = Start(result))
            {
                packer.WaitForExit(duration * i / moments);
                packer.Kill();
                packer.WaitForExit();
            }

            Assert.Single(Enumerable.Range(0, cards).Select(card => File.ReadAllText($"{result}/cards/{card}.template")).Distinct());
            var list = hashCheck.Parse(File.ReadAllText(BundlesOf(result) + "files2.txt"))!.list!;
            Assert.All(list, bundle => Assert.Equal(bundle.Value[3], $"{Crc32.Of(File.ReadAllBytes(BundlesOf(result) + bundle.Key))}"));
        }

        Change(0); // as if nothing had happened, which a packer must not believe
        using (var other = Start(result)) // two at once
        {
            Finish(result);
            other.WaitForExit();
            Assert.Equal(0, other.ExitCode);
        }

        Finish(result + "-anew");
        Assert.Equal(Describe(result + "-anew"), Describe(result));
        Assert.Equal(Describe(BundlesOf(result + "-anew")), Describe(BundlesOf(result)));

        void Change(int number)
        {
            for (var card = 0; card < cards; card++)
                WriteSource($"cards/{card}.template", $$"""{ "name": "{{number}}" }""");
        }

        void Finish(string result)
        {
            using var packer = Start(result);
            packer.WaitForExit();
            Assert.Equal(0, packer.ExitCode);
        }

        static string BundlesOf(string result) => $"{result}.package/AssetBundles/{BaseLoader.GetBundlePlatformFolder()}/";

        // Lists and hidden files also tell how often and when something was packed.
        static List<string> Describe(string folder) => [.. Directory.GetFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => (Name: Path.GetRelativePath(folder, file), Sum: Crc32.Of(File.ReadAllBytes(file))))
            .Where(static file => file.Name is not (['.', ..] or "files.txt" or "files2.txt" or "update.json" or "package.json"))
            .Select(static file => $"{file.Name} {file.Sum}").Order(StringComparer.Ordinal)];
    }

    /// <summary>Loads a template as the client does, which has only the package.</summary>
    private SceneObject Load(string path)
    {
        Scene.Create("Loader").Add<AssetLoader>();
        Play.RunFrames(10);
        SceneObject? loaded = null;
        AssetLoader.LoadAssetAsync(path, null, asset => loaded = (SceneObject?)asset);
        Play.RunFrames(10);
        return loaded!;
    }

    private IReadOnlyCollection<string> Build()
    {
        Run();
        var package = new Package(Folders.Package, Result);
        package.Write();
        return package.Done;
    }
}
