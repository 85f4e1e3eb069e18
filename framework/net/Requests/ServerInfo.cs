using System.Globalization;
using Engine;

namespace War.Script;

/// <summary>The game servers that the player can choose.</summary>
public sealed class ServerInfo
{
    private readonly List<IpPort> tcp = [];
    private readonly List<IpPort> udp = [];

    public static ServerInfo Instance => Statics<ServerInfo>.Now;

    /// <param name="ipPortList">Each as in "10.0.0.1:8001". One that is wrong is left out.</param>
    public void AddTcpIpPort(IEnumerable<string>? ipPortList, IEnumerable<string>? realIpPortList, int serverid, string servername, bool isnew, bool isrepaired, int regionID)
    {
        var (ips, ports) = Read(ipPortList);
        var (realIps, realPorts) = Read(realIpPortList);
        tcp.Add(new IpPort(ips, ports, realIps, realPorts, serverid, servername, isnew, isrepaired, regionID));
    }

    /// <inheritdoc cref="AddTcpIpPort"/>
    public void AddUdpIpPort(IEnumerable<string>? ipPortList, int serverid, string servername, bool isnew, bool isrepaired, int regionID)
    {
        var (ips, ports) = Read(ipPortList);
        udp.Add(new IpPort(ips, ports, null, null, serverid, servername, isnew, isrepaired, regionID));
    }

    public void Clear()
    {
        tcp.Clear();
        udp.Clear();
    }

    public bool IsValid() => tcp.Count + udp.Count > 0;

    public IpPort[] GetTcpServerInfo() => [.. tcp];

    public IpPort[] GetUdpServerInfo() => [.. udp];

    private static (string[] Ips, int[] Ports) Read(IEnumerable<string>? addresses)
    {
        var found = new List<(string Ip, int Port)>();
        foreach (var address in addresses ?? [])
        {
            if (string.IsNullOrEmpty(address))
                continue;

            if (address.Split(':') is [{ Length: > 0 } ip, var port] && ushort.TryParse(port, NumberStyles.None, CultureInfo.InvariantCulture, out var number))
                found.Add((ip, number));
            else
                Log.Error("Invalid server address: " + address);
        }

        return ([.. found.Select(static one => one.Ip)], [.. found.Select(static one => one.Port)]);
    }

    /// <summary>One server, with its addresses and their ports.</summary>
    public sealed record IpPort(string[] ipList, int[] portList, string[]? realIpList, int[]? realPortList, int serverid, string servername, bool isnew, bool isrepaired, int regionId);
}
