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
        Folders.Package = Folders.Temporary + "/package";
        AssetBundleManager.s_IsLocalRWing = true;
    }

    [Fact]
    public void The_client_loads_everything_from_the_package()
    {
        Build();
        Assets.Folder = Folders.Package;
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

    private IReadOnlyCollection<string> Build()
    {
        Run();
        var package = new Package(Folders.Package, Assets.Folder);
        package.Write();
        return package.Done;
    }
}
