using Engine;

namespace War.Base;

/// <summary>Does the work with files and servers behind <see cref="LogDebug"/>.</summary>
public interface ILogOperator
{
    void Destroy();

    void DeleteOldLogFiles();

    string GetRootPath();

    void ReadFile(string filePath, Action<LogDebug.FileInfo>? callback, bool shouldCompressZip);

    void HandleLog(string logString, string stackTrace, LogKind type);

    string? GetCurrentLogFilePath();

    bool DecompressFile(string zipFilePath, string saveFilePath);

    string ReadAllText2(string filePath, FileAccess fileAccess, FileShare shareMode);

    void SendFileToFtp(string filePath, string url, string ftpUserName, string ftpPassworld);

    void GetFiles(string path, Action<string[]>? callback);

    void WebPostBytes(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback);

    void WebPostBytesWithField(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback, string filedName);

    void CompressMultiLogFile(int fileCount, Action? completeHandler);
}

public abstract class BaseLogOperator : ILogOperator
{
    public abstract void Destroy();

    public abstract void DeleteOldLogFiles();

    public abstract string GetRootPath();

    public abstract void ReadFile(string filePath, Action<LogDebug.FileInfo>? callback, bool shouldCompressZip);

    public abstract void HandleLog(string logString, string stackTrace, LogKind type);

    public abstract string? GetCurrentLogFilePath();

    public abstract bool DecompressFile(string zipFilePath, string saveFilePath);

    public abstract string ReadAllText2(string filePath, FileAccess fileAccess, FileShare shareMode);

    public abstract void SendFileToFtp(string filePath, string url, string ftpUserName, string ftpPassworld);

    public abstract void GetFiles(string path, Action<string[]>? callback);

    public abstract void WebPostBytes(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback);

    public abstract void WebPostBytesWithField(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback, string filedName);

    /// <summary>For operators that can; the others ignore it.</summary>
    public virtual void CompressMultiLogFile(int fileCount, Action? completeHandler)
    {
    }
}
