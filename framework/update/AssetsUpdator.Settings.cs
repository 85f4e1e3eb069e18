using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using Engine;
using War.Common;

namespace War.Base;

// The files of the package, and single settings out of them.
public sealed partial class AssetsUpdator
{
    private static string AssetBundleManagerFolder => BaseLoader.GetBasePersistentUrl().Replace("file://", "");

    /// <summary>What the channel's file holds.</summary>
    private static Dictionary<string, object?> ChannelFile =>
        Statics<ChannelSettings>.Now.Table ??= JsonTable.Parse(ReadLocalFile($"{Folders.Package}/{DIFF_CHANNEL_CONFIG_JSON}")) ?? [];

    /// <summary>The version in the address of a resource list: 0 for no address, -1 if there is none in it.</summary>
    public static int GetFileVer(string? url)
    {
        const string before = "/resource/";
        if (string.IsNullOrEmpty(url))
            return 0;

        var begin = url.IndexOf(before, StringComparison.Ordinal) + before.Length;
        var end = begin >= before.Length ? url.IndexOf("/files", begin, StringComparison.Ordinal) : -1;
        return end >= 0 && int.TryParse(url[begin..end], NumberStyles.Integer, CultureInfo.InvariantCulture, out var version) ? version : -1;
    }

    [return: NotNullIfNotNull(nameof(url))]
    public static string? GetUrlByPlatform(string? url, long version) =>
        url?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()).Replace("$version", version.ToString(CultureInfo.InvariantCulture));

    /// <summary>An address as this network needs it.</summary>
    public static string UrlStr(string path) => IP.Url2IPv6(path);

    /// <summary>Asks for a file.</summary>
    public static WebRequest WebLoadFromServer(string path)
    {
        var request = RequestFromServerPure(path, 0);
        request.Send();
        return request;
    }

    /// <summary>Makes a request, which the caller sends.</summary>
    /// <param name="timeout">In seconds; 0 for none.</param>
    public static WebRequest RequestFromServerPure(string path, int timeout)
    {
        var request = WebRequest.Get(UrlStr(path));
        request.TimeLimit = timeout;
        return request;
    }

    /// <summary>For a client without servers, where no updater runs: scripts find what the package says of itself all the same, and its switches count.</summary>
    public static void UsePackage()
    {
        var package = ApkUpdateConfig = [];
        foreach (var file in new[] { PACKAGE_JSON, AssetBundleManager.UPDATE_CONFIG })
            foreach (var (key, value) in JsonTable.Parse(ReadLocalFile(BaseLoader.GetPackageAssetsPath() + file)) ?? [])
                package[key] = value;
        Config.AddConfigs(package);
        ExtParams = [];
    }

    /// <summary>The name under which a file of the package is stored.</summary>
    public static string IsGarble(string fileName)
    {
        var names = ABPathKey.Instance;
        return names != null && names.Get(fileName) is { Length: > 0 } stored ? stored : fileName;
    }

    /// <summary>The text of a file of the package that isn't stored as it is.</summary>
    public static string GetJsonOrTxt(string name, byte[] bytes)
    {
        if (!name.Contains("_worker.bytes"))
            return Decryptor(bytes, name);

        var names = ABPathKey.Instance;
        ResKey.CalContent(bytes, bytes.Length, names != null ? names.singleEcryptWorker : 0);
        return Encoding.Unicode.GetString(bytes);
    }

    public static string Decryptor(byte[] bytes, string name) => Encoding.Unicode.GetString(BundleCipher.Decrypt(bytes, name));

    public static string ReadMark(byte[] bytes) => Encoding.UTF8.GetString(bytes);

    /// <summary>The text of a file, or null.</summary>
    public static string? ReadLocalFile(string path) => File.Exists(path) ? AssetBundleManager.ReadLocalFile(path) : null;

    /// <summary>What was saved of the version that was used last, or null.</summary>
    public static Dictionary<string, object?>? ReadLocalUpdateInfo(string basePersistentPath)
    {
        var path = basePersistentPath + AssetBundleManager.UPDATE_CONFIG;
        return File.Exists(path) ? JsonTable.Parse(AssetBundleManager.ReadConfig(path)) : null;
    }

    public static string? GetPackageAssetsPathUrl(string key) => TryGetValue(key, out string? value) ? value : null;

    /// <summary>An entry of the channel's file.</summary>
    public static bool TryGetValue<T>(string key, out T? value) => TryGetValue(ChannelFile, key, out value);

    public static bool TryGetValue<T>(Dictionary<string, object?>? map, string key, out T? value)
    {
        value = default;
        if (map == null)
        {
            LogError("req_url, map 为空");
            return false;
        }

        if (!map.TryGetValue(key, out var found))
            return false;
        if (found is T || found == null)
        {
            value = (T?)found;
            return true;
        }

        LogError($"将 {key} 属性转换为 {typeof(T)} 类型失败\n{found.GetType()}");
        return false;
    }

    public static bool TryGetGameConfigSwitch(Dictionary<string, object?> dictionary, string name, out bool value, bool defaultValue)
    {
        value = defaultValue;
        if (!dictionary.TryGetValue(name, out var found))
            return false;

        try
        {
            value = Convert.ToBoolean(found, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception error) when (error is FormatException or InvalidCastException)
        {
            LogError("TryGetGameConfigSwitch Exception:" + error);
            return false;
        }
    }

    public static void SetHookResKey()
    {
        if (Config.HookResKey != "" && ApkUpdateConfig != null)
            ApkUpdateConfig["res_key"] = Config.HookResKey;
    }

    public static Dictionary<string, object?> CopyDic(Dictionary<string, object?> dictionary) => new(dictionary);

    public static bool isCn() => Device.Language is Language.Chinese or Language.ChineseSimplified or Language.ChineseTraditional;

    public static string GetUseLang() => Preferences.GetText("_USE_LANG_");

    /// <summary>A setting in small letters: the platform's, or else the package's, or else "".</summary>
    public string GetConfigByDomainOrLocal(string key)
    {
        var (table, source) = operationConfig.ContainsKey(key) ? (operationConfig, "domain") : (assetsUpdateInfo, assetsUpdateInfo.ContainsKey(key) ? "inPackage" : "none");
        var value = table.TextOf(key).ToLowerInvariant();
        GameEvents.Track("domain_or_package_switch", (key, value), ("domain_or_package_switch_key", key), ("domain_or_package_switch_value", value), ("domain_or_package_switch_type", source));
        return value;
    }

    /// <summary>Seconds that the platform may have set.</summary>
    public float GetTimeOutConfigByDomain(float usual, string key)
    {
        if (!operationConfig.ContainsKey(key))
            return usual;
        if (float.TryParse(operationConfig.TextOf(key), CultureInfo.InvariantCulture, out var seconds))
            return seconds;

        LogError($"SkipTimeout to float error: [{operationConfig.TextOf(key)}]");
        return usual;
    }

    /// <summary>The number of the build that is being reviewed; 0 if there is none.</summary>
    public int GetRwVer() => (int)(assetsUpdateInfo.NumberOf("vision") ?? 0);

    private static void FindStoredNames()
    {
        if (ABPathKey.Instance == null)
            return;

        Track("assetsUpdator_ABPathKeyIns_start");
        AssetBundleManager.UPDATE_CONFIG = IsGarble(AssetBundleManager.UPDATE_CONFIG);
        Now.PackageFile = IsGarble(Now.PackageFile);
        Now.ListFile = IsGarble(Now.ListFile);
        Track("assetsUpdator_ABPathKeyIns_end");
    }

    /// <param name="plainName">Its name if it is stored as it is.</param>
    /// <param name="error">What is wrong with it, or null.</param>
    private static string? ReadPackageFile(string name, string plainName, out string? error)
    {
        var path = BaseLoader.GetPackageAssetsPath() + name;
        error = null;
        try
        {
            if (FileEd.LoadBytes(path) is { } bytes)
                return name == plainName ? ReadMark(bytes) : GetJsonOrTxt(name, bytes);
            error = "There is no such file.";
        }
        catch (System.Security.Cryptography.CryptographicException failure)
        {
            error = failure.Message;
        }

        LogError($"Load:{path},error:{error}");
        return null;
    }

    private sealed class ChannelSettings
    {
        public Dictionary<string, object?>? Table;
    }
}
