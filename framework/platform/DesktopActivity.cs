using Engine;

namespace Android;

/// <summary>The client's own activity, as far as a desktop has the like.</summary>
internal sealed class DesktopActivity
{
    private const string RegionName = "RegionID";

    /// <summary>The view in which Android shows the game.</summary>
    public static object? player => null;

    public static string getLocalLanguage() => Device.LanguageTag.Split('-', '_')[0];

    /// <summary>As in "CN", or "" if the player's system doesn't tell.</summary>
    public static string getCountryZipCode() => Device.LanguageTag.Split('-', '_')[^1] is { Length: 2 } country && Device.LanguageTag.Length > 2 ? country.ToUpperInvariant() : "";

    /// <summary>As in "GMT+08:00".</summary>
    public static string getTimezoneStr()
    {
        var offset = TimeZoneInfo.Local.GetUtcOffset(DateTime.UtcNow);
        return $"GMT{(offset < TimeSpan.Zero ? '-' : '+')}{offset:hh\\:mm}";
    }

    public static void QuitGame() => Game.Quit();

    public static void toastMessage(string text) => Toast.Show(text);

    public static void gotoAppSetting(string packageName)
    {
    }

    /// <summary>A desktop asks its player nothing of the kind.</summary>
    public static bool checkDevicePermission(string permission) => true;

    public static int getSaveRegionID() => Preferences.GetInt(RegionName);

    public static void saveLocalRegionID(int region) => Preferences.SetInt(RegionName, region);

    public static void runOnUiThread(Action action) => MainThread.Post(action);

    /// <summary>A player of a desktop unpacks a package and starts it himself, so he only sees where it is.</summary>
    public static void installApk(string path) => Desktop.OpenFolder(Path.GetDirectoryName(path) ?? "");

    /// <summary>Ends the client and starts it anew, with the same options.</summary>
    public static void reboot()
    {
        Game.Quit();
        if (!Desktop.IsPlayed && Environment.ProcessPath is { } program)
            System.Diagnostics.Process.Start(program, Environment.GetCommandLineArgs()[1..]);
    }

    // There is nobody to count, and nobody opens the game by an address.
    public static void channelSDKReport(string name, string properties)
    {
    }

    public static void channelCloudServiceReport(string name, string properties)
    {
    }

    public static void channelAttributionReport(string name, string properties)
    {
    }

    public static void OpenSocialEventLog()
    {
    }

    public static void RegisterDeepLink(object callback)
    {
    }

    public static void RegisterCommonCallback(object callback)
    {
    }

    public static string getPackageName() => App.Identifier;

    public static DesktopPackages getPackageManager() => new();

    public static int getScreenWidth() => Screen.Width;

    public static int getScreenHeight() => Screen.Height;

    public static int getDisplayWidth() => Screen.Width;

    public static int getDisplayHeight() => Screen.Height;

    public static bool isFoldable() => false;

    public static int getStatusbarHeight() => 0;

    public static int GetKeyboardHeight() => 0;

    public static int GetWindowVisibleBottom() => Screen.Height;
}

/// <summary>Knows of no other applications, and of no properties of this one.</summary>
internal sealed class DesktopPackages
{
    /// <summary>The bundle with the properties that were asked for.</summary>
    public static object? metaData => null;

    public static JavaList getInstalledPackages(int flags) => new();

    public static DesktopPackages getApplicationInfo(string packageName, int flags) => new();

    public static bool hasSystemFeature(string name) => false;
}

internal sealed class JavaList(params object[] items)
{
    public int size() => items.Length;

    public object get(int index) => items[index];
}
