using Engine;

namespace War.Base;

/// <summary>Saves the list of what was downloaded bundle by bundle.</summary>
public sealed class AssetsSync
{
    /// <summary>Where the list lies, with a slash at the end.</summary>
    public string m_BaseDownloadingPath = "";

    public string file_url = "";
    public string resource_url = "";
    public List<string> sAssetEncrptSets = [];

    public static AssetsSync Instance => Statics<AssetsSync>.Now;

    public static void SaveFile(string path, byte[]? content, string assetbundleName) => SafeFile.Write(path, content ?? []);

    public void SetEncryptSets() => sAssetEncrptSets = ["luascript", "configs", "art/characters"];

    public bool IsEncryptType(string fileName) => sAssetEncrptSets.Exists(start => fileName.StartsWith(start, StringComparison.Ordinal));

    public string GetEncryPath(string path, bool isManifest, string fileName) => !isManifest && IsEncryptType(fileName) ? path + ".zip" : path;

    /// <summary>Writes a list if it has changed.</summary>
    public void UpdateFileTxt(hashCheck? hashLocal)
    {
        if (hashLocal is { isDirty: true })
            BundleFiles.Save(hashLocal, m_BaseDownloadingPath + "files.txt", static list => list.ToJson());
    }

    public string ToJson(object? value) => AssetBundleManager.ToJson(value, JsonModule.Compact);

    public T? ToObj<T>(string text) => JsonTable.Read<T>(text);

    public void print(object? text) => Log.Info($"{text}");
}
