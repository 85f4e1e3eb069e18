using System.Globalization;
using System.Text;
using Engine;

namespace War.Base;

/// <summary>Collects what a request brings, and calls back on the main thread when it is over.</summary>
public class CCallbackResponse : HTTP_Response_Handler
{
    /// <summary>What comes this way are texts and lists. A longer answer never ends.</summary>
    internal const int MostBytes = 64 << 20;

    public EMHTTP_METHOD cMethod;
    public Action<object, bool>? callback;
    public Action<object>? err_callback;
    public string url = "";
    public object? param;
    public IRequest? pRequest;
    public long m_totalByteLength;
    public long m_nowLength;
    public string? mContentType;

    private readonly MemoryStream body = new();
    private readonly DateTime begun = DateTime.UtcNow;
    private readonly int number = Statics<Counter>.Now.Next++;
    private string? decoded;

    public byte[] data => body.ToArray();

    public string text => GetText();

    /// <summary>A number and a text, with "|" between them; null or "" if there was no failure.</summary>
    public string? error { get; private set; }

    public double timeSinceStartup => (DateTime.UtcNow - begun).TotalSeconds;

    public override string ToString() => GetDesc();

    public virtual void OnResponse(byte[]? pContent, uint dwLen, string url)
    {
        if (!string.IsNullOrEmpty(error))
        {
            StringEx.PrintThread(null, "OnResponse out when _error", Environment.CurrentManagedThreadId, GetDesc(), m_nowLength, m_totalByteLength);
            return;
        }

        if (pContent == null || m_nowLength >= dwLen)
            return;

        body.Write(pContent, (int)m_nowLength, (int)(dwLen - m_nowLength));
        m_nowLength = dwLen;
    }

    public virtual void OnError(uint dwError, string err, string url) => error = $"{dwError}|{err}";

    public virtual void OnLocation(string new_url, string url)
    {
    }

    public virtual bool OnDataStream(byte[]? pData, uint dwLen, float fProgress, string url)
    {
        if (pData == null)
        {
            m_nowLength = (long)(m_totalByteLength * fProgress);
            return true;
        }

        if (m_nowLength + dwLen > MostBytes)
            return false;

        body.Write(pData, 0, (int)dwLen);
        m_nowLength += dwLen;
        return true;
    }

    public virtual EMHTTP_METHOD GetCurrentHttpMethod() => cMethod;

    public virtual string GetDesc() => string.Create(CultureInfo.InvariantCulture, $"{timeSinceStartup:F2},id:{number},{cMethod},{url}");

    public virtual void ReceiveDownloadLength(long m_totalByteLength, string contentType, string url) =>
        (this.m_totalByteLength, mContentType) = (m_totalByteLength, contentType);

    public virtual void Init(object[] args)
    {
        Track("RockHttp", new() { ["url"] = url, ["num"] = number, ["method"] = $"{cMethod}" });
        if (args is [IRequest request, ..])
            pRequest = request;
    }

    public virtual void CompleteTask() => OnCallback(this, string.IsNullOrEmpty(error));

    /// <summary>What came as text, without the mark with which some editors begin a file.</summary>
    public virtual string GetText() => decoded ??= GetTextEncoder().GetString(body.GetBuffer(), 0, (int)body.Length).TrimStart('\uFEFF');

    public void OnCallback(object response, bool success)
    {
        if (callback == null)
            return;

        Share.Post(() =>
        {
            var hasFailed = !string.IsNullOrEmpty(error);
            Track("RockHttpEnd", new()
            {
                ["mark"] = hasFailed ? 1 : 0, ["url"] = url, ["num"] = number, ["timeSinceStartup"] = timeSinceStartup, ["method"] = $"{cMethod}", ["err"] = error,
            });
            var tell = callback;
            callback = null;
            tell?.Invoke(response, success && !hasFailed);
        });
    }

    /// <summary>How the server says that texts are written.</summary>
    public Encoding GetTextEncoder()
    {
        var at = mContentType?.IndexOf("charset", StringComparison.OrdinalIgnoreCase) ?? -1;
        at = at >= 0 ? mContentType!.IndexOf('=', at) : -1;
        if (at < 0)
            return Encoding.UTF8;

        var name = mContentType![(at + 1)..].Trim().Trim('\'', '"').Trim().Split(';')[0];
        try
        {
            Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);
            return Encoding.GetEncoding(name);
        }
        catch (Exception unknown) when (unknown is ArgumentException or NotSupportedException)
        {
            Log.Warning($"Unsupported encoding '{name}': {unknown.Message}");
            return Encoding.UTF8;
        }
    }

    private static void Track(string name, Dictionary<string, object?> entries) => AssetBundleManager.TrackEvent(name, entries);

    private sealed class Counter
    {
        public int Next;
    }
}
