using Android;
using Engine;
using Utility;

namespace com.notch;

/// <summary>
/// Finds out whether a camera or the like cuts into the screen, has the game use the whole screen nevertheless, and tells
/// which part of it is left for the UI.
/// </summary>
public class NotchHelper
{
    public static JavaObject activity { get => Now.Activity; set => Now.Activity = value; }

    /// <summary>How wide such a notch is, in pixels.</summary>
    public static int OFFSET { get => Now.Offset; set => Now.Offset = value; }

    /// <summary>Takes it that there is one.</summary>
    public static bool forceNotch { get => Now.ForceNotch; set => Now.ForceNotch = value; }

    public static bool isNotch { get => Now.IsNotch; set => Now.IsNotch = value; }

    /// <summary>What was found out; null as long as nobody has asked.</summary>
    public static bool? hasNotch { get => Now.HasNotch; set => Now.HasNotch = value; }

    public static Rect safeArea { get => Now.SafeArea; set => Now.SafeArea = value; }

    public const int VIVO_NOTCH = 32;
    public const int VIVO_FILLET = 8;
    public const int FLAG_FULLSCREEN = 1024;
    public const int LAYOUT_IN_DISPLAY_CUTOUT_MODE_SHORT_EDGES = 1;
    public const string WINDOW_SERVICE = "window";

    private const int FirstWithCutouts = 28;
    private const string SystemMark = "API-";
    private const string HuaweiNotch = "com.huawei.android.util.HwNotchSizeUtil";

    public static void Init() => activity = JavaObject.CurrentActivity;

    /// <summary>The part of the screen that nothing cuts into, in pixels.</summary>
    public static Rect GetSafeArea()
    {
        Init();
        safeArea = Device.SafeArea;
        isNotch = forceNotch || hasNotchScreen();
        SetOffset(OFFSET);
        return safeArea;
    }

    /// <summary>Leaves out a strip of that width at the side of the notch, if there is one.</summary>
    public static void SetOffset(int offset)
    {
        if (!isNotch)
            safeArea = Device.SafeArea;
        else if (Device.Orientation != Orientation.Upright)
            safeArea = new Rect(Device.Orientation == Orientation.LandscapeLeft ? offset : 0, 0, Screen.Width - offset, Screen.Height);
    }

    public static bool hasNotchScreen()
    {
        if (hasNotch is { } known)
            return known;

        var isFound = isAndroidP() != null || getInt("ro.miui.notch") == 1 || hasNotchAtHuawei() || hasNotchAtOPPO() || hasNotchAtVivo();
        if (isFound)
            ForceFullScreen();
        hasNotch = isFound && !IsNotchSwitchOpen();
        return hasNotch.Value;
    }

    /// <summary>The cutout that Android itself tells of since version 9, or null.</summary>
    public static JavaObject? isAndroidP()
    {
        var cutout = Ask(static () => getSystemVersion() >= FirstWithCutouts
            ? activity.Call<JavaObject>("getWindow")!.Call<JavaObject>("getDecorView")?.Call<JavaObject>("getRootWindowInsets")?.Call<JavaObject>("getDisplayCutout")
            : null);
        if (cutout == null)
            return null;

        ForceAndroidPFullScreen();
        SetOffset(Ask(() => cutout.Call<int>("getSafeInsetTop")));
        return cutout;
    }

    /// <summary>A number among the system's properties; 0 on phones of other makers than Xiaomi.</summary>
    public static int getInt(string key) =>
        Ask(() => isXiaomi() ? JavaObject.Class("android.os.SystemProperties").Call<int>("getInt", key, 0) : 0);

    public static bool hasNotchAtHuawei() => Ask(static () => JavaObject.Class(HuaweiNotch).Call<bool>("hasNotchInScreen"));

    public static bool hasNotchAtOPPO() =>
        Ask(static () => activity.Call<JavaObject>("getPackageManager")!.Call<bool>("hasSystemFeature", "com.oppo.feature.screen.heteromorphism"));

    public static bool hasNotchAtVivo() => Ask(static () => JavaObject.Class("android.util.FtFeature").Call<bool>("isFeatureSupport", VIVO_NOTCH));

    public static void ForceFullScreen() => Ask(static () =>
    {
        activity.Call<JavaObject>("getWindow")!.Call("setFlags", FLAG_FULLSCREEN, FLAG_FULLSCREEN);
        return true;
    });

    public static void ForceAndroidPFullScreen()
    {
        try
        {
            var window = activity.Call<JavaObject>("getWindow")!;
            var attributes = window.Call<JavaObject>("getAttributes")!;
            attributes.Set("layoutInDisplayCutoutMode", LAYOUT_IN_DISPLAY_CUTOUT_MODE_SHORT_EDGES);
            window.Call("setAttributes", attributes);
        }
        catch (Exception error)
        {
            Engine.Log.Info("AndroidP Full screen failed: " + error);
        }
    }

    /// <summary>Whether the player has told the phone to hide its notch: then the picture has the height of the whole screen.</summary>
    public static bool IsNotchSwitchOpen()
    {
        var picture = AskActivity<int>("getDisplayHeight", "===measuredHeight:");
        return picture != 0 && picture == AskActivity<int>("getScreenHeight", "===realHeight:");
    }

    /// <summary>Android's number for its version; 0 elsewhere.</summary>
    public static int getSystemVersion() => SystemVersionIn(Device.OperatingSystem);

    public static bool isXiaomi() => Rom.isMiui();

    /// <summary>Width and height of the notch, or of the screen if the phone doesn't tell.</summary>
    public static int[] getNotchSize_huawei() => Ask(static () => JavaObject.Class(HuaweiNotch).Call<int[]>("getNotchSize")) ?? [Screen.Width, Screen.Height];

    public static int GetScreenHeight() => AskActivity<int>("getScreenHeight");

    public static int GetScreenWidth() => AskActivity<int>("getScreenWidth");

    public static bool IsFoldable() => AskActivity<bool>("isFoldable");

    public static int GetDisplayHeight() => AskActivity<int>("getDisplayHeight");

    public static int GetDisplayWidth() => AskActivity<int>("getDisplayWidth");

    public static int GetStatusbarHeight() => AskActivity<int>("getStatusbarHeight");

    public static int GetKeyboardHeight() => AskActivity<int>("GetKeyboardHeight");

    public static int GetWindowVisibleBottom() => AskActivity<int>("GetWindowVisibleBottom");

    /// <summary>Says nothing: most phones lack most of what is asked here.</summary>
    public static void Log(string message)
    {
    }

    internal static int SystemVersionIn(string system)
    {
        var mark = system.IndexOf(SystemMark, StringComparison.Ordinal);
        return system.Contains("Android") && mark >= 0 && system.Length >= mark + SystemMark.Length + 2
            && int.TryParse(system.AsSpan(mark + SystemMark.Length, 2), out var version) ? version : 0;
    }

    private static T? Ask<T>(Func<T?> question)
    {
        try
        {
            return question();
        }
        catch (Exception error)
        {
            Log(error.ToString());
            return default;
        }
    }

    private static T? AskActivity<T>(string method, string complaint = "")
    {
        try
        {
            return activity.Call<T>(method);
        }
        catch (Exception error)
        {
            Engine.Log.Error(complaint + error);
            return default;
        }
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public int Offset = 80;
        public bool ForceNotch;
        public bool IsNotch;
        public bool? HasNotch;
        public Rect SafeArea;
        public JavaObject Activity = JavaObject.CurrentActivity;
    }
}
