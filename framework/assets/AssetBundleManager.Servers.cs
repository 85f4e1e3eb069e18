using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Engine;

namespace War.Base;

// The servers that offer bundles, all with the same content.
public sealed partial class AssetBundleManager
{
    /// <inheritdoc cref="BundleServers.Known"/>
    public static List<object>? DNS_LIST
    {
        get => BundleServers.Now.Known;
        set => BundleServers.Now.Known = value;
    }

    /// <inheritdoc cref="BundleServers.Index"/>
    public static int DNS_IND
    {
        get => BundleServers.Now.Index;
        set => BundleServers.Now.Index = value;
    }

    /// <inheritdoc cref="BundleServers.Count"/>
    public static int URL_LENGTH
    {
        get => BundleServers.Now.Count;
        set => BundleServers.Now.Count = value;
    }

    /// <inheritdoc cref="BundleServers.TimeLimits"/>
    public static int[] time_list
    {
        get => BundleServers.Now.TimeLimits;
        set => BundleServers.Now.TimeLimits = value;
    }

    /// <inheritdoc cref="BundleServers.ListUrl"/>
    public static string? file_url
    {
        get => BundleServers.Now.ListUrl;
        set => BundleServers.Now.ListUrl = value;
    }

    /// <inheritdoc cref="BundleServers.Url"/>
    public static string? resource_url
    {
        get => BundleServers.Now.Url;
        set => BundleServers.Now.Url = value;
    }

    public static string[]? resource_urls
    {
        get => BundleServers.Now.Urls;
        set => BundleServers.Now.Urls = value;
    }

    /// <inheritdoc cref="BundleServers.ListKey"/>
    public static string? res_key
    {
        get => BundleServers.Now.ListKey;
        set => BundleServers.Now.ListKey = value;
    }

    public static string? ch_res_key
    {
        get => BundleServers.Now.ChannelListKey;
        set => BundleServers.Now.ChannelListKey = value;
    }

    /// <inheritdoc cref="BundleServers.Retries"/>
    [AllowNull]
    public static Dictionary<string, int> cacheRetryTimesDic
    {
        get => BundleServers.Now.Retries;
        set => BundleServers.Now.Retries = value ?? [];
    }

    /// <summary>The object that holds the question what to do when nothing can be loaded.</summary>
    public static SceneObject? mConfirmUI
    {
        get => BundleSettings.Now.Question;
        set => BundleSettings.Now.Question = value;
    }

    /// <summary>An address up to its path, or null if it has none.</summary>
    public static string? GetDNS(string url) =>
        url.Length > 8 && url.IndexOf('/', 8) is var slash and >= 0 ? url[..slash] : null;

    /// <inheritdoc cref="BundleServers.Take"/>
    public static void InitResUrls(string? res_url, string[]? urls) => BundleServers.Now.Take(res_url, urls);

    /// <inheritdoc cref="BundleServers.GoOn()"/>
    public static void NEXT_DNS() => BundleServers.Now.GoOn();

    /// <summary>Where a bundle lies on the present server; null if the server has none of that name.</summary>
    public static string? GetResUrl(string assetbundleName) => BundleServers.AddressOf(assetbundleName, resource_url, hashRemote);

    /// <summary>As above, but each time that a bundle is downloaded again, on the next server.</summary>
    public static string? GetResUrlOffset(string assetbundleName) =>
        BundleServers.AddressOf(assetbundleName, BundleServers.Now.For(assetbundleName), hashRemote);

    /// <summary>As above, for servers on which the hash belongs to the name.</summary>
    public static string? GetMiniAppResUrlOffset(string assetbundleName) =>
        BundleServers.AddressOf(assetbundleName, BundleServers.Now.For(assetbundleName), hashRemote, GetABNameWitchHash(assetbundleName, hashRemote?[assetbundleName] ?? ""))
            ?.Replace($"/resource/{hashRemote?.GetVer(assetbundleName) ?? "current"}/", "/PackageAssets/AssetBundles/WebGL/");

    public static string GetABNameWitchHash(string name, string hash)
    {
        var ending = name.LastIndexOf('.');
        return ending < 0 ? $"{name}_{hash}" : $"{name[..ending]}_{hash}{name[ending..]}";
    }

    /// <inheritdoc cref="BundleServers.TimeLimitOf"/>
    public static int GetTimeout(int i) => BundleServers.Now.TimeLimitOf(i);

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

    /// <inheritdoc cref="BundleServers.GoOn(string)"/>
    public static void RetryTimes(string name) => BundleServers.Now.GoOn(name);

    /// <summary>Shows or hides the question what to do when nothing can be loaded.</summary>
    public static void ShowConfirm(bool show)
    {
        if (mConfirmUI == null)
            mConfirmUI = Scene.Find("ConfirmRoot");
        if (mConfirmUI != null && mConfirmUI.Children.Count > 0)
            mConfirmUI.Children[0].Active = show;
    }

    /// <summary>Compares versions as in "1.10.2", number by number; of equal beginnings the longer one is higher.</summary>
    public static bool VersionIsHigher(string left, string right)
    {
        var (ours, theirs) = (NumbersOf(left), NumbersOf(right));
        for (var i = 0; i < Math.Min(ours.Length, theirs.Length); i++)
            if (ours[i] != theirs[i])
                return ours[i] > theirs[i];
        return ours.Length > theirs.Length;

        static int[] NumbersOf(string version) =>
            Array.ConvertAll(version.Split('.', StringSplitOptions.RemoveEmptyEntries), static part => int.Parse(part, CultureInfo.InvariantCulture));
    }

    /// <param name="range">One version, or the first and the last as in "1.2-1.4".</param>
    public static bool VersionIsInclude(string current, string range) => range.Split('-') switch
    {
        [var only] => current == only,
        [var first, var last] => current == first || current == last
            || (first != "" && last != "" && VersionIsHigher(current, first) && VersionIsHigher(last, current)),
        _ => false,
    };

    public static T? ToObj<T>(string text) => JsonTable.Read<T>(text);
}
