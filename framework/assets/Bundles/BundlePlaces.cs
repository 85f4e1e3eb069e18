using Engine;
using War.Common;

namespace War.Base;

/// <summary>The names of bundles, and where and how they lie on this machine.</summary>
internal sealed class BundlePlaces
{
    public const string Scripts = "luascript";

    private const string EncryptedEnding = ".zip";

    private string downloadedUrl = "";

    public static BundlePlaces Now => Statics<BundlePlaces>.Now;

    /// <summary>The endings of bundles that are stored encrypted.</summary>
    public List<string> EncryptedNames { get; set; } = [Scripts];

    /// <summary>The folder of bundles that were downloaded and kept, as an address.</summary>
    public string DownloadedUrl
    {
        get => downloadedUrl;
        set => (downloadedUrl, Downloaded) = (value, value.Replace("file://", ""));
    }

    public string Downloaded { get; private set; } = "";

    /// <summary>The folder of the package's bundles.</summary>
    public string Package { get; set; } = "";

    /// <summary>Every so many-th byte of the package's bundles is turned over; below 1, none is.</summary>
    public int TurnedStep { get; set; }

    /// <summary>With <see cref="NameMod"/>: at which byte of its file a bundle of the package begins.</summary>
    public int BaseOffset { get; set; }

    public int NameMod { get; set; }

    /// <summary>Whether the package's bundles begin somewhere inside their files.</summary>
    public bool HasOffsets => BaseOffset > 0 && NameMod > 0;

    /// <summary>Reads what can't be opened as it is stored; there is one from the start on.</summary>
    public EncryptResourceWorker? Reader { get; set; }

    public static string NameOfStored(string stored) =>
        stored.EndsWith(EncryptedEnding, StringComparison.Ordinal) && AssetBundleManager.IsEncryptType(stored[..^4]) ? stored[..^4] : stored;

    public static string WithEnding(string path) => path.EndsWith(EncryptedEnding, StringComparison.Ordinal) ? path : path + EncryptedEnding;

    /// <summary>Whether a bundle of the package lies there under another name, with its bytes turned over.</summary>
    public static bool IsTurnedAlone(string name)
    {
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        var names = Config.IsTrue("p_use_single_encryp", false) ? ABPathKey.Instance : null;
        var other = names != null ? names.Get(stored) : null;
        if (other == null || other == stored)
            return false;

        if (!BundleSettings.Now.IsDevelopment)
            Log.Warning("load p_use_single: " + other);
        return true;
    }

    /// <summary>The path of a package file that lies there under another name, or null.</summary>
    public static string? FindMixed(string path)
    {
        var root = BaseLoader.GetPackageAssetsPath();
        var names = ABPathKey.Instance;
        return names != null && path.StartsWith(root, StringComparison.Ordinal) && names.Get(path[root.Length..]) is { } stored && hashCheck.IsBundleName(stored)
            ? root + stored
            : null;
    }

    /// <summary>The sum of a bundle as it is stored in the package, where it may be packed in another way.</summary>
    public static uint LazySumOf(uint crc, string name)
    {
        if (crc == 0 || ResourceLists.Now.Package is not { } package || package.GetEngineCrc(name) != crc)
            return crc;

        var lazy = (uint)package.GetLazyEngineCrc(name);
        return lazy != 0 ? lazy : crc;
    }

    /// <summary>Learns how the package's bundles are stored.</summary>
    public void ReadForms()
    {
        EncryptedNames = [Scripts];
        TurnedStep = AssetLoadCfg.LoadChannelCfg.TryGetResKeyInt("worker");
        BaseOffset = AssetLoadCfg.LoadChannelCfg.TryGetResKeyInt("abBaseOffset");
        NameMod = AssetLoadCfg.LoadChannelCfg.TryGetResKeyInt("abNameMod");
        Log.Info($"worker:{TurnedStep}, baseoffset:{BaseOffset}, namemod:{NameMod}");
        Reader?.Close();
        Reader = new EncryptResourceWorker(TurnedStep) { ins = ABPathKey.Instance };
    }
}
