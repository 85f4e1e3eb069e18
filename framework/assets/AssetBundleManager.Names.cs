namespace War.Base;

// The names and places of bundles.
public sealed partial class AssetBundleManager
{
    /// <summary>The bundle of a folder whose assets have none of their own.</summary>
    internal const string SharedBundle = "shared";

    /// <summary>The endings of bundles that are stored encrypted.</summary>
    private static readonly List<string> encryptedEndings = ["luascript"];

    private static string baseDownloadingUrl = "";

    /// <summary>The folder of bundles that were downloaded and kept, as an address.</summary>
    public static string BaseDownloadingURL
    {
        get => baseDownloadingUrl;
        set => (baseDownloadingUrl, BaseDownloadingPath) = (value, value.Replace("file://", ""));
    }

    public static string BaseDownloadingPath { get; private set; } = "";

    /// <summary>The folder of the package's bundles.</summary>
    public static string BaseInternalPath { get; set; } = "";

    public static bool IsEncryptType(string fileName) => encryptedEndings.Exists(ending => fileName.EndsWith(ending, StringComparison.Ordinal));

    /// <summary>The name under which a bundle is stored and listed.</summary>
    public static string GetEncryAssetBundleName(string fileName) => IsEncryptType(fileName) ? fileName + ".zip" : fileName;

    /// <summary>The path at which a bundle is stored.</summary>
    public static string GetEncryPath(string path, bool isManifest, string fileName) =>
        isManifest || !IsEncryptType(fileName) || path.EndsWith(".zip", StringComparison.Ordinal) ? path : path + ".zip";

    /// <summary>The bundle that is meant by a name: the best of its variants or, for an asset without a bundle of its own, that of its folder.</summary>
    private static string FindBundle(string name)
    {
        var known = AssetBundleManifestObject != null ? AssetBundleManifestObject.Bundles : null;
        if (known == null || string.IsNullOrEmpty(name) || known.ContainsKey(name))
            return RemapVariantName(name);

        var shared = name[..(name.LastIndexOf('/') + 1)] + SharedBundle;
        return known.ContainsKey(shared) ? shared : name;
    }

    public static void NEXT_DNS()
    {
    }
}
