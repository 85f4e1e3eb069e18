using Engine;

namespace War.Base;

/// <summary>A download that begins at once. What came may be read when it is done.</summary>
public class WebLoad : IDisposable
{
    private const int CachedTimeLimit = 20;

    private readonly WebRequest request;

    /// <param name="timeout">In seconds.</param>
    public WebLoad(string url, int timeout)
        : this(WebRequest.Get(url), timeout)
    {
    }

    private WebLoad(WebRequest request, int timeout)
    {
        this.request = request;
        request.TimeLimit = timeout;
        request.Send();
    }

    public string url => request.Address;

    public bool isDone => request.IsDone;

    public bool keepWaiting => !isDone;

    public float progress => request.Progress;

    /// <summary>What went wrong, or null.</summary>
    public string? error => isDone ? request.Error : null;

    public byte[] bytes => isDone && request.Error == null ? request.Bytes : [];

    public string text => isDone && request.Error == null ? request.Text : "";

    /// <summary>The downloaded bundle, opened anew each time; null if there is none.</summary>
    public Bundle? assetBundle => isDone && request.Error == null ? request.OpenBundle() : null;

    internal Task Done => request.Done;

    /// <summary>The server has answered that it won't give this.</summary>
    internal bool IsRefused => request.IsRefused;

    /// <summary>Downloads a bundle, unless that version of it has been kept.</summary>
    /// <param name="crc">Its CRC-32, or 0.</param>
    public static WebLoad LoadCachedOrDownload(string url, CachedAssetBundle cachedBundle, uint crc) =>
        new(WebRequest.GetBundle(url, cachedBundle.name, cachedBundle.hash, crc), CachedTimeLimit);

    public void Dispose()
    {
        request.Dispose();
        GC.SuppressFinalize(this);
    }
}
