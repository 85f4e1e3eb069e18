/*
 * Finds the phone's edition by running Android's getprop for one property after another; the first
 * that has a value decides name and version. Each question about the edition goes through Detect,
 * which keeps its result in the shared State, so the search runs once.
 */
using Android;
using Engine;

namespace Utility;

/// <summary>Which phone maker's edition of Android runs here.</summary>
public static class Rom
{
    private const int ReaderBuffer = 1024;

    private static readonly (string Name, string Property)[] editions =
    [
        ("MIUI", "ro.miui.ui.version.name"),
        ("EMUI", "ro.build.version.emui"),
        ("OPPO", "ro.build.version.opporom"),
        ("VIVO", "ro.vivo.os.version"),
        ("SMARTISAN", "ro.smartisan.version"),
    ];

    public static bool isMiui() => check("MIUI");

    public static bool isEmui() => check("EMUI");

    public static bool isOppo() => check("OPPO");

    public static bool isVivo() => check("VIVO");

    public static bool isSmartisan() => check("SMARTISAN");

    public static bool isFlyme() => check("FLYME");

    public static bool is360() => check("QIKU") || check("360");

    /// <summary>"" if it is none of those that are known.</summary>
    public static string getName()
    {
        Detect();
        return Now.Name!;
    }

    /// <summary>
    /// If no edition matched, this is what the last property gave: null or empty.
    /// </summary>
    public static string? getVersion()
    {
        Detect();
        return Now.Version;
    }

    /// <summary>
    /// Compares exactly, so "miui" doesn't match "MIUI", while "" matches a phone of no known
    /// edition.
    /// </summary>
    public static bool check(string rom) => getName() == rom;

    /// <summary>A property of the system, or null if it can't be read.</summary>
    public static string? getProp(string name)
    {
        try
        {
            var process = JavaObject.Class("java.lang.Runtime").Call<JavaObject>("getRuntime")!.Call<JavaObject>("exec", "getprop " + name)!;
            var text = JavaObject.New("java.io.InputStreamReader", process.Call<JavaObject>("getInputStream"));
            var lines = JavaObject.New("java.io.BufferedReader", text, ReaderBuffer);
            try
            {
                // Only the first line of the output counts. The reader is closed even if reading
                // throws, and a failure in either ends in null.
                return lines.Call<string>("readLine");
            }
            finally
            {
                lines.Call("close");
            }
        }
        catch (Exception error)
        {
            Log($"Unable to read prop {name}{error}");
            return null;
        }
    }

    /// <summary>Says nothing: that a property is missing is no trouble.</summary>
    public static void Log(string message)
    {
    }

    private static void Detect()
    {
        // Null means not searched yet, "" means searched in vain. Without that difference, an
        // unknown phone would start five processes at each call.
        if (Now.Name != null)
            return;

        foreach (var (name, property) in editions)
        {
            // The order of the table matters: if the first property gives "V12", the name is
            // "MIUI" and the others aren't asked.
            Now.Version = getProp(property);
            if (!string.IsNullOrEmpty(Now.Version))
            {
                Now.Name = name;
                return;
            }
        }

        Now.Name = "";
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public string? Name;
        public string? Version;
    }
}
