using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Engine;

public enum Language
{
    Unknown,
    English,
    Chinese,
    ChineseSimplified,
    ChineseTraditional,
    French,
    German,
    Indonesian,
    Italian,
    Japanese,
    Korean,
    Malay,
    Portuguese,
    Russian,
    Spanish,
    Thai,
    Turkish,
    Vietnamese,
}

public enum NetworkKind
{
    None,

    /// <summary>One that may cost by the byte.</summary>
    Mobile,

    /// <summary>By cable or radio, without such costs.</summary>
    Local,
}

public enum Platform
{
    Linux,
    Windows,
    MacOS,
    Android,
    IPhone,
    Web,
}

public enum Orientation
{
    Upright,

    /// <summary>Its upper edge is on the left.</summary>
    LandscapeLeft,
    LandscapeRight,
}

/// <summary>Facts about the player's machine. A played game always gets the same.</summary>
public static class Device
{
    private const int Megabyte = 1 << 20;

    private static string? languageTag;
    private static string? id;

    /// <summary>As in "en" or "zh-CN"; it may be set to try another.</summary>
    public static string LanguageTag
    {
        get => languageTag ??= Worker.HoldsFrames ? "en" : Desktop.FindLanguage();
        set => languageTag = value;
    }

    public static Language Language => LanguageTag.Split('-', '_')[0].ToLowerInvariant() switch
    {
        "en" => Language.English,
        "zh" => ChineseOf(LanguageTag),
        "fr" => Language.French,
        "de" => Language.German,
        "id" or "in" => Language.Indonesian,
        "it" => Language.Italian,
        "ja" => Language.Japanese,
        "ko" => Language.Korean,
        "ms" => Language.Malay,
        "pt" => Language.Portuguese,
        "ru" => Language.Russian,
        "es" => Language.Spanish,
        "th" => Language.Thai,
        "tr" => Language.Turkish,
        "vi" => Language.Vietnamese,
        _ => Language.Unknown,
    };

    public static Platform Platform =>
        System.OperatingSystem.IsWindows() ? Platform.Windows : System.OperatingSystem.IsMacOS() ? Platform.MacOS : Platform.Linux;

    public static string Model => "Desktop";

    public static string OperatingSystem => Worker.HoldsFrames ? "Desktop" : RuntimeInformation.OSDescription;

    public static string Processor => RuntimeInformation.ProcessArchitecture.ToString();

    public static int ProcessorCount => Worker.HoldsFrames ? 4 : Environment.ProcessorCount;

    /// <summary>In megabytes.</summary>
    public static int Memory => Worker.HoldsFrames ? 8192 : (int)(GC.GetGCMemoryInfo(GCKind.Any).TotalAvailableMemoryBytes / Megabyte);

    /// <summary>What was left of it when garbage was last collected, in megabytes.</summary>
    public static int FreeMemory => Worker.HoldsFrames ? 4096 : Math.Max(0, Memory - (int)(GC.GetGCMemoryInfo(GCKind.Any).MemoryLoadBytes / Megabyte));

    /// <summary>Tells this installation from others, and nothing else about it: a random number that is made once.</summary>
    public static string Id => id ??= Worker.HoldsFrames ? new string('0', 32) : FindId();

    public static NetworkKind Network => Worker.HoldsFrames || NetworkInterface.GetIsNetworkAvailable() ? NetworkKind.Local : NetworkKind.None;

    /// <summary>From 0 to 1; -1, since a desktop needs none.</summary>
    public static float Battery => -1;

    /// <summary>The part of the picture that nothing covers.</summary>
    public static Rect SafeArea => new(0, 0, Screen.Width, Screen.Height);

    /// <summary>How the device is held. A desktop's picture is always upright; tests may turn it.</summary>
    public static Orientation Orientation { get; set; }

    internal static void Reset() => (languageTag, id, Orientation) = (null, null, Orientation.Upright);

    private static Language ChineseOf(string tag)
    {
        if (tag.Contains("Hant") || tag.EndsWith("TW") || tag.EndsWith("HK") || tag.EndsWith("MO"))
            return Language.ChineseTraditional;
        return tag.Length > 2 ? Language.ChineseSimplified : Language.Chinese;
    }

    private static string FindId()
    {
        const string name = "device id";
        if (!Preferences.Has(name))
        {
            Preferences.SetText(name, Guid.NewGuid().ToString("N"));
            Preferences.Save();
        }

        return Preferences.GetText(name);
    }
}
