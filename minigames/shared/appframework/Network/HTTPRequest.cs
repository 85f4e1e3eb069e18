using System.Text;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;

/// <param name="error">Empty if all went well; else there is no data.</param>
/// <param name="Url">The address that answered.</param>
public sealed record HTTPResponse(byte[]? data, string error, string Url)
{
    public string Error => error;

    public string responseStr => data != null ? Encoding.UTF8.GetString(data) : "";

    public string GetResponseText() => responseStr;
}

/// <summary>Asks a server, as often as the description allows, and tells the result once, on the main thread.</summary>
public sealed class HTTPRequest(HttpData httpData, Action<HTTPResponse> doneCall)
{
    private const int LongestAnswer = 12; // times as long as the server may be silent

    private WebRequest? request;
    private Action<long>? downloadCall;
    private bool isOver;
    private int starts;

    public enum RequestStatus
    {
        Start,

        /// <summary>The server is asked, and hasn't said anything.</summary>
        ReadWrite,
        Writing,
        ReadRead,

        /// <summary>Its answer comes in.</summary>
        Reading,
        Over,
    }

    public RequestStatus Status => isOver ? RequestStatus.Over
        : request == null ? RequestStatus.Start
        : request.Received > 0 ? RequestStatus.Reading
        : request.Status != 0 ? RequestStatus.ReadRead
        : RequestStatus.ReadWrite;

    /// <summary>Gets the bytes received so far, in each frame in which the answer comes in.</summary>
    public void SetDownloadEvent(Action<long> callback) => downloadCall = callback;

    public void Start() => _ = Run();

    public void Clear() => request?.Abort();

    /// <summary>Gives up what is under way, and asks anew.</summary>
    public void Retry()
    {
        var last = request;
        Start();
        last?.Abort();
    }

    private async Task Run()
    {
        var own = ++starts;
        isOver = false;
        if (downloadCall != null)
            GameTimers.Instance.AddUpdate(OnDownloadEvent);
        HTTPResponse response;
        do
            response = await Try();
        while (own == starts && response.error != "" && httpData.CheckRetryUrl());
        if (own != starts)
            return;

        isOver = true;
        if (downloadCall != null)
            GameTimers.Instance.Remove(OnDownloadEvent);
        doneCall(response);
    }

    private void OnDownloadEvent(object? param)
    {
        if (Status == RequestStatus.Reading)
            downloadCall!(request!.Received);
    }

    private async Task<HTTPResponse> Try()
    {
        var address = httpData.GetCurUrl();
        if (!address.StartsWith("https://", StringComparison.OrdinalIgnoreCase) && !address.StartsWith("http://", StringComparison.OrdinalIgnoreCase))
            return new HTTPResponse(null, $"error: \"{address}\" is no web address", address);

        using var sent = request = Describe(address);
        sent.Patience = httpData.timeout / 1000f;
        sent.TimeLimit = LongestAnswer * sent.Patience;
        await sent.Send();
        if (sent.Status is not (0 or 200))
            return new HTTPResponse(null, $"StatusCode : {(System.Net.HttpStatusCode)sent.Status}", address);
        return sent.Error == null ? new HTTPResponse(sent.Bytes, "", address) : new HTTPResponse(null, $"error: {sent.Error}", address);
    }

    private WebRequest Describe(string address)
    {
        if (httpData.method == EHttpMethod.Get)
            return WebRequest.Get(address + httpData.GetSB());

        var bytes = Encoding.UTF8.GetBytes(httpData.body);
        return WebRequest.Post(address, httpData.isEncrypt ? ParseUtil.AESEncrypt(bytes) : bytes, httpData.contentType);
    }
}
