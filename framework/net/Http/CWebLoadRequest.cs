using Engine;

namespace War.Base;

/// <summary>Fetches a file by a <see cref="WebLoad"/>.</summary>
public sealed class CWebLoadRequest(IRunnableTaskExecutor executor) : IRequest, IRunnableTask
{
    private string url = "";
    private HTTP_Response_Handler? handler;
    private WebLoad? load;
    private int limit = 5;

    public bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout)
    {
        if (timeout > 0)
            limit = timeout;
        (url, this.handler) = (strFileUrl, handler);
        executor.AddTask(this);
        return true;
    }

    public IEnumerator<Wait> OnExcute()
    {
        if (handler == null)
            yield break;

        load = new WebLoad(url, limit, CCallbackResponse.MostBytes);
        while (load is { isDone: false })
        {
            handler?.OnDataStream(null, 0, load.progress, url);
            yield return Wait.Frame;
        }

        if (load != null && handler != null)
            Tell(load, handler);
        Release();
    }

    public void Release()
    {
        load?.Dispose();
        load = null;
        var told = handler;
        handler = null;
        told?.CompleteTask();
    }

    public float GetProgress() => load?.progress ?? 0;

    private void Tell(WebLoad load, HTTP_Response_Handler handler)
    {
        if (load.error is { } error)
        {
            Log.Warning($"WebLoadRequest OnExcute Error:{error};Url= {url}");
            handler.OnError(6, error, url);
            return;
        }

        var bytes = load.bytes;
        handler.ReceiveDownloadLength(bytes.Length, load.responseHeaders.GetValueOrDefault("content-type", ""), url);
        handler.OnResponse(bytes, (uint)bytes.Length, url);
    }
}
