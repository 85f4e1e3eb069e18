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
