using System.Diagnostics;
using System.Globalization;
using Engine;

/// <summary>Keeps the steps of the start with their times, until they are printed together.</summary>
public class LogHelpBase
{
    public const string TimeFormat = "yyyy-MM-dd.HH-mm-ss-ff";

    /// <summary>Whether <see cref="LogMessage"/> prints anything. Errors always do.</summary>
    public static bool bPrintT { get => Now.Prints; set => Now.Prints = value; }

    private const int MostLines = 10_000;

    private readonly Queue<string> lines = [];
    private long lastMark;

    protected LogHelpBase()
    {
    }

    public static LogHelpBase Instance => Now.Instance;

    /// <summary>Counted from the first time that somebody asks.</summary>
    public static long mTimeSinceStartMiliSecond => Now.Start.Value.ElapsedMilliseconds;

    public static string clipboard
    {
        get => Clipboard.Text;
        set => Clipboard.Text = value;
    }

    /// <summary>All steps, the newest first.</summary>
    protected string Steps => string.Join('\n', lines.Reverse());

    private static string TimeText => DateTime.UtcNow.ToString(TimeFormat, CultureInfo.InvariantCulture);

    public static void LogMessage(object? message)
    {
        if (bPrintT)
            Engine.Log.Info(WithTime(message));
    }

    public static void LogError(object? message) => Engine.Log.Error(WithTime(message));

    public static void LogErrorFormat(string message, params object?[] ps) => LogError(string.Format(message, ps));

    public virtual void Reset() => lastMark = mTimeSinceStartMiliSecond;

    public virtual void Log(string title)
    {
        var now = mTimeSinceStartMiliSecond;
        Keep(title, TimeText, (now - lastMark) / 1000.0, now / 1000.0);
        lastMark = now;
    }

    /// <summary>Writes all steps as one warning.</summary>
    public virtual void PrintAll() => Engine.Log.Warning(Steps);

    protected string Keep(string title, string now, double sinceLast, double sinceStart)
    {
        if (lines.Count > MostLines)
            lines.Dequeue();
        var line = $"LogHelp:{title}==now:{now} lastItvl:{sinceLast} since_start:{sinceStart}";
        lines.Enqueue(line);
        return line;
    }

    private static string WithTime(object? message) => $"{mTimeSinceStartMiliSecond}-{message ?? "null"}";

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public bool Prints = true;
        public readonly LogHelpBase Instance = new();
        public readonly Lazy<Stopwatch> Start = new(static () =>
        {
            Engine.Log.Info("mStartTick:" + TimeText);
            return Stopwatch.StartNew();
        });
    }
}
