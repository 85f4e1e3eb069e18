using Engine;

namespace War.Base;

/// <summary>The ways to fetch a file. Scripts use these names.</summary>
public enum EMHTTP_METHOD
{
    /// <summary>By a <see cref="WebLoad"/>.</summary>
    EMHTTP_METHOD_WEBLOAD = 0,

    /// <summary>Beside the frame.</summary>
    EMHTTP_METHOD_HTTPWEB = 1,

    /// <summary>Piece by piece, within a time for all.</summary>
    EHHTTP_METHOD_ENGINEWEB = 2,

    /// <summary>Piece by piece, as long as pieces come.</summary>
    EHHTTP_METHOD_ENGINEWEB_TIMEOUT = 3,

    EMHTTP_MAX = 4,
}

/// <summary>Is told how a request goes, perhaps on another thread.</summary>
public interface HTTP_Response_Handler
{
    /// <summary>The last data, or only that there are no more.</summary>
    void OnResponse(byte[]? pContent, uint dwLen, string url);

    void OnError(uint dwError, string err, string url);

    void OnLocation(string new_url, string url);

    /// <param name="pData">The next piece; null if only the progress is told.</param>
    bool OnDataStream(byte[]? pData, uint dwLen, float fProgress, string url);

    EMHTTP_METHOD GetCurrentHttpMethod();

    /// <summary>Itself in a line for the log.</summary>
    string GetDesc();

    /// <param name="m_totalByteLength">-1 if the server doesn't tell.</param>
    void ReceiveDownloadLength(long m_totalByteLength, string contentType, string url);

    /// <param name="args">The request.</param>
    void Init(object[] args);

    /// <summary>The request is over, whether it failed or not.</summary>
    void CompleteTask();
}

public interface IRequest
{
    /// <param name="timeout">In seconds; less than 0 for the usual time.</param>
    /// <returns>False if it can't begin.</returns>
    bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout);

    void Release();

    float GetProgress();
}

public interface IRunnableTask
{
    IEnumerator<Wait> OnExcute();
}

public interface IRunnableTaskExecutor
{
    void AddTask(IRunnableTask task);

    void SetMaxConcurrent(int v);
}
