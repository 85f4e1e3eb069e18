using Engine;
using War.UI;

namespace Framework.Tests;

public sealed class LoaderTests : BundleTest
{
    [Fact]
    public void Decorations_come_and_go_with_their_screen()
    {
        Pack("tree.template", """{ "name": "Tree" }""");
        Pack("lamp.template", """{ "name": "Lamp", "children": [{ "name": "Bulb" }] }""");
        StartLoader();
        var loader = Scene.Create("Screen").Add<DynamicSceneObjectLoader>();
        (loader.abnames, loader.flowParentLayer, loader.Object.Layer) = (["tree.template", "lamp.template"], true, 5);
        var told = 0;
        loader.loadComplete = _ => told++;

        loader.Load();
        loader.Unload();
        loader.Load(); // while the first answers are still to come
        loader.Load();
        Play.RunFrames(10);
        Assert.Equal((2, 2, 1), (loader.gos.Count, loader.Object.Children.Count, told));
        Assert.Equal(5, loader.gos["lamp.template"].GetChild("Bulb").Layer);

        loader.Unload();
        Assert.Empty(loader.Object.Children);
    }
}
