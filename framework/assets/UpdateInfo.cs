using System.Globalization;
using Engine;

namespace War.Base;

/// <summary>What a version of the resources says of itself, and where newer ones are told.</summary>
public sealed class UpdateInfo
{
    public long Version { get; set; }

    public string? UpdateUrl { get; set; }

    public string? PatchUrl { get; set; }

    public string? ServerInfoUrl { get; set; }

    /// <summary>Where a newer client is to be had.</summary>
    public string? DowndloadUrl { get; set; }

    public string? DowndloadUrlChina { get; set; }

    public string? FilesUrl { get; set; }

    public string? RwFilesUrl { get; set; }

    /// <summary>The address of the resource list by versions of the client, as in "1.2.0-1.4.0".</summary>
    public Dictionary<string, string>? FilesUrlMap { get; set; }

    public string? ResourceUrl { get; set; }

    public string[]? Update_Urls { get; set; }

    /// <summary>Versions of the resources with which a client must be installed anew.</summary>
    public long[]? ReinstallVersions { get; set; }

    /// <summary>The same for versions of the client.</summary>
    public string[]? MustReinstallVersions { get; set; }

    /// <summary>The version that is being reviewed.</summary>
    public long RwVersion { get; set; }

    public string? RwServerInfoUrl { get; set; }

    public string? Res_Key { get; set; }

    public string? Ch_Res_Key { get; set; }

    /// <summary>Null if the text is no JSON object. An entry that can't be understood leaves out only itself.</summary>
    public static UpdateInfo? FromJson(string text)
    {
        if (JsonTable.Parse(text) is not { } entries)
            return null;

        var info = new UpdateInfo();
        foreach (var (key, value) in entries)
        {
            try
            {
                SetInfoByKv(key, value, info);
            }
            catch (InvalidCastException)
            {
                Log.Warning($"Parse UpdateInfo Error!!!!!!!!!{key}:{value}");
            }
        }

        return info;
    }

    /// <summary>Notes one entry of such a text. What else it says is none of ours.</summary>
    public static void SetInfoByKv(string key, object? value, UpdateInfo info) => info.Set(key, value is double number ? (long)number : EventJson.ToPlain(value)); // scripts have no other numbers

    private static T? As<T>(object? value) => value == null ? default : (T)value;

    private static T[]? AllAs<T>(object? value) => (value as List<object?>)?.Where(static item => item != null).Select(static item => (T)item!).ToArray();

    private void Set(string key, object? value)
    {
        switch (key)
        {
            case "version":
                Version = As<long>(value);
                break;
            case "patch_url":
                PatchUrl = As<string>(value);
                break;
            case "server_info_url":
                ServerInfoUrl = As<string>(value);
                break;
            case "downdload_url":
                DowndloadUrl = As<string>(value);
                break;
            case "downdload_url_china":
                DowndloadUrlChina = As<string>(value);
                break;
            case "reinstall_versions":
                ReinstallVersions = AllAs<long>(value);
                break;
            case "must_reinstall_versions":
                MustReinstallVersions = AllAs<string>(value);
                break;
            case "reviewing_version":
                RwVersion = As<long>(value);
                break;
            case "reviewing_server_info_url":
                RwServerInfoUrl = As<string>(value);
                break;
            case "update_url":
                UpdateUrl = As<string>(value);
                break;
            case "files_url":
                FilesUrl = As<string>(value);
                break;
            case "review_files_url":
                RwFilesUrl = As<string>(value);
                break;
            case "files_url_map":
                FilesUrlMap = (value as Dictionary<string, object?>)?.ToDictionary(static entry => entry.Key, static entry => Convert.ToString(entry.Value, CultureInfo.InvariantCulture) ?? "");
                break;
            case "resource_url":
                ResourceUrl = As<string>(value);
                break;
            case "update_urls":
                Update_Urls = AllAs<string>(value);
                break;
            case "res_key":
                Res_Key = As<string>(value);
                break;
            case "ch_res_key":
                Ch_Res_Key = As<string>(value);
                break;
        }
    }
}
