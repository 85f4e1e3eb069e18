using System.Text.Json.Nodes;
using Engine;

namespace War.Base;

/// <summary>What a version of the resources says of itself, and where newer ones are told.</summary>
public sealed class UpdateInfo
{
    public string? UpdateUrl { get; set; }

    public string? FilesUrl { get; set; }

    public string? RwFilesUrl { get; set; }

    /// <summary>The address of the resource list by versions of the client, as in "1.2.0-1.4.0".</summary>
    public Dictionary<string, string>? FilesUrlMap { get; set; }

    public string? ResourceUrl { get; set; }

    public string[]? Update_Urls { get; set; }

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
