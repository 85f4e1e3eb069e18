using Engine;

namespace War.Script;

/// <summary>Requests of scripts with a time limit, in seconds.</summary>
public sealed class HttpUtils : Singleton<HttpUtils>
{
    private const int SecondsToSend = 3;

    private static readonly HttpClient client = new(new SocketsHttpHandler { UseCookies = false }) { MaxResponseContentBufferSize = 16 << 20 };

    /// <param name="code">The status of HTTP, or 0.</param>
    public delegate void Answer(string url, bool isNetworkError, bool isHttpError, string? error, int code, string text);

    public void Get(string url, int timeout, Answer? callback)
    {
        if (!string.IsNullOrEmpty(url))
            StartRoutine(Send(WebRequest.Get(url), timeout, callback));
    }

    /// <param name="body">Names and values of a form, in turn.</param>
    public void Post(string url, int timeout, string[]? body, Answer? callback)
    {
        if (string.IsNullOrEmpty(url) || body is null or [] || body.Length % 2 != 0)
            return;

        var parts = body.Chunk(2).Select(static pair => new FormPart(pair[0], pair[1])).ToArray();
        StartRoutine(Send(WebRequest.PostForm(url, parts), timeout, callback));
    }

    /// <param name="callback">Gets whether the server has answered, though it be with an error.</param>
    public void PostRequest(string url, byte[] postBytes, Action<bool>? callback, int timeout) => StartRoutine(PostRequestByByte(url, postBytes, callback, timeout));

    public IEnumerator<Wait> PostRequestByByte(string url, byte[] postBytes, Action<bool>? callback, int timeout)
    {
        using var request = WebRequest.Post(url, postBytes);
        request.TimeLimit = timeout;
        yield return Wait.For(request.Send());
        var hasAnswer = request.Error == null || request.IsRefused;
        if (!hasAnswer)
            Log.Error($"PostRequestByByte{url}/error:{request.Error}");
        callback?.Invoke(hasAnswer);
    }

    /// <summary>Sends data and doesn't care for the answer.</summary>
    /// <param name="callback">Gets whether they were sent.</param>
    public void ReqPostBytes(string uri, byte[] data, Action<bool> callback) => _ = SendOff(uri, data, callback);

    private static IEnumerator<Wait> Send(WebRequest request, int timeout, Answer? callback)
    {
        using (request)
        {
            request.TimeLimit = timeout;
            yield return Wait.For(request.Send());
            callback?.Invoke(request.Address, request.Error != null && !request.IsRefused, request.IsRefused, request.Error, request.Status, request.Text);
        }
    }

    private static async Task SendOff(string uri, byte[] data, Action<bool> callback)
    {
        var wasSent = false;
        try
        {
            var body = new Outgoing(data);
            _ = Post(uri, body);
            await body.Sent;
            wasSent = true;
        }
        catch (Exception error)
        {
            Log.Error($"ReqPostBytes error:{uri} {data.GetType().Name} {error}");
        }

        Guarded.Call(callback, wasSent);
    }

    private static async Task Post(string uri, Outgoing body)
    {
        try
        {
            using var answer = await client.PostAsync(uri, body).ConfigureAwait(false); // the main thread may belong to another game by then
        }
        catch (Exception error) // of the address or the connection
        {
            body.Fail(error);
        }
    }

    /// <summary>Data that tell when they are on their way.</summary>
    private sealed class Outgoing(byte[] data) : HttpContent
    {
        private readonly TaskCompletionSource sent = new();

        public Task Sent => sent.Task.WaitAsync(TimeSpan.FromSeconds(SecondsToSend));

        public void Fail(Exception error) => sent.TrySetException(error);

        protected override async Task SerializeToStreamAsync(Stream stream, System.Net.TransportContext? context)
        {
            await stream.WriteAsync(data);
            await stream.FlushAsync();
            sent.TrySetResult();
        }

        protected override bool TryComputeLength(out long length)
        {
            length = data.Length;
            return true;
        }
    }
}
