using System.Net.Sockets;
using System.Security.Authentication;
using War.Script;

namespace War.Base.Download;

/// <summary>
/// Fetches one file at a time while its caller goes on. The file's handler is told on whichever thread the file arrives. Files that come
/// in chunks are errors here.
/// </summary>
/// <param name="autoEvent">Set whenever a file has ended.</param>
/// <param name="httpThreadA">When it stops, so does the file.</param>
public sealed class HttpRequestA(AutoResetEvent autoEvent, HttpThreadA httpThreadA)
{
    private readonly byte[] buffer = new byte[HttpRequest.LargestHead];
    private volatile Task? task;

    public HttpHeader HttpHeaders { get; private set; } = new();

    /// <inheritdoc cref="HttpRequest.Timeout"/>
    public int Timeout { get; set; } = 10;

    /// <summary>Called with each task that has ended, before the event.</summary>
    internal Action<Task>? Ended { get; init; }

    public bool IsRunning() => task != null;

    /// <summary>One call at a time: see <see cref="IsRunning"/>.</summary>
    public void AsyncHttpDownload(Task task)
    {
        if (IsRunning())
            throw new InvalidOperationException("Another file is still on its way. Ask IsRunning first.");

        this.task = task;
        HttpHeaders = new HttpHeader();
        _ = Run(task);
    }

    /// <summary>Ends the file that is on its way.</summary>
    public void Close() => task?.Cancel();

    private async System.Threading.Tasks.Task Run(Task task)
    {
        var code = WEB_REQ_CODE.TaskCanceled;
        string? trouble = null;
        using var patience = new CancellationTokenSource(Timeout * 1000);
        try
        {
            if (task.State != TASK_STATE.Canceling)
                code = task.Begins?.Invoke(task) == false ? WEB_REQ_CODE.Success : await Fetch(task, patience).ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            (code, trouble) = (task.Failure, "The server stalls or crawls.");
        }
        catch (Exception error) when (error is IOException or SocketException or AuthenticationException or ObjectDisposedException)
        {
            (code, trouble) = (task.Failure, error.Message);
        }
        catch (Exception error) // a handler's
        {
            (code, trouble) = (WEB_REQ_CODE.SystemError, error.Message);
        }

        task.Connection?.Dispose();
        task.Connection = null;
        Guarded.Call(() => task.End(code, trouble, httpThreadA.IsStoped(), $"@{HttpHeaders.ResponseStatusCode}"));
        Ended?.Invoke(task);
        this.task = null;
        autoEvent.Set();
    }

    private async Task<WEB_REQ_CODE> Fetch(Task task, CancellationTokenSource patience)
    {
        task.State = TASK_STATE.Downloading;
        if (HttpUtil.FindAddress(task) is not { } address)
            return WEB_REQ_CODE.Exception;

        var socket = task.Connection = new HttpSocket(address);
        ThrowIfOver(task);
        await socket.ConnectAsync(patience.Token).ConfigureAwait(false);
        await socket.SendAsync(HttpUtil.BuildHeaders(address, task), patience.Token).ConfigureAwait(false);
        var (begin, end) = await ReadHead(socket, patience.Token).ConfigureAwait(false);
        var code = begin == 0 ? WEB_REQ_CODE.HeadError : HttpHeaders.Judge(task);
        if (code != WEB_REQ_CODE.Success)
            return code;

        var fresh = 0;
        var all = HttpHeaders.Announced < 0 ? long.MaxValue : HttpHeaders.Announced;
        for (var count = end - begin; ; begin = 0)
        {
            count = (int)Math.Min(count, all - task.Length);
            ThrowIfOver(task);
            if (count > 0)
                Take(task, begin, count);
            if (task.Length == all)
                return WEB_REQ_CODE.Success;

            fresh += count;
            if (fresh >= Patience.LeastBytes)
            {
                fresh = 0;
                patience.CancelAfter(Timeout * 1000);
            }

            count = await socket.ReceiveAsync(buffer, patience.Token).ConfigureAwait(false);
            if (count == 0)
                return all == long.MaxValue ? WEB_REQ_CODE.Success : throw new IOException("The connection ended before the file.");
        }
    }

    /// <returns>Where the file begins in the buffer, 0 if there is no proper head, and where it ends so far.</returns>
    private async Task<(int Begin, int End)> ReadHead(HttpSocket socket, CancellationToken patience)
    {
        for (var end = 0; end < buffer.Length;)
        {
            var count = await socket.ReceiveAsync(buffer.AsMemory(end), patience).ConfigureAwait(false);
            if (count == 0)
                break;

            end += count;
            var length = buffer.AsSpan(0, end).IndexOf("\r\n\r\n"u8);
            if (length < 0)
                continue;
            if (HttpHeader.Read(buffer.AsSpan(0, length)) is not { } head)
                break;

            HttpHeaders = head;
            return (length + 4, end);
        }

        return default;
    }

    private void ThrowIfOver(Task task)
    {
        if (httpThreadA.IsStoped() || task.State == TASK_STATE.Canceling)
            throw new IOException("The task was cancelled.");
    }

    private void Take(Task task, int begin, int count)
    {
        if (begin > 0)
            buffer.AsSpan(begin, count).CopyTo(buffer); // handlers read from the beginning
        task.Length += count;
        task.Listener.OnDataStream(task, buffer, count);
    }
}
