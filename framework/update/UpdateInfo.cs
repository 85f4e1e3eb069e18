using System.Text.Json.Nodes;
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
        if (TryParse(text) is not { } entries)
            return null;

        var info = new UpdateInfo();
        foreach (var (key, value) in entries)
        {
            try
            {
                info.Set(key, value);
            }
            catch (Exception error) when (error is InvalidOperationException or FormatException)
            {
                Log.Warning($"Parse UpdateInfo Error!!!!!!!!!{key}:{value}");
            }
        }

        return info;
    }

    private static JsonObject? TryParse(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject;
        }
        catch (System.Text.Json.JsonException)
        {
            return null;
        }
    }

    private void Set(string key, JsonNode? value)
    {
        switch (key)
        {
            case "version":
                Version = value?.GetValue<long>() ?? 0;
                break;
            case "patch_url":
                PatchUrl = value?.GetValue<string>();
                break;
            case "server_info_url":
                ServerInfoUrl = value?.GetValue<string>();
                break;
            case "downdload_url":
                DowndloadUrl = value?.GetValue<string>();
                break;
            case "downdload_url_china":
                DowndloadUrlChina = value?.GetValue<string>();
                break;
            case "reinstall_versions":
                ReinstallVersions = (value as JsonArray)?.OfType<JsonNode>().Select(static version => version.GetValue<long>()).ToArray();
                break;
            case "must_reinstall_versions":
                MustReinstallVersions = (value as JsonArray)?.OfType<JsonNode>().Select(static version => version.GetValue<string>()).ToArray();
                break;
            case "reviewing_version":
                RwVersion = value?.GetValue<long>() ?? 0;
                break;
            case "reviewing_server_info_url":
                RwServerInfoUrl = value?.GetValue<string>();
                break;
            case "update_url":
                UpdateUrl = value?.GetValue<string>();
                break;
            case "files_url":
                FilesUrl = value?.GetValue<string>();
                break;
            case "review_files_url":
                RwFilesUrl = value?.GetValue<string>();
                break;
            case "files_url_map":
                FilesUrlMap = (value as JsonObject)?.ToDictionary(static entry => entry.Key, static entry => entry.Value?.ToString() ?? "");
                break;
            case "resource_url":
                ResourceUrl = value?.GetValue<string>();
                break;
            case "update_urls":
                Update_Urls = value?.AsArray().OfType<JsonNode>().Select(static url => url.GetValue<string>()).ToArray();
                break;
            case "res_key":
                Res_Key = value?.GetValue<string>();
                break;
            case "ch_res_key":
                Ch_Res_Key = value?.GetValue<string>();
                break;
        }
    }
}
