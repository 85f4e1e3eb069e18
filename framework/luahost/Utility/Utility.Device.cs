using System.Net;
using System.Net.Sockets;
using com.notch;
using Engine;
using VirtualKeyboardArea;
using War.Common;

namespace War.Script;

// Facts about the device and the place where it is.
public partial class Utility
{
    /// <summary>Countries whose players are sent to the same servers.</summary>
    public static string[] NationZipCodes { get => Now.NationZipCodes; set => Now.NationZipCodes = value; }

    /// <summary>The addresses by which <see cref="GetAreaScope"/> tells the areas.</summary>
    public static string[][] IPLIST { get => Now.AreaMarkers; set => Now.AreaMarkers = value; }

    /// <summary>How a profiler hears of the stretches that scripts measure.</summary>
    public static Action<string>? OnBeginSample { get => Now.OnBeginSample; set => Now.OnBeginSample = value; }

    public static Action? OnEndSample { get => Now.OnEndSample; set => Now.OnEndSample = value; }

    public static int GetCPUCount() => Device.ProcessorCount;

    public static string GetCPUType() => Device.Processor;

    /// <summary>In megabytes.</summary>
    public static int GetSystemMemory() => Device.Memory;

    public static string GetDeviceModel() => Device.Model;

    public static string GetOperatingSystem() => Device.OperatingSystem;

    /// <inheritdoc cref="NotchHelper.getSystemVersion"/>
    public static int getSystemVersion() => NotchHelper.getSystemVersion();

    public static string GetMacAddress() => "nomacaddress";

    /// <summary>From 0 to 1; -1 if it isn't known.</summary>
    public static double GetBatteryLevel() => Device.Battery;

    /// <summary>0, since nobody knows how it is charged.</summary>
    public static double GetBatteryStatus() => 0;

    public static bool IsSystemLanguage(Language language) => Device.Language == language;

    public static string GetSystemLanguage_Android() => Guard(static () => GetActivity().Call<string>("getLocalLanguage"), "en") ?? "";

    public static string GetTimezoneStr() => Guard(static () => GetActivity().Call<string>("getTimezoneStr"), "") ?? "";

    /// <summary>Which entry of <see cref="NationZipCodes"/> has the player's country, from 1 on; 1 if none has.</summary>
    public static int GetRegion()
    {
        var country = Guard(static () => GetActivity().Call<string>("getCountryZipCode"), "CN") ?? "CN";
        return Math.Max(1, 1 + Array.FindIndex(NationZipCodes, area => area.Contains(country)));
    }

    /// <summary>Tells by the address that a certain name has here in which area the player is: 0, 1, or -1 if it is none of them.</summary>
    public static int GetAreaScope()
    {
        var address = getIP(ChangeString(BuildSettings.Get("AreaDomain"), 2)!);
        return Array.FindIndex(IPLIST, area => area.Contains(address));
    }

    /// <summary>The first address of a host.</summary>
    public static string getIP(string domain) => Dns.GetHostAddresses(domain.Replace("http://", "").Replace("https://", ""))[0].ToString();

    /// <summary>As above; "" if it can't be found out.</summary>
    public static string GetHostAddresses(string serverAddress)
    {
        try
        {
            return Dns.GetHostAddresses(serverAddress).FirstOrDefault()?.ToString() ?? "";
        }
        catch (Exception error) when (error is SocketException or ArgumentException)
        {
            Log.Warning(error.Message);
            return "";
        }
    }

    /// <summary>How much of the screen a keyboard on it covers, in pixels.</summary>
    public static int GetKeyboardHeight() => Guard(static () => VirtualKeyboard.FindVisibleHeight(GetActivity()) is { } visible ? Screen.Height - visible : 0, 0);

    /// <summary>Whole milliseconds since the beginning of 1970.</summary>
    public static double GetNowMiliseconds() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public static void QuitGame()
    {
        Log.Warning("QuitGame Android Platform");
        try
        {
            GetActivity().Call("QuitGame");
        }
        catch (Exception error)
        {
            Log.Warning("QuitGame:" + error);
            Game.Quit();
        }
    }

    /// <summary>Has all who can do without some memory let go of it.</summary>
    public static void CallLowMemory() => App.ReportLowMemory();

    /// <returns>The number by which <see cref="BeginSample"/> knows the name.</returns>
    public static int AppendProfilerString(string str)
    {
        Now.Samples.Add(str);
        return Now.Samples.Count - 1;
    }

    public static void BeginSample(int idx) => OnBeginSample?.Invoke(idx >= 0 && idx < Now.Samples.Count ? Now.Samples[idx] : "Unknown");

    public static void EndSample() => OnEndSample?.Invoke();

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public string[] NationZipCodes = ["MO TW CN", "CA US", "MM HK ID KH MY PH SG TH VN"];
        public string[][] AreaMarkers = [.. BuildSettings.Get("AreaMarkers").Split('|').Select(static area => area.Split(' '))];
        public readonly List<string> Samples = [];
        public Action<string>? OnBeginSample;
        public Action? OnEndSample;

        /// <summary>The classes of components by their simple names. Others join them by <see cref="RegisterComponentsOnce"/>.</summary>
        public readonly Dictionary<string, Type> Components = [];
        public bool HasComponents;
        public ulong NextNumber = 1;
    }
}
