using System.Diagnostics;
using System.Globalization;
using Engine;

/// <summary>Keeps the steps of the start with their times, until they are printed together.</summary>
public class LogHelpBase
{
    public const string TimeFormat = "yyyy-MM-dd.HH-mm-ss-ff";

    /// <summary>Whether <see cref="LogMessage"/> and the like print anything.</summary>
    public static bool bPrintT = true;

    private const int MostLines = 10_000;

    private static readonly Lazy<Stopwatch> start = new(static () =>
    {
        Engine.Log.Info("mStartTick:" + Now);
        return Stopwatch.StartNew();
    });

    private readonly Queue<string> lines = [];
    private long lastMark;

    public static LogHelpBase Instance { get; } = new();

    /// <summary>Counted from the first time that somebody asks.</summary>
    public static long mTimeSinceStartMiliSecond => start.Value.ElapsedMilliseconds;

    public static string clipboard
    {
        get => Clipboard.Text;
        set => Clipboard.Text = value;
    }

    private static string Now => DateTime.UtcNow.ToString(TimeFormat, CultureInfo.InvariantCulture);

    public static void LogMessage(object? message)
    {
        if (bPrintT)
            Engine.Log.Info(WithTime(message));
    }

    public static void LogError(object? message)
    {
        if (bPrintT)
            Engine.Log.Error(WithTime(message));
    }

    public static void LogErrorFormat(string message, params object?[] ps)
    {
        if (bPrintT)
            Engine.Log.Error(WithTime(string.Format(message, ps)));
    }

    public void Reset() => lastMark = mTimeSinceStartMiliSecond;

    public void Log(string title)
    {
        var now = mTimeSinceStartMiliSecond;
        if (lines.Count > MostLines)
            lines.Dequeue();
        lines.Enqueue($"LogHelp:{title}==now:{Now} lastItvl:{(now - lastMark) / 1000f} since_start:{now / 1000f}");
        lastMark = now;
    }

    /// <summary>Writes all steps as one warning, the newest first.</summary>
    public void PrintAll() => Engine.Log.Warning(string.Join('\n', lines.Reverse()));

    private static string WithTime(object? message) => $"{mTimeSinceStartMiliSecond}-{message ?? "null"}";
}
