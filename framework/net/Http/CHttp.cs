using Engine;

namespace War.Base;

/// <summary>The one object of a class, made when it is first asked for. It ends with the game.</summary>
public class Singleton<T> where T : class, new()
{
    public static T Instance => Statics<T>.Now;
}

/// <summary>Fetches files, in the way that the caller chooses.</summary>
public sealed class CHttp : Singleton<CHttp>
{
    private const int StepsInFrame = 99;

    private IRunnableTaskExecutor? executor;

    public bool Create(IRunnableTaskExecutor? routinePoolExcutor)
    {
        if (routinePoolExcutor == null)
        {
            Log.Error("CHttp Create failed! routinePoolExcutor == null.");
            return false;
        }

        executor = routinePoolExcutor;
        executor.SetMaxConcurrent(StepsInFrame);
        return true;
    }

    public void Release() => executor = null;

    /// <param name="timeout">In seconds; less than 0 for the usual time.</param>
    /// <returns>Whether the request has begun. How it ends, the handler is told.</returns>
    public bool Request(EMHTTP_METHOD requestType, string szUrl, HTTP_Response_Handler? pHandler, int timeout)
    {
        var trouble = (uint)requestType >= (uint)EMHTTP_METHOD.EMHTTP_MAX ? "UnKnow requestType."
            : string.IsNullOrEmpty(szUrl) ? "Incorrect szUrl."
            : pHandler == null ? "pHandler== null."
            : null;
        if (trouble != null)
        {
            Log.Error("CHttp Request failed! " + trouble);
            return false;
        }

        executor ??= RunableTaskExecutor.instance;
        IRequest request = requestType switch
        {
            EMHTTP_METHOD.EMHTTP_METHOD_WEBLOAD => new CWebLoadRequest(executor),
            EMHTTP_METHOD.EMHTTP_METHOD_HTTPWEB => new CHTTPWebRequest(),
            EMHTTP_METHOD.EHHTTP_METHOD_ENGINEWEB => new CEngineWebRequest(executor),
            _ => new CEngineWebRequestReadTimout(executor),
        };
        pHandler!.Init([request]);
        if (request.Request(requestType, szUrl, pHandler, timeout))
            return true;

        request.Release();
        Log.Error("pRequest.Request Fail : szUrl=" + szUrl);
        return false;
    }
}
