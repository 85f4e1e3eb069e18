using System.Text;
using Engine;
using Engine.Tests;
using War.Base;

namespace Framework.Tests;

/// <summary>A test with a package of its own, in which every text asset is a bundle.</summary>
public abstract class BundleTest : EngineTest
{
    private readonly Dictionary<string, string[]> dependencies = [];

    protected BundleTest()
    {
        Folders.Package = Folders.Temporary + "/package";
        AssetBundleManager.s_IsLocalRWing = true;
    }

    protected static string BundleFolder => BaseLoader.GetPackageAssetsPath();

    /// <summary>The package's list, as it will be written.</summary>
    protected hashCheck Listed { get; } = new() { list = [] };

    protected static string FileOf(string bundle) => BundleFolder + AssetBundleManager.GetEncryAssetBundleName(bundle);

    protected static BundleWriter BundleOf(string name, string text)
    {
        var bundle = new BundleWriter();
        foreach (var (asset, i) in text.Split('|').Select(static (part, i) => (part, i)))
            bundle.Add(i == 0 ? name : $"{name}{i}", Encoding.UTF8.GetBytes(asset));
        return bundle;
    }

    protected static string?[] EntryOf(byte[] plain, byte[] stored, string version = "1") =>
        [version, Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(plain)), $"{stored.Length}", $"{Crc32.Of(stored)}", $"{Crc32.Of(plain)}"];

    /// <summary>Puts a bundle into the package.</summary>
    /// <param name="text">The main asset; further ones behind "|".</param>
    /// <param name="store">Makes the stored form of the plain one.</param>
    protected void Pack(string name, string text, string[]? needs = null, Func<byte[], byte[]>? store = null) => Pack(name, BundleOf(name, text), needs, store);

    protected void Pack(string name, BundleWriter bundle, string[]? needs = null, Func<byte[], byte[]>? store = null)
    {
        var plain = bundle.ToBytes();
        var stored = store != null ? store([.. plain]) : plain;
        SafeFile.Write(FileOf(name), stored);
        dependencies[name] = needs ?? [];
        Listed.list![AssetBundleManager.GetEncryAssetBundleName(name)] = EntryOf(plain, stored);
    }

    /// <summary>Writes lists and manifest, and starts the loader.</summary>
    protected void StartLoader(Func<byte[], byte[]>? storeManifest = null, Action? beforeStart = null)
    {
        var name = BaseLoader.GetBundlePlatformFolder();
        var facts = dependencies.Select(static bundle => $"\"{bundle.Key}\": {{ \"Dependencies\": [{string.Join(", ", bundle.Value.Select(static other => $"\"{other}\""))}] }}");
        var manifest = new BundleWriter();
        manifest.Add(name + ".manifest", Encoding.UTF8.GetBytes($"{{ \"Bundles\": {{ {string.Join(", ", facts)} }} }}"));
        var plain = manifest.ToBytes();
        var stored = storeManifest != null ? storeManifest([.. plain]) : plain;
        SafeFile.Write(BundleFolder + name, stored);
        Listed.list![name] = EntryOf(plain, stored);
        SafeFile.Write(BundleFolder + "files.txt", Listed.ToBytes());

        beforeStart?.Invoke();

        Scene.Create("Loader").Add<AssetLoader>();
        Play.RunFrames(10);
        Assert.True(AssetLoader.IsReady);
    }

    /// <summary>What comes for each name: a text, "none", or null if there is no answer at all.</summary>
    protected string?[] Get(params string[] bundles)
    {
        var answers = new string?[bundles.Length];
        for (var i = 0; i < bundles.Length; i++)
        {
            var place = i;
            AssetLoader.LoadAssetAsync(bundles[i], null, asset => answers[place] += TextOf(asset));
        }

        Play.RunFrames(10);
        return answers;
    }

    protected static string TextOf(object? asset) => asset is TextAsset text ? text.Text : "none";
}
