using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Comes with the game as gameconfig.json.</summary>
public sealed class ServerConfig
{
    /// <summary>Where the game's server is; without it, there is none. Others that know the same follow behind a ",".</summary>
    public string gameUrl = "";
    public string source = "0";

    /// <summary>Five numbers that tell the game and how it was sold.</summary>
    public string gameKey = "25-100-101-1-1";
    public bool checkUpdate;

    /// <summary>A page that tells what happens with the player's data.</summary>
    public string privacyUrl = "";
}

/// <summary>Where the framework's servers are, and as which game it speaks with them.</summary>
public sealed class UrlManager : BaseManager<UrlManager>
{
    private static readonly int[] unknownChannel = [0, 100, 100, 1, 1];

    private readonly Dictionary<string, string> fromServer = [];
    private ServerConfig config = new();

    /// <summary>Who sold the game: the second number of its key.</summary>
    public enum EChannel
    {
        h5 = 0,
        host1 = 1,
        host2 = 2,
        host3 = 3,
        store1 = 5,
        store2 = 6,
        nosdk_ios = 100,
        ios = 101,
        appstore = 199,
        nosdk_android = 200,
        android = 201,
        store3 = 202,
        store4 = 203,
        store5 = 204,
        store6 = 205,
        store7 = 299,
        store8 = 301,
        store9 = 302,
        store10 = 303,
        store11 = 304,
        store12 = 305,
        store13 = 306,
    }

    public IReadOnlyList<int> channelInfos { get; private set; } = unknownChannel;

    private EChannel Channel => (EChannel)channelInfos[1];

    public void OnInitUrl()
    {
        var bytes = ApkReader.ReadAll(PathConst.GAME_CONFIG_FILE_NAME);
        config = (bytes != null ? Json.Read<ServerConfig>(Encoding.UTF8.GetString(bytes)) : null) ?? new ServerConfig();
        var parts = config.gameKey.Split('-');
        channelInfos = parts.Length == unknownChannel.Length ? [.. parts.Select(static part => int.Parse(part, CultureInfo.InvariantCulture))] : unknownChannel;
    }

    /// <summary>Takes another server than the one that the game came with, and its updates.</summary>
    public void UseServer(string gameUrl) => (config.gameUrl, config.checkUpdate) = (gameUrl, true);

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

    public bool IsNosdk() => Channel is EChannel.nosdk_ios or EChannel.nosdk_android;

    public bool IsVivo() => Channel == EChannel.store1;

    /// <summary>Whether the player is asked before an update begins.</summary>
    public bool GetIsShowUpdateView() => true;

    public void OpenOLPrivacy() => Desktop.Open(config.privacyUrl);
}
