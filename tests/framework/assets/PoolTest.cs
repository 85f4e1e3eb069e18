using Engine;
using Engine.Tests;
using War.Base;

namespace Framework.Tests;

/// <summary>A test with the pools, and bundles to fill them from.</summary>
public abstract class PoolTest : EngineTest
{
    protected PoolTest()
    {
        Scene.Create("Loader").Add<AssetBundleManager>();
        AssetBundleManager.AssetBundleManifestObject = new BundleManifest();
        SceneObjectPool.Initialize();
        AddBundle("peg", """{ "name": "Peg" }""");
    }

    protected static void AddBundle(string name, string template)
    {
        var writer = new BundleWriter();
        writer.Add(name + ".template", System.Text.Encoding.UTF8.GetBytes(template));
        AssetBundleManager.AddLoadedAssetBundle(name, "", Bundle.Open(writer.ToBytes())!);
    }

    protected static int LoadsOf(string bundle) => AssetBundleManager.GetLoadState(bundle)!.m_ReferencedCount - 1;

    /// <summary>Requests an object and waits for it.</summary>
    protected SceneObject? Lend(string bundle = "peg")
    {
        SceneObject? lent = null;
        SceneObjectPool.GetAsync(bundle, null, obj => lent = (SceneObject?)obj, autoRelease: false);
        Play.RunFrames(5);
        return lent;
    }

    /// <summary>The errors since the last call, without the scripts' trace.</summary>
    protected string[] TakeErrors()
    {
        var errors = Play.Errors.Select(static error => error.Split("||")[0]).ToArray();
        Play.Errors.Clear();
        return errors;
    }
}
