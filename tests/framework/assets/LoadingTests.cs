using Engine;
using Engine.Tests;
using War.Base;

namespace Framework.Tests;

public class LoadingTests : EngineTest
{
    [Fact]
    public void X()
    {
        Folders.Package = "/work/wt/assets/out/content.package";
        Assets.Folder = Folders.Package;
        Scene.Create("Loader").Add<AssetLoader>();
        var sw = System.Diagnostics.Stopwatch.StartNew();
        Play.RunFrames(10);
        Console.WriteLine(sw.ElapsedMilliseconds);
        Assert.True(AssetLoader.IsReady);
        object? got = null, sprite = null;
        AssetLoader.LoadAssetAsync("kit.template", null, o => got = o);
        AssetLoader.LoadAssetAsync("common/ui/panel.sprite", null, o => sprite = o);
        Play.RunFrames(60);
        Console.WriteLine(sw.ElapsedMilliseconds);
        Assert.IsType<SceneObject>(got);
        Assert.IsType<Sprite>(sprite);
        Assert.Empty(Play.Errors);
    }
}
