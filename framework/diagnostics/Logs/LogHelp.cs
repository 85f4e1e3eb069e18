using Engine;
using System.Diagnostics;
using War.Base;

/// <summary>Like <see cref="LogHelpBase"/>, but prints each step at once and saves them all to a file.</summary>
public sealed class LogHelp : LogHelpBase
{
    private readonly Stopwatch watch = new();
    private TimeSpan last;

    private LogHelp()
    {
    }

    public static new LogHelp Instance => Statics<LogHelp>.Now;

    public override void Reset()
    {
        watch.Restart();
        last = TimeSpan.Zero;
    }

    public override void Log(string title)
    {
        watch.Start();
        var now = watch.Elapsed;
        Engine.Log.Info(Keep(title, DateTime.Now.ToShortTimeString(), (now - last).TotalSeconds, now.TotalSeconds));
        last = now;
    }

    public override void PrintAll()
    {
        base.PrintAll();
        var folder = Directory.CreateDirectory(LogDebug.Instance.GetLogFileRootPath() + "LogHelp");
        File.WriteAllText(Path.Combine(folder.FullName, $"{DateTime.UtcNow.Ticks}_Fightlog.txt"), Steps);
    }
}
