using Engine.Tests;
using War.Base;

namespace Framework.Tests;

/// <summary>A test that writes log files, into a folder of its own.</summary>
public abstract class LogTest : EngineTest
{
    protected LogTest()
    {
        LogDebug.Instance.SetEnableLog(true, 3000);
        LogDebug.Instance.CHECK_LOG_INTERVAL_TIME = 1;
    }

    protected static string Root => LogDebug.Instance.GetLogFileRootPath();

    public override void Dispose()
    {
        LogDebug.Instance.Destroy(); // while its folder is there
        base.Dispose();
    }

    /// <summary>All that is in the log files, the oldest first.</summary>
    protected static string Read()
    {
        var files = Directory.Exists(Root) ? Directory.GetFiles(Root, "*.log") : [];
        return string.Concat(files.Order().Select(static path =>
        {
            using var reader = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
            return reader.ReadToEnd();
        }));
    }

    protected static void WaitUntil(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(condition, TimeSpan.FromSeconds(20)));

    protected static void Write(string line) => LogDebug.Instance.HandleLog(line, "", Engine.LogKind.Log);
}
