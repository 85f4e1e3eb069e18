using System.Globalization;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Text;

namespace War.Base.Download;

/// <summary>
/// Fetches files one after another over HTTP, whole or from some byte on. It keeps its connection for the next file. However long a file
/// is, its next kilobyte must come within ten seconds: servers that crawl never end.
/// </summary>
public sealed class HttpRequest : IDisposable
{
    internal const int LargestHead = 64 << 10;

    private readonly byte[] buffer = new byte[256 << 10];
    private readonly Timer patience;
    private volatile HttpSocket? socket;
    private volatile bool isLate;
    private int fresh; // bytes of the file that have come since patience began
    private int begin; // of what has come and nobody has taken yet
    private int end;
    private long left; // of the body, or of its present chunk; less than 0 if it ends with the connection

    public HttpRequest() => patience = new Timer(_ =>
    {
        isLate = true;
        socket?.Close();
    });

    public HttpHeader HttpHeaders { get; private set; } = new();

    /// <summary>Seconds in which the next kilobyte must come.</summary>
    public int Timeout { get; set; } = 10;

    /// <summary>Whether the last file was given up since its server crawls.</summary>
    internal bool IsLate => isLate;

    /// <summary>Asks for a task's file and reads the head of the answer.</summary>
    public WEB_REQ_CODE HttpDownload(Task task)
    {
        Close(); // the last file may not have been read to its end
        try
        {
            return Begin(task);
        }
        catch (Exception error) when (IsTrouble(error))
        {
            return task.Failure;
        }
    }

    /// <summary>Whether it comes from the server, or from the way there.</summary>
    internal static bool IsTrouble(Exception error) => error is IOException or SocketException or AuthenticationException or InvalidOperationException or UnauthorizedAccessException;

    /// <summary>The same for those who tell what has gone wrong.</summary>
    internal WEB_REQ_CODE Begin(Task task)
    {
        task.State = TASK_STATE.Downloading;
        HttpHeaders = new HttpHeader();
        isLate = false;
        BeginPatience();
        if (HttpUtil.FindAddress(task) is not { } address)
            return WEB_REQ_CODE.Exception;
        if (!Ask(task, address))
            return WEB_REQ_CODE.HeadError;

        left = HttpHeaders.IsChunk ? 0 : HttpHeaders.Announced;
        return HttpHeaders.Judge(task);
    }

    /// <summary>Reads more of the file. One that was cut off is an error.</summary>
    /// <returns>0 if all has come.</returns>
    public int ReadData(byte[] data)
    {
        if (left == 0 && (!HttpHeaders.IsChunk || !BeginChunk()))
            return 0;

        var most = left < 0 ? data.Length : (int)Math.Min(left, data.Length);
        var count = Math.Min(end - begin, most);
        if (count > 0)
        {
            buffer.AsSpan(begin, count).CopyTo(data);
            begin += count;
        }
        else
        {
            count = socket!.Receive(data.AsSpan(0, most));
        }

        fresh += count;
        if (fresh >= Patience.LeastBytes)
            BeginPatience();
        if (left < 0)
            return count;
        if (count == 0)
            throw new IOException("The connection ended before the file.");

        left -= count;
        return count;
    }

    /// <summary>The same for scripts. Their bytes can't be written to, so they get new ones behind the number.</summary>
    public int ReadData(ref byte[]? buffer, int offset, int size)
    {
        var part = new byte[size];
        var count = ReadData(part);
        buffer ??= new byte[offset + size];
        part.AsSpan(0, count).CopyTo(buffer.AsSpan(offset));
        return count;
    }

    /// <summary>How long the file is, or the part of it that comes; 0 if the server doesn't say.</summary>
    public long GetContentLength() => HttpHeaders.ContentLength;

    /// <summary>The server's status, as 404.</summary>
    public long GetResponseCode() => HttpHeaders.ResponseStatusCode;

    /// <summary>Ends the connection. Another file may follow.</summary>
    public void Close()
    {
        EndPatience();
        Drop();
    }

    /// <summary>Makes ready for the next file.</summary>
    /// <param name="isComplete">Whether this one has been read to its end.</param>
    public void Finish(Task task, bool isComplete)
    {
        EndPatience();
        task.Connection = null;
        if (!isComplete || isLate || !HttpHeaders.IsKept || left < 0)
            Drop();
    }

    public void Dispose()
    {
        patience.Dispose();
        Drop();
    }

    /// <summary>A kept connection may have been ended by the server meanwhile; then a new one gets the same question.</summary>
    private bool Ask(Task task, Uri address)
    {
        if (socket?.Server != address.GetLeftPart(UriPartial.Authority))
            Drop();
        var isKept = socket != null;
        while (true)
        {
            task.Connection = socket ??= new HttpSocket(address);
            if (task.State == TASK_STATE.Canceling || isLate)
                throw new IOException("The task was cancelled.");

            try
            {
                socket.Connect();
                socket.Send(HttpUtil.BuildHeaders(address, task));
                if (ReadHead())
                    return true;
                if (!isKept || end > 0)
                    return false;
            }
            catch (Exception error) when (error is IOException or SocketException && isKept && end == 0 && task.State != TASK_STATE.Canceling)
            {
            }

            isKept = false;
            Drop();
        }
    }

    private void BeginPatience()
    {
        fresh = 0;
        patience.Change(Timeout * 1000, System.Threading.Timeout.Infinite);
    }

    private void EndPatience() => patience.Change(System.Threading.Timeout.Infinite, System.Threading.Timeout.Infinite);

    private bool ReadHead()
    {
        (begin, end) = (0, 0);
        while (end < LargestHead)
        {
            var count = socket!.Receive(buffer.AsSpan(end));
            if (count == 0)
                return false;

            end += count;
            var length = buffer.AsSpan(0, end).IndexOf("\r\n\r\n"u8);
            if (length < 0)
                continue;

            begin = length + 4;
            return HttpHeader.Read(buffer.AsSpan(0, length)) is { } head && (HttpHeaders = head) != null;
        }

        return false;
    }

    /// <returns>False if there are no more.</returns>
    private bool BeginChunk()
    {
        var line = ReadLine();
        if (line == "")
            line = ReadLine(); // the end of the chunk before
        if (!long.TryParse(line.Split(';')[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out left) || left < 0)
            throw new IOException("A piece of the file has no length.");
        if (left > 0)
            return true;

        while (ReadLine() != "") // what may follow the file
        {
        }

        return false;
    }

    private string ReadLine()
    {
        var line = new StringBuilder();
        while (true)
        {
            if (begin == end)
                (begin, end) = (0, socket!.Receive(buffer));
            if (end == 0 || line.Length > LargestHead)
                throw new IOException("The connection ended before the file.");

            var next = (char)buffer[begin++];
            if (next == '\n')
                return line.ToString().TrimEnd('\r');
            line.Append(next);
        }
    }

    private void Drop()
    {
        socket?.Dispose();
        socket = null;
    }
}
