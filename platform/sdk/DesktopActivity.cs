using Engine;

namespace Android;

/// <summary>The client's own activity, as far as a desktop has the like.</summary>
internal sealed class DesktopActivity
{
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
