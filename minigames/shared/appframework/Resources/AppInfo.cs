using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

public static class PathConst
{
    public const string AB_DIR_WITH_ASSETS = "Content/CasualGame/BrainTeaser/Resource/Resources";
    public const string APP_INFO_FILE_NAME = "appinfo.json";
    public const string ASSET_INFO_FILE_NAME = "assetinfo.json";

    /// <summary>The signature of <see cref="ASSET_INFO_FILE_NAME"/>.</summary>
    public const string ASSET_PROOF_FILE_NAME = "assetinfo.sig";
    public const string GAME_CONFIG_FILE_NAME = "gameconfig.json";
    public const string AB_DIR_NAME = "ResAssetbundle";
}

public static class PathUtil
{
    /// <summary>What came with the game.</summary>
    public static string AppContentPath => Folders.Package;

    /// <summary>What the framework writes.</summary>
    public static string DataPath => Path.Combine(Folders.Persistent, "BrainTeaser");
}

/// <summary>Which version the player has.</summary>
public sealed class AppInfo
{
    public string appVersion = "1.0";

    /// <summary>Stands for all files together.</summary>
    public string assetTotalHash = "";

    /// <summary>Of the list that was taken last. Who knows the developers' key never goes back to an older one.</summary>
    public long assetVersion;

    /// <summary>Files of a higher level aren't needed yet.</summary>
    public int curLevel;
    public LanguageType curLanguage = LanguageType.zh_cn;
    public string updateNotice = "";

    /// <summary>Whether the files beside it belong to this version.</summary>
    public bool isReleaseOk;
    public long assetFileSize = 2_097_152;

    public void CopyFrom(AppInfo other) =>
        (appVersion, assetTotalHash, curLevel, curLanguage) = (other.appVersion, other.assetTotalHash, other.curLevel, other.curLanguage);
}

/// <summary>All files that a server offers, or that the player has.</summary>
public sealed class AssetTotalInfo
{
    /// <summary>Grows with each release.</summary>
    public long version;

    public List<AssetInfo> allAssetBundles = [];
    public List<AssetInfo> allLuaAsset = [];
    public List<AssetInfo> needReleaseAsset = [];

    /// <summary>The list that a file belongs to, by its folder.</summary>
    public List<AssetInfo> ListOf(string name) => name.Split('/')[0] switch
    {
        PathConst.AB_DIR_NAME => allAssetBundles,
        "Lua" => allLuaAsset,
        "Release" => needReleaseAsset,
        _ => throw new InvalidDataException($"No list has files like \"{name}\"."),
    };
}

public sealed class AssetInfo
{
    /// <summary>Its path below the folder of all files.</summary>
    public string bundleName = "";
    public List<AssetResource> resources = [];

    /// <summary>MD5 or SHA-256 of its content, in hexadecimal digits.</summary>
    public string hash = "";
    public List<string> depends = [];
    public long fileSize;
    public int level;
}

public sealed class AssetResource
{
    public string ResourceName = "";
    public string ResourcePath = "";
}
