using System.Text;
using System.Text.Json.Nodes;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;

public enum EHttpMethod
{
    Get,
    Post,
}

/// <summary>What is asked of a server, and where else if it doesn't answer.</summary>
public sealed class HttpData(string url)
{
    /// <summary>In milliseconds.</summary>
    public int timeout = 5000;
    public string contentType = "application/json;charset=UTF-8";

    /// <summary>Whether what is posted is enciphered.</summary>
    public bool isEncrypt = true;

    private readonly List<string> urls = [url];
    private readonly StringBuilder query = new();
    private JsonObject? json;
    private int urlIndex;
    private int maxRetries = 2;
    private int retries = 2;

    public EHttpMethod method { get; set; }

    /// <summary>How often each address is tried again.</summary>
    public int retryCount
    {
        set => maxRetries = retries = value;
    }

    public string body => json?.ToJsonString() ?? "";

    /// <summary>%, then two digits, for each byte.</summary>
    public static string UrlEncode(string value) => string.Concat(Encoding.UTF8.GetBytes(value).Select(static part => $"%{part:x2}"));

    public void AddCandidateUrl(string url) => urls.Add(url);

    public void AddPostData(string key, string value) => (json ??= [])[key] = value;

    public void AddPostData(string key, int value) => (json ??= [])[key] = value;

    public void AddGetData(string key, string value) => query.Append(query.Length == 0 ? '?' : '&').Append(key).Append('=').Append(UrlEncode(value));

    public string GetSB() => query.ToString();

    public string GetCurUrl() => urls[urlIndex];

    /// <summary>Whether a failed request is to be tried again, perhaps at another address.</summary>
    public bool CheckRetryUrl()
    {
        if (--retries >= 0)
            return true;
        if (urlIndex + 1 >= urls.Count)
            return false;

        urlIndex++;
        retries = maxRetries;
        return true;
    }
}

/// <param name="error">Empty if all went well; else there is no data.</param>
/// <param name="Url">The address that answered.</param>
public sealed record HTTPResponse(byte[]? data, string error, string Url)
{
    public string responseStr => data != null ? Encoding.UTF8.GetString(data) : "";
}

/// <summary>Asks a server, as often as the description allows, and tells the result once, on the main thread.</summary>
public sealed class HTTPRequest(HttpData httpData, Action<HTTPResponse> doneCall)
{
    private WebRequest? request;
    private Action<long>? downloadCall;

    /// <summary>Gets the bytes received so far.</summary>
    public void SetDownloadEvent(Action<long> callback) => downloadCall = callback;

    public void Start() => _ = Run();

    public void Clear() => request?.Abort();

    private async Task Run()
    {
        HTTPResponse response;
        do
            response = await Try();
        while (response.error != "" && httpData.CheckRetryUrl());
        doneCall(response);
    }

    private async Task<HTTPResponse> Try()
    {
        var address = httpData.GetCurUrl();
        if (!address.StartsWith("https://", StringComparison.OrdinalIgnoreCase) && !address.StartsWith("http://", StringComparison.OrdinalIgnoreCase))
            return new HTTPResponse(null, $"error: \"{address}\" is no web address", address);

        using var sent = request = Describe(address);
        sent.TimeLimit = httpData.timeout / 1000f;
        await sent.Send();
        downloadCall?.Invoke(sent.Received);
        if (sent.Error != null)
            return new HTTPResponse(null, sent.Status != 0 ? $"StatusCode : {sent.Error}" : $"error: {sent.Error}", address);
        return sent.Status == 200 ? new HTTPResponse(sent.Bytes, "", address) : new HTTPResponse(null, $"StatusCode : {sent.Status}", address);
    }

    private WebRequest Describe(string address)
    {
        if (httpData.method == EHttpMethod.Get)
            return WebRequest.Get(address + httpData.GetSB());

        var bytes = Encoding.UTF8.GetBytes(httpData.body);
        return WebRequest.Post(address, httpData.isEncrypt ? ParseUtil.AESEncrypt(bytes) : bytes, httpData.contentType);
    }
}
