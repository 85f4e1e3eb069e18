using System.Diagnostics;
using System.Globalization;
using System.Text;
using Engine;

namespace War.Base;

/// <summary>
/// The way of log lines into files, and of tagged lines into the log. Every line comes by <see cref="HandleLog(LogLine)"/>,
/// on whatever thread it was written; the rest is for the main thread.
/// </summary>
public class LogDebug
{
    /// <summary>In bytes. A file that has grown beyond it is closed, and another one begun.</summary>
    public const int MAX_SIZE = 5 * 1024 * 1024;

    /// <summary>From so many files on, old ones are deleted.</summary>
    public const int MAX_FILE_COUNT = 50;

    public const int DELETE_FILE_COUNT = 20;

    /// <summary>How many lines may wait for the writer; there are no more in memory.</summary>
    public int maxCachedCount = 3000;

    /// <summary>Milliseconds between two looks of the writer.</summary>
    public int checkLogIntervalTime = 2000;

    /// <summary>Whether the game is being developed; then <see cref="StringEx.PrintEditor"/> prints.</summary>
    public bool isEditor;

    public bool isPlaying = true;
    public bool isPaused;

    private static readonly Lock gate = new();

    private string? logRootPath;
    private bool isWriting;

    public static LogDebug Instance
    {
        get
        {
            lock (gate)
                return Memory.Instance ??= new LogDebug();
        }
    }

    public static ILogOperator LogOpreator
    {
        get
        {
            lock (gate)
                return Memory.LogOperator ??= new ThreadLogOperator();
        }
    }

    /// <summary>Whether lines go into files. Switched on the main thread, where the engine's folders may be asked for.</summary>
    public bool EnableLogFile
    {
        get => isWriting;
        set
        {
            if (value)
                GetLogFileRootPath();
            isWriting = value;
        }
    }

    public int MAX_CACHED_COUNT
    {
        set => SetMaxCachedCount(value);
    }

    public int CHECK_LOG_INTERVAL_TIME
    {
        get => checkLogIntervalTime;
        set => checkLogIntervalTime = value;
    }

    public void SetMaxCachedCount(int limitCount)
    {
        if (limitCount > 0)
            maxCachedCount = limitCount;
    }

    /// <summary>Begins or ends the writing of files.</summary>
    public void SetEnableLog(bool bEnabled, int limitCount)
    {
        Engine.Log.Written -= HandleLog;
        if (bEnabled)
            Engine.Log.Written += HandleLog;
        EnableLogFile = bEnabled;
        MAX_CACHED_COUNT = limitCount;
    }

    public void HandleLog(LogLine line) => HandleLog(line.Text, line.Stack, line.Kind);

    public void HandleLog(string logString, string stackTrace, LogKind type)
    {
        if (EnableLogFile && !Memory.IsEchoing.Value)
            LogOpreator.HandleLog(logString, stackTrace, type);
    }

    /// <summary>Writes a line with a stack that the caller gives, once to the console and once to the file.</summary>
    public void Log(string logString, string stackTrace, LogKind logType)
    {
        Memory.IsEchoing.Value = true;
        try
        {
            Echo(logString, logType);
        }
        finally
        {
            Memory.IsEchoing.Value = false;
        }

        LogOpreator.HandleLog(logString, stackTrace, logType);
    }

    public static void LogFile(string logString, string stackTrace, LogKind logType) => Instance.Log(logString, stackTrace, logType);

    public static void LogWarningFile(string logString, string stackTrace) => LogFile(logString, stackTrace, LogKind.Warning);

    public static void LogError(string message, string? tag = null) => Engine.Log.Error(WithTag(message, tag));

    public static void LogWarning(string message, string? tag = null) => Engine.Log.Warning(WithTag(message, tag));

    /// <summary>Starts a named stopwatch, or stops it and logs its time.</summary>
    public static void StopwatchTime(string key, bool start)
    {
        if (start)
        {
            Memory.Watches[key] = Stopwatch.StartNew();
            return;
        }

        if (!Memory.Watches.TryGetValue(key, out var watch))
        {
            Engine.Log.Error("No key exists; key: " + key);
            return;
        }

        watch.Stop();
        Engine.Log.Info($"{key}: {watch.ElapsedMilliseconds}");
    }

    public string GetLogFileRootPath() => logRootPath ??= LogOpreator.GetRootPath();

