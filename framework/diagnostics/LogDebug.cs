using System.Globalization;

namespace War.Base;

/// <summary>The way of log lines into files, and of tagged lines into the log.</summary>
public partial class LogDebug
{
    private static LogDebug? instance;

    public bool isEditor;

    public static LogDebug Instance => instance ??= new LogDebug();

    public static void LogError(string message, string? tag = null) => Engine.Log.Error(WithTag(message, tag));

    public static void LogWarning(string message, string? tag = null) => Engine.Log.Warning(WithTag(message, tag));

    private static string WithTag(string message, string? tag) =>
        tag == null ? "LogDebug " + message : $"{tag} {DateTime.Now.ToString(LogHelpBase.TimeFormat, CultureInfo.InvariantCulture)} :{message}";
}
