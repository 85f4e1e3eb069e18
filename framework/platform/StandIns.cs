using Engine;

namespace Android;

/// <summary>
/// What takes the place of Java classes on a desktop: a C# class for each, whose public members have the same names.
/// </summary>
internal static class StandIns
{
    /// <summary>By the name of the Java class.</summary>
    public static Dictionary<string, Type> All => Statics<State>.Now.Classes;

    public static Type Get(string className) =>
        All.GetValueOrDefault(className) ?? throw new TypeLoadException($"There is no Java class {className} on this system.");

    private sealed class State
    {
        public readonly Dictionary<string, Type> Classes = new()
        {
            ["com.tovan.sdk.TovanPlatformSDK"] = typeof(NoPlatform),
            ["com.tovan.support.TovanSDKWrapper"] = typeof(NoAccounts),
            ["com.tovan.sdk.callback.TovanCallBackCode"] = typeof(LoginCodes),
            ["com.tovan.support.ScreenShotUtil"] = typeof(NoPlatform),
            ["com.tovan.sdk.apm.core.TovanApmSDK"] = typeof(NoPlatform),
            ["com.tovan.social.SocialLogger"] = typeof(NoPlatform),
            ["com.tovan.CloudService.CloudServiceProxy"] = typeof(NoPlatform),
            ["com.tovan.androidtools.AndroidUtils"] = typeof(DesktopClipboard),
            ["com.tovan.common.util.MetaUtils"] = typeof(NoProperties),
        };
    }
}

/// <summary>On a stand-in: methods that it lacks do nothing, and give nothing.</summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class AnswersAllAttribute : Attribute;

/// <summary>The desktop has no platform of the maker: whatever scripts ask of it comes to nothing.</summary>
[AnswersAll]
internal sealed class NoPlatform;

/// <summary>Nobody can log in, but pages can be opened, and this installation has a name.</summary>
[AnswersAll]
internal sealed class NoAccounts
{
    public static string uuid() => Device.Id;

    public static void openUrl(string url) => Desktop.Open(url);

    public static void openH5Url(string url) => Desktop.Open(url);

    public static void openH5Url(string url, bool isWhole) => Desktop.Open(url);

    public static void openUrlAddLoading(string url, bool canClose, bool canLoad) => Desktop.Open(url);
}

internal sealed class LoginCodes
{
    public const int TOVAN_LOGIN_CANCEL = 1;
}

internal sealed class DesktopClipboard
{
    public static void copyTextToClipboard(object activity, string text) => Clipboard.Text = text;

    public static string getTextFromClipboard() => Clipboard.Text;
}

/// <summary>A package without properties: what is asked for has its usual value.</summary>
internal sealed class NoProperties
{
    public static int getInt(string key, int otherwise) => otherwise;

    public static bool getBoolean(string key, bool otherwise) => otherwise;

    public static string getString(string key, string otherwise) => otherwise;

    public static long getLong(string key, long otherwise) => otherwise;
}
