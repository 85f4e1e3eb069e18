using System.Globalization;
using Engine;

namespace War.Base;

/// <summary>Brings a large file, or a part of one, straight to the disk. If it breaks off, the next one goes on from there.</summary>
internal sealed class FileDownload : IReceiver, IDisposable
{
    private readonly WebRequest request;
    private readonly long first;
    private readonly long most;
    private FileStream? file;
    private long begun;
    private string? trouble;
    private bool isDiskFull;
    private bool isComplete;

    /// <param name="first">The part's first byte on the server.</param>
    /// <param name="last">Its last one; null for all that follows.</param>
    public FileDownload(string url, string path, long first, long? last)
    {
        this.first = first;
        most = last - first + 1 ?? long.MaxValue;
        request = WebRequest.Get(url);
        request.Receiver = this;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (new FileInfo(path).LinkTarget != null)
                File.Delete(path); // nothing is written where it leads
            file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.Read, bufferSize: 0); // nothing is left to be written when it is closed
            if (file.Length >= most)
                file.SetLength(0); // it is another file's
            begun = file.Seek(0, SeekOrigin.End);
            if (first + begun > 0 || last != null)
                request.Headers["Range"] = string.Create(CultureInfo.InvariantCulture, $"bytes={first + begun}-{last}");
            request.Send();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            trouble = error.Message;
        }
    }

    /// <summary>What went wrong, or null.</summary>
    public string? Error => trouble ?? (request.IsDone ? request.Error : null);

    public bool IsDone => isComplete || Error != null;

    /// <summary>The server has no such file, and won't have it soon, or the disk has no room for it.</summary>
    public bool IsHopeless => isDiskFull || (request.IsDone && request.Status is >= 400 and < 500 and not 416);

    public long Received => request.Received;

    public int Percent => request.Length > 0 ? (int)((begun + request.Received) * 100 / (begun + request.Length)) : 0;

    public void Abort() => request.Abort();

    public void Dispose()
    {
        request.Dispose();
        file?.Dispose();
        file = null;
    }

    void IReceiver.OnLength(long length)
    {
        if (request.Status == 206)
            return;

        if (request.Status == 200 && first > 0)
            trouble = "The server sends no parts.";
        else if (request.Status is 200 or 416) // it begins anew, now or the next time
            file?.SetLength(begun = 0);
    }

    bool IReceiver.OnData(byte[] data)
    {
        if (trouble != null || file == null || file.Length + data.Length > most)
            return false;

        try
        {
            if (!request.IsRefused)
                file.Write(data);
            return true;
        }
        catch (IOException error)
        {
            (trouble, isDiskFull) = (error.Message, IsDiskFull(error));
            if (isDiskFull)
                file.SetLength(0); // or nothing else could be saved any more, as what the player has reached
            return false;
        }
    }

    void IReceiver.OnEnd() => isComplete = true;

    /// <summary>By the system's own numbers: the disk is full, the player's share of it is, or Windows says either.</summary>
    private static bool IsDiskFull(IOException error) => (error.HResult & 0xFFFF) is 28 or 122 or 112;
}