    /// <summary>What a log file that begins now is called.</summary>
    public string GetLogFilePath() => GetLogFileRootPath() + Now() + ".log";

    /// <summary>A setting of the installation, as the address of the log server; null if it isn't there.</summary>
    public string? GetServerMarkConfigByKey(string serverKey)
    {
        var text = BuiltIn.FindText("serverMarkConfig") ?? throw new FileNotFoundException("The built-in text \"serverMarkConfig\" is missing.");
        var settings = text.Split('\n')
            .Select(static line => line.Split('=', StringSplitOptions.TrimEntries))
            .Where(static sides => sides is [{ Length: > 0 } key, { Length: > 0 }] && key[0] != '#')
            .ToDictionary(static sides => sides[0], static sides => sides[1]);

        // The value may be a password.
        var value = settings.GetValueOrDefault(serverKey);
        Engine.Log.Info(value != null ? "serverMarkConfigkey = " + serverKey : "serverMarkConfigkey not found.");
        return value;
    }

    public static byte[] GetBytes(string contents) => Encoding.UTF8.GetBytes(contents);

    /// <summary>Writes what waits and closes the file. The next <see cref="Instance"/> is a new one, which writes none until it is told to.</summary>
    public void Destroy()
    {
        Engine.Log.Written -= HandleLog;
        Memory.LogOperator?.Destroy();
        lock (gate)
            (Memory.LogOperator, Memory.Instance) = (null, null);
    }

    public void DeleteOldLogFiles() => LogOpreator.DeleteOldLogFiles();

    public void CompressMultiLogFile(int fileCount, Action? completeHandler) => LogOpreator.CompressMultiLogFile(fileCount, completeHandler);

    public void ReadFile(string filePath, Action<FileInfo>? callback, bool shouldCompressZip = true) =>
        LogOpreator.ReadFile(filePath, callback, shouldCompressZip);

    public string ReadAllText2(string filePath, FileAccess fileAccess, FileShare shareMode) => LogOpreator.ReadAllText2(filePath, fileAccess, shareMode);

    public void GetFiles(string path, Action<string[]>? callback) => LogOpreator.GetFiles(path, callback);

    public static bool DecompressFile(string zipFilePath, string saveFilePath) => LogOpreator.DecompressFile(zipFilePath, saveFilePath);

    public string? GetCurrentLogFilePath() => LogOpreator.GetCurrentLogFilePath();

    public void SendFileToFtp(string filePath, string url, string ftpUserName, string ftpPassworld) =>
        LogOpreator.SendFileToFtp(filePath, url, ftpUserName, ftpPassworld);

    public static void WebPostBytes(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback) =>
        LogOpreator.WebPostBytes(uri, fileName, data, size, callback);

    public static void WebPostBytesWithField(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback, string filedName) =>
        LogOpreator.WebPostBytesWithField(uri, fileName, data, size, callback, filedName);

    public void OnApplicationPause(bool pauseStatus) => isPaused = pauseStatus;

    private static void Echo(string text, LogKind kind)
    {
        if (kind == LogKind.Error)
            Engine.Log.Error(text);
        else if (kind == LogKind.Warning)
            Engine.Log.Warning(text);
        else if (kind == LogKind.Log)
            Engine.Log.Info(text);
    }

    private static string WithTag(string message, string? tag) => tag == null ? "LogDebug " + message : $"{tag} {Now()} :{message}";

    private static string Now() => DateTime.Now.ToString(LogHelpBase.TimeFormat, CultureInfo.InvariantCulture);

    public readonly record struct LogInfo(string logString, string stackTrace, LogKind type);

    /// <summary>A file that somebody wants to read, and what came of it.</summary>
    public class FileInfo
    {
        /// <summary>0 if all went well, 1 if the file can't be read, 1901 if it isn't there.</summary>
        public int errCode;
        public string filePath = "";
        public int size;
        public byte[] content = [];
        public string errorDes = "";
        public bool shouldCompressZip = true;
        public Action<FileInfo>? callback;
    }

    private static State Memory => Statics<State>.Now;

    private sealed class State : IDisposable
    {
        public readonly Dictionary<string, Stopwatch> Watches = [];
        public LogDebug? Instance;
        public ILogOperator? LogOperator;
        public readonly ThreadLocal<bool> IsEchoing = new();

        public void Dispose()
        {
            Instance?.Destroy();
            LogOperator?.Destroy(); // if it was only used by itself
        }
    }
}
