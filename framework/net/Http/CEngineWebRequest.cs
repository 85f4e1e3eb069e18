using Engine;
using Scripting;

namespace War.Base;

/// <summary>Fetches a file piece by piece, on the main thread. It fails if all of it takes too long, or if nothing comes for that time.</summary>
public class CEngineWebRequest(IRunnableTaskExecutor executor) : IRequest, IRunnableTask
{
    private const int NotInTime = 6;

    private string url = "";
    private HTTP_Response_Handler? handler;
    private WebRequest? request;
    private long length;
    private long received;
    private long lastSign; // of life, in milliseconds

    /// <summary>In milliseconds.</summary>
    private protected int Patience { get; private set; }

    private protected virtual int UsualPatience => 30_000;

    private protected virtual bool LimitsWhole => true;

    public bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout)
    {
        (url, this.handler) = (strFileUrl, handler);
        Patience = timeout < 0 ? UsualPatience : timeout * 1000;

        var download = new EngineWebDownloadHandler();
        download.ReceiveDownloadLengthEvent += TakeLength;
        download.ReceiveDataEvent += TakePiece;
        request = WebRequest.Get(url);
        request.Headers["Range"] = "bytes=0-";
        request.Receiver = download;
        request.TimeLimit = LimitsWhole ? Patience / 1000f : float.MaxValue; // silence ends it below
        request.Send();
        lastSign = Environment.TickCount64;
        executor.AddTask(this);
        return true;
    }

    public IEnumerator<Wait> OnExcute()
    {
        while (request is { IsDone: false })
        {
            if (Environment.TickCount64 - lastSign > Patience)
            {
                EndLate(request);
                yield break;
            }

            yield return Wait.Frame;
        }

        if (request is { Error: { } error })
        {
            Log.Warning($"CEngineWebRequest request error! ---errorMsg:{error};---responseCode:{request.Status};---url:{url}.");
            handler?.OnError((uint)request.Status, DescribeFailure(request), url);
        }

        Release();
    }

    public void Release()
    {
        request?.Dispose();
        request = null;
        var told = handler;
        handler = null;
        told?.CompleteTask();
    }

    public float GetProgress() => length < 1 ? 0 : received / (float)length;

    private protected virtual string DescribeLateness(WebRequest request) => "RequestTimeout:30000";

    private protected virtual string DescribeFailure(WebRequest request) => $"{Patience / 1000}:{request.Status}:{request.Error}";

    private void EndLate(WebRequest request)
    {
        Log.Warning($"{GetType().Name} request timeout! ---url:{url}.timeout:{Patience}");
        if (GetProgress() < 1)
            handler?.OnError(NotInTime, DescribeLateness(request), url);
        Release();
    }

    private void TakeLength(int total)
    {
        if (!LimitsWhole)
            lastSign = Environment.TickCount64;
        length = total;
        handler?.ReceiveDownloadLength(total, request!.AnswerHeaders.GetValueOrDefault("content-type", ""), url);
    }

    private void TakePiece(object? sender, EngineWebRequestReceiveArgs piece)
    {
        received += piece.length;
        lastSign = Environment.TickCount64;
        try
        {
            if (handler?.OnDataStream(piece.data, (uint)piece.length, GetProgress(), url) == false && !ScriptTable.IsBehind(handler)) // whatever a script returns
            {
                handler.OnError(0, "The answer is too long.", url);
                Release();
            }
            else if (received == length)
            {
                handler?.OnResponse(null, (uint)length, url);
            }
        }
        catch (Exception error) // of the handler, which has lost this piece
        {
            Log.Error($"{GetType().Name} ReceivedDataStream Fail:{error.Message}, m_strFileUrl={url}");
            handler?.OnError(0, error.Message, url);
        }
    }
}

/// <summary>The same without a limit for the whole: it fails only if nothing comes for that time.</summary>
public sealed class CEngineWebRequestReadTimout(IRunnableTaskExecutor executor) : CEngineWebRequest(executor)
{
    private protected override int UsualPatience => 5_000;

    private protected override bool LimitsWhole => false;

    private protected override string DescribeLateness(WebRequest request) => $"CEngineWebRequestReadTimout:{Patience}:{request.Status}:{request.Error}";

    private protected override string DescribeFailure(WebRequest request) => $"CEngineWebRequest request error:{Patience}:{request.Status}:{request.Error}";
}
