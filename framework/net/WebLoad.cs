using Engine;

namespace War.Base;

/// <summary>A download that begins at once. What came may be read when it is done.</summary>
public class WebLoad : IDisposable
{
    private readonly WebRequest request;

    /// <param name="timeout">In seconds.</param>
    public WebLoad(string url, int timeout)
    {
        request = WebRequest.Get(url);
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

    internal Task Done => request.Done;

    /// <summary>The server has answered that it won't give this.</summary>
    internal bool IsRefused => request.IsRefused;

    public void Dispose()
    {
        request.Dispose();
        GC.SuppressFinalize(this);
    }
}
