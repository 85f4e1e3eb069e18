using System.Text;

namespace War.Base;

/// <summary>The log on the disk: one file after the other. For one thread at a time.</summary>
internal sealed class LogFile : IDisposable
{
    private readonly StringBuilder text = new();
    private FileStream? file;

    public string? Path => file?.Name;

    /// <summary>Writes all of the lines or, if that fails, none.</summary>
    public void Write(List<LogDebug.LogInfo> lines)
    {
        text.Clear();
        foreach (var line in lines)
            text.Append(line.type).Append(line.logString).Append('\n').Append(line.stackTrace).Append('\n');
        var bytes = Encoding.UTF8.GetBytes(text.ToString());

        if (file?.Position > LogDebug.MAX_SIZE)
            Dispose();
        Append(bytes);

        // What is written to a deleted file is lost without an error.
        if (!File.Exists(Path))
        {
            Dispose();
            Append(bytes);
        }
    }

    public void Dispose()
    {
        file?.Dispose();
        file = null;
    }

    private void Append(byte[] bytes)
    {
        file ??= Open();
        var start = file.Position;
        try
        {
            if (start == 0)
                file.Write(Encoding.UTF8.Preamble);
            file.Write(bytes);
        }
        catch
        {
            file.SetLength(start);
            file.Position = start;
            throw;
        }
    }

    private static FileStream Open()
    {
        var path = LogDebug.Instance.GetLogFilePath();
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.Read, bufferSize: 0);
        file.Seek(0, SeekOrigin.End);
        return file;
    }
}
