using System.Collections.Frozen;
using Engine;

namespace War.Base;

/// <summary>A download that begins at once. What came may be read when it is done.</summary>
public class WebLoad : IDisposable
{
    private const int CachedTimeLimit = 20;

    private static readonly FrozenDictionary<long, string> statusNames = new Dictionary<long, string>
    {
        [200] = "OK", [201] = "Created", [202] = "Accepted", [203] = "Non-Authoritative Information", [204] = "No Content", [205] = "Reset Content",
        [206] = "Partial Content", [300] = "Multiple Choices", [301] = "Moved Permanently", [302] = "Found", [303] = "See Other", [304] = "Not Modified",
        [305] = "Use Proxy", [307] = "Temporary Redirect", [400] = "Bad Request", [401] = "Unauthorized", [402] = "Payment Required", [403] = "Forbidden",
        [404] = "Not Found", [405] = "Method Not Allowed", [406] = "Not Acceptable", [407] = "Proxy Authentication Required", [408] = "Request Time-out",
        [409] = "Conflict", [410] = "Gone", [411] = "Length Required", [412] = "Precondition Failed", [413] = "Request Entity Too Large",
        [414] = "Request-URI Too Large", [415] = "Unsupported Media Type", [416] = "Requested Range Not Satisfiable", [417] = "Expectation Failed",
        [500] = "Internal Server Error", [501] = "Not Implemented", [502] = "Bad Gateway", [503] = "Service Unavailable", [504] = "Gateway Time-out",
        [505] = "HTTP Version Not Supported",
    }.ToFrozenDictionary();

    private readonly WebRequest request;
    private Bundle? bundle;
    private Dictionary<string, string>? headers;

    /// <param name="timeout">In seconds.</param>
    public WebLoad(string url, int timeout)
        : this(WebRequest.Get(url), timeout)
    {
    }

    /// <summary>Downloads a bundle, unless that version of it has been kept.</summary>
    /// <param name="crc">Its CRC-32, or 0.</param>
    public WebLoad(string url, string name, string hash, uint crc)
        : this(WebRequest.GetBundle(url, name, hash, crc), CachedTimeLimit)
    {
    }

    /// <param name="mostBytes">Longer answers fail.</param>
    internal WebLoad(string url, int timeout, long mostBytes)
        : this(WebRequest.Get(url), timeout, mostBytes)
    {
    }

    private WebLoad(WebRequest request, int timeout, long? mostBytes = null)
    {
        this.request = request;
        request.MostBytes = mostBytes ?? request.MostBytes;
        request.TimeLimit = timeout;
        request.Send();
    }

    public string url => request.Address;

    public bool isDone => request.IsDone;

    public bool keepWaiting => !isDone;

    public float progress => request.Progress;

    public float uploadProgress => request.UploadProgress;

    public long bytesDownloaded => request.Received;

    /// <summary>Kept for scripts; nothing depends on it.</summary>
    public ThreadPriority threadPriority { get; set; }

    /// <summary>What went wrong, or null.</summary>
    public string? error => !isDone ? null
        : HasNoAnswer ? request.Error
        : request.Status <= 399 ? null
        : $"{request.Status} {GetStatusCodeName(request.Status)}";

    public byte[] bytes => HasContent ? request.Bytes : [];

    public string text => HasContent ? request.Text : "";

    /// <summary>The downloaded bundle, or null. It stays open.</summary>
    public Bundle? assetBundle => bundle != null ? bundle : bundle = HasContent ? request.OpenBundle() : null;

    /// <summary>What the server says of its answer, with "STATUS" as the first line of it.</summary>
    public Dictionary<string, string> responseHeaders => !isDone ? [] : headers ??= request.AnswerHeaders.Count == 0 ? []
        : new(request.AnswerHeaders, StringComparer.OrdinalIgnoreCase) { ["STATUS"] = $"HTTP/1.1 {request.Status} {GetStatusCodeName(request.Status)}" };

    public Texture? texture => !WaitDoneIfPossible() ? new Texture(2, 2) : HasNoAnswer ? null : request.GetPicture();

    public Texture? textureFixed => texture;

    internal Task Done => request.Done;

    /// <summary>The server has answered that it won't give this.</summary>
    internal bool IsRefused => request.IsRefused;

    /// <summary>The way to the server, or its answer, broke off.</summary>
    private bool HasNoAnswer => request.Error != null && !request.IsRefused;

    private bool HasContent => WaitDoneIfPossible() && !HasNoAnswer;

    /// <inheritdoc cref="WebLoad(string, string, string, uint)"/>
    public static WebLoad LoadCachedOrDownload(string url, CachedAssetBundle cachedBundle, uint crc) => new(url, cachedBundle.name, cachedBundle.hash, crc);

    public static string GetStatusCodeName(long statusCode) => statusNames.GetValueOrDefault(statusCode, "");

    /// <summary>Names and values in turn.</summary>
    public static string[]? FlatHeaders(Dictionary<string, string>? headers) =>
        headers?.SelectMany(static header => new[] { header.Key, header.Value }).ToArray();

    /// <summary>Reads the head of an answer. Names get capital letters, and the values of one name a comma between them.</summary>
    public static Dictionary<string, string> ParseHeaderText(string input)
    {
        if (input == null)
            throw new ArgumentException("input was null to ParseHeaderText");

        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        var lines = input.ReplaceLineEndings("\n").Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            if (i == 0 && lines[i].StartsWith("HTTP", StringComparison.Ordinal))
                headers["STATUS"] = lines[i];
            else if (lines[i].Split(": ", 2) is [var name, var value])
                headers[name.ToUpperInvariant()] = headers.TryGetValue(name, out var before) ? $"{before},{value}" : value;
        }

        return headers;
    }

    /// <summary>Has a texture show the downloaded picture, in its size.</summary>
    public void DecodeImageInto(Texture texture)
    {
        if (!WaitDoneIfPossible())
            return;

        var picture = HasNoAnswer ? null : request.GetPicture();
        if (picture == null)
        {
            Log.Error("Cannot load image: " + (HasNoAnswer ? "download failed" : "internal error"));
            return;
        }

        texture.CopyFrom(picture);
    }

    /// <summary>Files are waited for, which takes a moment. Others must have come.</summary>
    public bool WaitDoneIfPossible()
    {
        if (isDone)
            return true;

        if (url.StartsWith("file://", StringComparison.OrdinalIgnoreCase))
        {
            request.WaitInPlace();
            return true;
        }

        Log.Error("The download has not finished yet.\nWait until isDone is true.");
        return false;
    }

    public void Dispose()
    {
        request.Dispose();
        GC.SuppressFinalize(this);
    }
}

/// <summary>Tells one version of a bundle from the others.</summary>
/// <param name="hash">128 bits as 32 hexadecimal digits.</param>
public readonly record struct CachedAssetBundle(string name, string hash);
