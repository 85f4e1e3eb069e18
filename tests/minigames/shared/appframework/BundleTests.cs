using System.Text;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace MiniGames.Tests.AppFramework;

/// <summary>Bundles as an update has brought them.</summary>
public sealed class BundleTests : FrameworkTest
{
    private const string Folder = "content/casualgame/brainteaser/resource/resources";

    public BundleTests()
    {
        var list = new AssetTotalInfo();
        Save(list, "toys", [], ("toy.template", """{ "name": "Toy" }"""), ("toy2.template", """{ "namespace": "VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool", "name": "Toy 2", "TemplateInfo": {} }"""));
        Save(list, "tables", ["ResAssetbundle/toys"], ("prices.txt", "7"));
        ResourceLoad.SaveJson(list, Path.Combine(Updates, PathConst.ASSET_INFO_FILE_NAME));
        ResourceLoad.EnableAssetBundle = true;
    }

    [Fact]
    public void A_bundle_is_open_as_long_as_somebody_needs_it()
    {
        var toy = ResourceLoad.LoadTemplate("Toy")!;
        Assert.Null(ResourceLoad.LoadTemplate("Ball"));
        Assert.Equal(("Toy(Clone)", 3), (toy.Name, AssetBundleManager.GetAllFileInDir("").Count));
        Play.Run(3);
        Assert.Single(Bundle.All);

        var prices = ResourceLoad.LoadResource<TextAsset>("prices")!;
        Assert.Same(prices, ResourceLoad.LoadResource<TextAsset>("prices"));
        toy.Destroy();
        ResourceLoad.UnloadResource(prices);
        Play.Run(3);
        Assert.Equal(("7", 2), (prices.Text, Bundle.All.Count)); // one needs the other
        ResourceLoad.UnloadResource(prices);
        Play.Run(3);
        Assert.Empty(Bundle.All);
    }

    [Fact]
    public void An_object_knows_one_template()
    {
        var toy = ResourceLoad.LoadTemplate("toy2")!;
        Assert.Equal("toy2", Assert.Single(toy.FindAll<TemplateInfo>(In.AllChildren)).templateName);
    }

    [Fact]
    public void Who_cannot_wait_gets_what_is_loading()
    {
        var ended = new List<string>();
        ResourceLoad.PreloadResource(["toy", "prices"], allInBundle: false, "first", () => ended.Add("first"));
        ResourceLoad.PreloadResource(["toy"], allInBundle: true, "second", () => ended.Add("second"));
        ResourceLoad.StopPreloadByName("second");
        Assert.NotNull(ResourceLoad.LoadTemplate("toy"));
        RunUntil(() => ended.Count > 0);
        Play.Run(1);
        Assert.Equal(["first"], ended);
        Assert.Equal(2, Bundle.All.Count);
        ResourceLoad.CheckAllAssetBundle();
        Play.Run(3);
        Assert.Single(Bundle.All);
        ResourceLoad.UnloadAllResource();
        Assert.Empty(Bundle.All);
    }

    private static void Save(AssetTotalInfo list, string name, List<string> depends, params (string File, string Content)[] assets)
    {
        var writer = new BundleWriter();
        var info = new AssetInfo { bundleName = PathConst.AB_DIR_NAME + "/" + name, depends = depends };
        foreach (var (file, content) in assets)
        {
            writer.Add($"{Folder}/{file}", Encoding.UTF8.GetBytes(content));
            info.resources.Add(new AssetResource { ResourceName = $"{Folder}/{Path.GetFileNameWithoutExtension(file)}", ResourcePath = $"{Folder}/{file}" });
        }

        ResourceLoad.SaveFile(writer.ToBytes(), Path.Combine(Updates, info.bundleName));
        list.allAssetBundles.Add(info);
    }
}
