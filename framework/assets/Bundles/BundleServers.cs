using Engine;

namespace War.Base;

/// <summary>The servers that offer bundles, all with the same content.</summary>
internal sealed class BundleServers
{
    private const string VersionMark = "$file_ver";

    public static BundleServers Now => Statics<BundleServers>.Now;

    /// <summary>The servers as the scripts know them; without it, <see cref="GoOn()"/> does nothing.</summary>
    public List<object>? Known { get; set; }

    /// <summary>The server that is asked first.</summary>
    public int Index { get; set; }

    /// <summary>How many servers there are.</summary>
    public int Count { get; set; } = 2;

    /// <summary>The time limits of one attempt after another, in seconds.</summary>
    public int[] TimeLimits { get; set; } = [5, 10, 15, 20];

    /// <summary>The address of the server's resource list.</summary>
    public string? ListUrl { get; set; }

    /// <summary>Where the bundles lie on the present server.</summary>
    public string? Url { get; set; }

    public string[]? Urls { get; set; }

    /// <summary>The keys that choose from the server's list what this client needs.</summary>
    public string? ListKey { get; set; }

    public string? ChannelListKey { get; set; }

    /// <summary>How often a bundle has been downloaded again.</summary>
    public Dictionary<string, int> Retries { get; set; } = [];

    /// <summary>Finds where the bundles lie on each server.</summary>
    /// <param name="others">An address on each of them.</param>
    public void Take(string? url, string[]? others)
    {
        Url = url;
        Urls = url != null ? [url] : null;
        if (url == null || others is not { Length: > 1 })
            return;

        Count = others.Length;
        var hosts = others.Select(AssetBundleManager.GetDNS).OfType<string>().ToArray();
        if (hosts.Length > 0)
            Urls = Array.ConvertAll(hosts, host => host + url[(AssetBundleManager.GetDNS(url)?.Length ?? 0)..]);
        Url = Urls![Index % Urls.Length];
        Log.Info("resource_urls:" + EventJson.Write(Urls));
    }

    /// <summary>Goes on to the next server.</summary>
    public void GoOn()
    {
        if (Known is not { Count: > 0 })
            return;

        Index = (Index + 1) % Known.Count;
        if (Urls != null && Index < Urls.Length)
            Url = Urls[Index];
        Log.Info($"NEXT_DNS:{Index},resource_url:{Url}");
    }

    /// <summary>Has the next download of a bundle go to the next server.</summary>
    public void GoOn(string bundle) => Retries[bundle] = Retries.GetValueOrDefault(bundle) + 1;

    /// <summary>In seconds.</summary>
    public int TimeLimitOf(int attempt)
    {
        var limit = TimeLimits[attempt % TimeLimits.Length];
        Log.Warning($"GetTimeout:{attempt} time_list.Length:{TimeLimits.Length} timeout:{limit}");
        return limit;
    }

    /// <summary>The server from which a bundle is to come: each time that it is downloaded again, the next one.</summary>
    public string? For(string bundle) => Urls is { Length: > 0 } ? Urls[(Index + Retries.GetValueOrDefault(bundle)) % Urls.Length] : Url;

    /// <summary>The address of a bundle; null if the server has none of that name.</summary>
    /// <param name="file">What it is called there, if not by its name.</param>
    public static string? AddressOf(string bundle, string? server, hashCheck? list, string? file = null) =>
        server == null || (list is not null && list.GetListKeyContent(bundle) == null)
            ? null
            : server.Replace(VersionMark, list?.GetVer(bundle) ?? "current") + (file ?? bundle);
}
