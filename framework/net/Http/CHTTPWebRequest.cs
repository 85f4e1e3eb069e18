using System.Net;
using Engine;
using Scripting;
using War.Script;

namespace War.Base;

/// <summary>Fetches a file beside the frame. It fails if nothing comes for a while, or less than a kilobyte.</summary>
public sealed class CHTTPWebRequest : IRequest
{
    public const int BUFFER_SIZE = 131072;
    public const int REQUESTTIMEOUT = 30000; // in milliseconds

    private static readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false, UseCookies = false }) { Timeout = Timeout.InfiniteTimeSpan };

    private readonly CancellationTokenSource stop = new();
    private HTTP_Response_Handler? handler;
    private long length;
    private long received;

    /// <summary>Longest silence, in milliseconds.</summary>
    internal int Patience { get; init; } = REQUESTTIMEOUT;

    public bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout)
    {
        this.handler = handler = ScriptTable.IsBehind(handler) ? new ScriptResponseHandler(handler) : handler;
        if (!Uri.TryCreate(strFileUrl, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Log.Error("CHTTPWebRequest BeginGetResponse Fail:m_strFileUrl=" + strFileUrl);
            handler.OnError(0, "This is no address.", strFileUrl);
            Release();
            return false;
        }

        _ = Task.Run(() => Fetch(strFileUrl, handler));
        return true;
    }

    /// <summary>Ends the request if it still runs, and tells the handler once that it is over.</summary>
    public void Release()
    {
        stop.Cancel();
        Interlocked.Exchange(ref handler, null)?.CompleteTask();
    }

    public float GetProgress() => length < 1 ? 0 : received / (float)length;

    private async Task Fetch(string url, HTTP_Response_Handler handler)
    {
        var doing = "";
        try
        {
            stop.CancelAfter(Patience);
            using var message = new HttpRequestMessage(HttpMethod.Get, url) { Version = HttpVersion.Version10, Headers = { { "Accept-Encoding", "identity" } } };
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop.Token);
            if (answer.StatusCode == HttpStatusCode.OK)
            {
                length = answer.Content.Headers.ContentLength ?? -1;
                handler.ReceiveDownloadLength(length, $"{answer.Content.Headers.ContentType}", url);
                await using var stream = await answer.Content.ReadAsStreamAsync(stop.Token);
                var buffer = new byte[BUFFER_SIZE];
                stop.CancelAfter(Patience);
                for (var fresh = 0; ;)
                {
                    doing = "ReceivedData EndRead fail:";
                    var count = await stream.ReadAsync(buffer, stop.Token);
                    if (count == 0)
                        break;

                    doing = "ReceivedData OnDataStream fail:";
                    if (!handler.OnDataStream(buffer, (uint)count, 0, url))
                        throw new IOException("The answer is too long.");
                    received += count;
                    fresh += count;
                    if (fresh < Download.Patience.LeastBytes)
                        continue;

                    fresh = 0;
                    stop.CancelAfter(Patience);
                }

                handler.OnResponse([], 0, url);
            }
            else
            {
                Fail(0, $"{answer.StatusCode}:{answer.ReasonPhrase}");
            }
        }
        catch (OperationCanceledException) when (stop.IsCancellationRequested)
        {
            if (this.handler != null)
                Fail(6, "RequestTimeout:" + Patience);
        }
        catch (Exception error) // of the connection or the handler
        {
            Fail(0, doing == "" ? error.Message : doing + error);
        }

        Release();

        void Fail(uint number, string trouble)
        {
            Log.Warning($"CHTTPWebRequest Fail:{trouble}, m_strFileUrl={url}");
            Guarded.Call(() => handler.OnError(number, trouble, url)); // whose failure must not hide the end
        }
    }
}

/// <summary>Brings a script's handler on the main thread what arrives on others.</summary>
internal sealed class ScriptResponseHandler(HTTP_Response_Handler handler) : HTTP_Response_Handler
{
    public void OnResponse(byte[]? pContent, uint dwLen, string url) => MainThread.Post(() => handler.OnResponse(pContent, dwLen, url));

    public void OnError(uint dwError, string err, string url) => MainThread.Post(() => handler.OnError(dwError, err, url));

    public void OnLocation(string new_url, string url) => MainThread.Post(() => handler.OnLocation(new_url, url));

    /// <returns>True: the next piece comes, whatever the script returns.</returns>
    public bool OnDataStream(byte[]? pData, uint dwLen, float fProgress, string url)
    {
        var piece = pData?[..(int)dwLen]; // the array is filled anew
        MainThread.Post(() => handler.OnDataStream(piece, dwLen, fProgress, url));
        return true;
    }

    public EMHTTP_METHOD GetCurrentHttpMethod() => handler.GetCurrentHttpMethod();

    public string GetDesc() => handler.GetDesc();

    public void ReceiveDownloadLength(long m_totalByteLength, string contentType, string url) =>
        MainThread.Post(() => handler.ReceiveDownloadLength(m_totalByteLength, contentType, url));

    public void Init(object[] args) => handler.Init(args);

    public void CompleteTask() => MainThread.Post(handler.CompleteTask);
}
