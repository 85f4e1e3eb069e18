namespace War.Common;

/// <summary>Where the files of a data set are.</summary>
public interface IExternalFileSystem
{
    /// <summary>The whole file, or null if it can't be read; then <see cref="GetLastError"/> may tell why.</summary>
    byte[]? ReadAllBytes(string strFilePath);

    bool IsFileExist(string strFilePath);

    string GetLastError();
}

/// <summary>The files of this computer.</summary>
internal sealed class CDefaultFileSystem : IExternalFileSystem
{
    private string lastError = "";

    public byte[]? ReadAllBytes(string strFilePath)
    {
        try
        {
            return File.ReadAllBytes(strFilePath);
        }
        catch (Exception error)
        {
            lastError = $"读取文件时发生异常({error.Message}) .  File:{strFilePath}";
            return null;
        }
    }

    public bool IsFileExist(string strFilePath) => File.Exists(strFilePath);

    public string GetLastError() => lastError;
}
