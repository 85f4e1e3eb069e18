using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Comes with the game as gameconfig.json.</summary>
public sealed class ServerConfig
{
    /// <summary>Where the game's server is; without it, there is none.</summary>
    public string gameUrl = "";
    public string source = "0";

    /// <summary>Five numbers that tell the game and how it was sold.</summary>
    public string gameKey = "25-100-101-1-1";
    public bool checkUpdate;
}

/// <summary>Where the framework's servers are, and as which game it speaks with them.</summary>
public sealed class UrlManager : BaseManager<UrlManager>
{
    private static readonly int[] unknownChannel = [0, 100, 100, 1, 1];

    private readonly Dictionary<string, string> fromServer = [];
    private ServerConfig config = new();
    private int[] channel = unknownChannel;

    public void OnInitUrl()
    {
        var bytes = ApkReader.ReadAll(PathConst.GAME_CONFIG_FILE_NAME);
        config = (bytes != null ? Json.Read<ServerConfig>(Encoding.UTF8.GetString(bytes)) : null) ?? new ServerConfig();
        var parts = config.gameKey.Split('-');
        channel = parts.Length == unknownChannel.Length ? [.. parts.Select(static part => int.Parse(part, CultureInfo.InvariantCulture))] : unknownChannel;
    }

    /// <summary>Takes over what the server tells about itself.</summary>
    public void ParseServerJson(JsonObject data)
    {
        foreach (var (key, value) in data)
            fromServer[key] = value?.ToString() ?? "";
    }

    public string GetServerData(string key) => fromServer.GetValueOrDefault(key, "");

    public string GetUpdateUrl(bool bSecondUrl) => GetServerData(bSecondUrl ? "update_url2" : "update_url");

    public string GetForceUpdateUrl() => GetServerData("force_update_url");

    public string GetGameUrl() => config.gameUrl;

    /// <summary>Accounts are on the same server.</summary>
    public string GetAccountUrl() => config.gameUrl;

    public string GetGameKey() => config.gameKey;

    public string GetSource() => config.source;

    public bool IsCheckUpdate() => config.checkUpdate;

    public bool IsNosdk() => channel[1] is 100 or 200;
}
