using System.Text.Json;
using Engine;

namespace War.Base;

// The servers that offer bundles, all with the same content.
public sealed partial class AssetBundleManager
{
    public static string REQ_URL_CONFIG = "reqUrl.json";

    /// <summary>The servers as the scripts know them; without it, <see cref="NEXT_DNS"/> does nothing.</summary>
    public static List<object>? DNS_LIST;

    /// <summary>The server that is asked first.</summary>
    public static int DNS_IND;

    /// <summary>How many servers there are.</summary>
    public static int URL_LENGTH = 2;

    /// <summary>The time limits of one attempt after another.</summary>
    public static int[] time_list = [5, 10, 15, 20];

    public static string? file_url;
    public static string? resource_url;
    public static string[]? resource_urls;
    public static string? res_key;
    public static string? ch_res_key;

    private const string VersionMark = "$file_ver";

    /// <summary>How often a bundle has been downloaded again.</summary>
    public static readonly Dictionary<string, int> cacheRetryTimesDic = [];

    /// <summary>An address up to its path, or null if it has none.</summary>
    public static string? GetDNS(string url) =>
        url.Length > 8 && url.IndexOf('/', 8) is var slash and >= 0 ? url[..slash] : null;

    /// <summary>Finds where the bundles lie on each server.</summary>
    /// <param name="urls">An address on each of them.</param>
    public static void InitResUrls(string? res_url, string[]? urls)
    {
        resource_url = res_url;
        resource_urls = res_url != null ? [res_url] : null;
        if (res_url == null || urls is not { Length: > 1 })
            return;

        URL_LENGTH = urls.Length;
        var hosts = urls.Select(GetDNS).OfType<string>().ToArray();
        if (hosts.Length > 0)
            resource_urls = Array.ConvertAll(hosts, host => host + res_url[(GetDNS(res_url)?.Length ?? 0)..]);
        resource_url = resource_urls![DNS_IND % resource_urls.Length];
        Log.Info("resource_urls:" + ToJson(resource_urls));
    }

    /// <summary>Goes on to the next server.</summary>
    public static void NEXT_DNS()
    {
        if (DNS_LIST is not { Count: > 0 })
            return;

        DNS_IND = (DNS_IND + 1) % DNS_LIST.Count;
        if (resource_urls != null && DNS_IND < resource_urls.Length)
            resource_url = resource_urls[DNS_IND];
        Log.Info($"NEXT_DNS:{DNS_IND},resource_url:{resource_url}");
    }

    /// <summary>Where a bundle lies on the present server; null if the server has none of that name.</summary>
    public static string? GetResUrl(string assetbundleName) => AddressOn(resource_url, assetbundleName);

    /// <summary>As above, but each time that a bundle is downloaded again, on the next server.</summary>
    public static string? GetResUrlOffset(string assetbundleName) => AddressOn(ServerFor(assetbundleName), assetbundleName);

    /// <summary>As above, for servers on which the hash belongs to the name.</summary>
    public static string? GetMiniAppResUrlOffset(string assetbundleName) =>
        AddressOn(ServerFor(assetbundleName), assetbundleName, GetABNameWitchHash(assetbundleName, hashRemote?[assetbundleName] ?? ""))
            ?.Replace($"/resource/{hashRemote?.GetVer(assetbundleName)}/", "/PackageAssets/AssetBundles/WebGL/");

    public static string GetABNameWitchHash(string name, string hash)
    {
        var ending = name.LastIndexOf('.');
        return ending < 0 ? $"{name}_{hash}" : $"{name[..ending]}_{hash}{name[ending..]}";
    }

    /// <summary>In seconds.</summary>
    public static int GetTimeout(int i)
    {
        var timeout = time_list[i % time_list.Length];
        Log.Warning($"GetTimeout:{i} time_list.Length:{time_list.Length} timeout:{timeout}");
        return timeout;
    }

    public static WebLoad makeWebLoad(string url, int timeout)
    {
        Log.Info("makeWebLoad:" + url);
        return new WebLoad(url, timeout);
    }

    public static WebLoad makeWebLoadPure(string url, int timeout)
    {
        Log.Info("makeWebLoadPure:" + url);
        return new WebLoad(url, timeout);
    }

    public static WebLoad LoadCachedOrDownload(LoadedAssetBundle la, string url, CachedAssetBundle cachedBundle, uint crc) =>
        WebLoad.LoadCachedOrDownload(url, cachedBundle, crc);

    /// <summary>Has the next download of a bundle go to the next server.</summary>
    public static void RetryTimes(string name) => cacheRetryTimesDic[name] = cacheRetryTimesDic.GetValueOrDefault(name) + 1;

    /// <summary>Shows or hides the question what to do when nothing can be loaded.</summary>
    public static void ShowConfirm(bool show)
    {
        var root = Scene.Find("ConfirmRoot");
        if (root != null && root.Children.Count > 0)
            root.Children[0].Active = show;
    }

    /// <summary>Compares versions as in "1.10.2", number by number; of equal beginnings the longer one is higher.</summary>
    public static bool VersionIsHigher(string left, string right) => Script.Utility.VersionIsHigher(left, right);

    /// <param name="range">One version, or the first and the last as in "1.2-1.4".</param>
    public static bool VersionIsInclude(string current, string range) => range.Split('-') switch
    {
        [var only] => current == only,
        [var first, var last] => current == first || current == last
            || (first != "" && last != "" && VersionIsHigher(current, first) && VersionIsHigher(last, current)),
        _ => false,
    };

    public static T? ToObj<T>(string text) => JsonSerializer.Deserialize<T>(text);

    private static string? ServerFor(string name) =>
        resource_urls is { Length: > 0 } ? resource_urls[(DNS_IND + cacheRetryTimesDic.GetValueOrDefault(name)) % resource_urls.Length] : resource_url;

    private static string? AddressOn(string? server, string name, string? file = null) =>
        server == null || (hashRemote is { } list && list.GetListKeyContent(name) == null)
            ? null
            : server.Replace(VersionMark, hashRemote?.GetVer(name) ?? "current") + (file ?? name);
}
