using Engine;

namespace War.Base;

// What framework code writes into the log: each line with the calls of the scripts that led there.
public static partial class SceneObjectPool
{
    /// <summary>Tells the present calls of the scripts; set by the script host.</summary>
    public static Func<string?>? PrintTraceBack
    {
        get => Now.Trace;
        set => Now.Trace = value;
    }

    /// <returns>What was logged.</returns>
    public static string PrintError(string str)
    {
        var line = WithTrace(str);
        Log.Error(line);
        return line;
    }

    public static void PrintWarning(string str) => Log.Warning(WithTrace(str));

    public static void PrintLog(string str) => Log.Info(WithTrace(str));

    public static string GetCurrentTrace() => PrintTraceBack?.Invoke() ?? "";

    private static string WithTrace(string str) => $"{str}||{GetCurrentTrace()}";
}
