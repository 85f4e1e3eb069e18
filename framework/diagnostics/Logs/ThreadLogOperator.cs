using Engine;

namespace War.Base;

/// <summary>
/// Writes log lines on a thread of its own, so that nobody who logs waits for the disk. What can't be written stays and is
/// tried again. This part writes, the other reads and sends.
/// </summary>
public partial class ThreadLogOperator : BaseLogOperator
{
    private readonly Lock logSetLock = new();
    private readonly AutoResetEvent wake = new(false);
    private readonly LogFile logFile = new();
    private List<LogDebug.LogInfo> logSet = [];
    private List<LogDebug.LogInfo> logWritingSet = [];
    private Thread? writeThread;
    private volatile bool bDestroyLog;
    private bool isFailing;

    /// <summary>Without "file://", with a slash at the end.</summary>
    public override string GetRootPath() => BaseLoader.GetBasePersistentUrl().Replace("file://", "") + "Log/";

    public override void HandleLog(string logString, string stackTrace, LogKind type)
    {
        var log = LogDebug.Instance;
        lock (logSetLock)
        {
            if (bDestroyLog || !log.isPlaying || !log.EnableLogFile || logSet.Count >= log.maxCachedCount)
                return;

            logSet.Add(new LogDebug.LogInfo(logString, stackTrace, type));
            if (writeThread == null)
            {
                writeThread = new Thread(WriteUntilDestroyed) { IsBackground = true, Name = "log writer" };
                writeThread.Start();
            }
        }

        // It may be the last line before a crash.
        if (type is LogKind.Error or LogKind.Exception)
            wake.Set();
    }

    public override string? GetCurrentLogFilePath() => logFile.Path;

    /// <summary>Keeps the newest 30 files when there are 50.</summary>
    public override void DeleteOldLogFiles()
    {
        Log.Warning("DeleteOldLogFiles start");
        var root = new DirectoryInfo(LogDebug.Instance.GetLogFileRootPath());
        var files = root.Exists ? root.GetFiles("*", SearchOption.AllDirectories) : [];
        if (files.Length < LogDebug.MAX_FILE_COUNT)
            return;

        var count = LogDebug.DELETE_FILE_COUNT + files.Length - LogDebug.MAX_FILE_COUNT;
        foreach (var file in files.OrderBy(static file => file.LastWriteTimeUtc).Where(file => file.FullName != GetCurrentLogFilePath()).Take(count))
            Delete(file);
        Log.Warning("DeleteOldLogFiles end");
    }

    public override void Destroy()
    {
        lock (logSetLock)
            bDestroyLog = true;
        wake.Set();
        Task.WaitAny([reading]);
        writeThread?.Join();
    }

    private static void Delete(FileSystemInfo file)
    {
        try
        {
            file.Delete();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, file.FullName);
        }
    }

    private void WriteUntilDestroyed()
    {
        while (true)
        {
            var isLast = bDestroyLog;
            while (WriteWaiting())
            {
            }

            if (isLast)
                break;
            wake.WaitOne(Math.Max(1, LogDebug.Instance.checkLogIntervalTime));
        }

        logFile.Dispose();
    }

    /// <returns>Whether there was something, and it is written.</returns>
    private bool WriteWaiting()
    {
        if (logWritingSet.Count == 0)
            lock (logSetLock)
                (logSet, logWritingSet) = (logWritingSet, logSet);
        if (logWritingSet.Count == 0)
            return false;

        try
        {
            logFile.Write(logWritingSet);
        }
        catch (Exception error) // nothing that happens to the disk may end the game
        {
            if (!isFailing)
                Log.Error(error, "the log files; what can't be written is tried again");
            isFailing = true;
            return false;
        }

        isFailing = false;
        logWritingSet.Clear();
        return true;
    }
}
