using System.Net;
using System.Net.Sockets;
using System.Text.RegularExpressions;
using Engine;

namespace War.Base;

/// <summary>Work on addresses, some of which scripts may replace.</summary>
public static partial class IP
{
    public static bool IsIPAdress(string str) => Address().IsMatch(str);

    /// <summary>What to connect to in a network of IPv6 only; null if there is none.</summary>
    public static string? GetIPV6Adress(string hostName)
    {
        if (!Socket.OSSupportsIPv6 || string.IsNullOrEmpty(hostName))
            return null;

        try
        {
            var result = "";
            foreach (var address in Dns.GetHostAddresses(hostName))
                result = address.AddressFamily == AddressFamily.InterNetworkV6 ? address.ToString() : hostName;
            Log.Info("---connectIP--- " + result);
            return result;
        }
        catch (SocketException error)
        {
            Log.Error("GetIPAddress error: " + error.Message);
            return hostName;
        }
    }

    public static string GetIpV6(string hostOrHostName) => hostOrHostName;

    public static string Url2IPv6(string url) => url;

    [GeneratedRegex(@"\b\d{1,3}\.\d{1,3}\.\d{1,3}\.\d{1,3}\b")]
    private static partial Regex Address();
}
