using System.Net;
using System.Net.Sockets;
using Engine;
using War.Common;
using War.Script;

namespace War.Base;

// The game servers, the player's country, and the way to them.
public sealed partial class AssetsUpdator
{
    private const int AttemptsPerServer = 6;

    /// <summary>Waits until there is a list of game servers.</summary>
    public static IEnumerator<Wait> WaitUpdateServerInfo(string url)
    {
        if (ServerInfo.Instance.IsValid())
            yield break;

        LogWarning("ServerInfo, wait end, start to load serverinfo");
        while (true)
        {
            for (var update = UpdateServerInfo(url); update.MoveNext();)
                yield return update.Current;
            if (ServerInfo.Instance.IsValid())
                break;

            yield return Wait.RealSeconds(1);
        }

        LogWarning("ServerInfo, wait end, load serverinfo end");
    }

    /// <summary>Fetches the list of game servers.</summary>
    public static IEnumerator<Wait> UpdateServerInfo(string url)
    {
        ServerInfo.Instance.Clear();
        if (string.IsNullOrEmpty(url))
        {
            LogError("UpdateServerInfo url is empty");
            yield break;
        }

        Dictionary<string, object?>? found = null;
        var attempts = AttemptsPerServer * URL_LENGTH;
        for (var i = 0; i < attempts && found == null; i++)
        {
            CurrStatus = Status.UpdateServerInfo;
            var times = (Now.Passes * 1000f) + i;
            Track("update_server_start", ("url", url), ("times", times));
            using var request = Engine.WebRequest.Get(url);
            request.TimeLimit = GetTimeout(i);
            yield return Wait.For(request.Send());
            if (request.Error != null)
            {
                LogError($"Get server_info remain:{attempts},url:{url}!error:{request.Error}");
                continue;
            }

            found = JsonTable.Parse(ReadsScrambled ? Unscramble(request.Bytes) : request.Text) ?? [];
            Track("update_server_finish", ("url", url), ("times", times));
        }

        if (found is not { Count: > 0 })
            LogError($"Failed to parse server info [{url}]!");
        else
            TakeServers(found);
    }

    /// <summary>Compares two ways to a server, if the scene has a probe for it.</summary>
    public static void StartConnectTest(string url1, string url2)
    {
        var probe = Scene.Find("/ConnectTest");
        if (probe == null)
            return;

        Scene.Keep(probe);
        var test = probe.Find<ConnectTest>();
        if (test != null)
            test.SendRequest(url1, url2);
    }

    /// <summary>Names the addresses of a server in the log.</summary>
    public static void PrintDns(string url) => _ = TellAddresses(url);

    /// <summary>Asks in which country the player is. Nobody waits for the answer.</summary>
    public static IEnumerator<Wait> ReqISOCode()
    {
        Track("assetsUpdator_ReqISOCode_start");
        if (GetPackageAssetsPathUrl("ISOUrlKey") is not { Length: > 0 } domain)
        {
            Engine.Log.Warning("\"diff_channel_config.json\" has no \"ISOUrlKey\", so nobody tells in which country the player is.");
            yield break;
        }

        using var request = Engine.WebRequest.Get($"http://{BuildSettings.Get("CountryHost")}{domain}/ip/api/ips/selfcountry");
        yield return Wait.For(request.Send());
        if (request.Error == null)
            ISOReqStr = request.Text;
        else
            LogError("ReqISOCode Error " + request.Error);
        Track(request.Error == null ? "assetsUpdator_ReqISOCode_end" : "assetsUpdator_ReqISOCode_error");
    }

    private static async Task TellAddresses(string url)
    {
        try
        {
            var host = new Uri(url).Host;
            var found = await Worker.Run(() => Dns.GetHostEntryAsync(host));
            Engine.Log.Info($"dns:{url}|{found.HostName}");
            foreach (var address in found.AddressList)
                Engine.Log.Info($"dns:{found.HostName}|{address}");
        }
        catch (Exception error) when (error is UriFormatException or SocketException)
        {
            LogError(error);
        }
    }

    private static void TakeServers(Dictionary<string, object?> found)
    {
        foreach (var server in TablesOf(found, "server_list"))
        {
            var (tcp, real, udp) = (server.TextsOf("tcp_ip_port"), server.TextsOf("real_ip"), server.TextsOf("udp_ip_port"));
            var (id, name, region) = ((int)(server.NumberOf("server_id") ?? 0), server.TextOf("server_name"), (int)(server.NumberOf("region_id") ?? 0));
            var (isNew, isRepaired) = (server.IsTrue("is_new"), server.IsTrue("is_repaired"));
            ServerInfo.Instance.AddTcpIpPort(tcp, real.Length > 0 ? real : tcp, id, name, isNew, isRepaired, region);
            ServerInfo.Instance.AddUdpIpPort(udp, id, name, isNew, isRepaired, region);
        }

        var probes = TablesOf(found, "connect_test").Where(static probe => probe.ContainsKey("ip") && probe.ContainsKey("domain")).ToArray();
        var ip = probes.SelectMany(static probe => probe.TextsOf("ip")).FirstOrDefault();
        var domain = probes.SelectMany(static probe => probe.TextsOf("domain")).FirstOrDefault();
        if (ip != null && domain != null)
            StartConnectTest(ip, domain);
        Log("UpSerInfo-Finish");
    }

    private static IEnumerable<Dictionary<string, object?>> TablesOf(Dictionary<string, object?> table, string key) =>
        (table.GetValueOrDefault(key) as List<object?> ?? []).OfType<Dictionary<string, object?>>();
}
