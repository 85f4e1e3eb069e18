using Engine;
using War.Base;

/// <summary>
/// Asks all servers that should have a file, each in two ways, and takes what comes first. What fails is tried again until the caller has
/// what it can use.
/// </summary>
public sealed class RockHttp : IRunnableTask
{
    private const int AttemptsInSecond = 8;

    private static readonly EMHTTP_METHOD[] methods = [EMHTTP_METHOD.EMHTTP_METHOD_HTTPWEB, EMHTTP_METHOD.EMHTTP_METHOD_WEBLOAD];

    /// <summary>In seconds, for each attempt; less than 0 for the usual time.</summary>
    public int timeout = -1;

    /// <summary>Whether nothing more is sent. If the callback sets it back to false, it refuses what came.</summary>
    public bool finish = true;

    /// <summary>Gets this object, when every file is there.</summary>
    public Action<object>? callback;

    private readonly List<CCallbackResponse> waiting = [];

    /// <summary>What came, by the names of the files; null before that.</summary>
    public Dictionary<string, CCallbackResponse?> Cache { get; } = [];

    /// <param name="key">A name for the file.</param>
    public void SetUrls(string key, string[] urls)
    {
        foreach (var url in urls.Distinct())
        {
            Cache[key] = null;
            foreach (var method in methods)
                Add(method, url, key);
        }
    }

    public void Start()
    {
        finish = false;
        RunableTaskExecutor.instance.AddTask(this);
    }

    public void Send(CCallbackResponse pHandler) => Singleton<CHttp>.Instance.Request(pHandler.cMethod, pHandler.url, pHandler, timeout);

    /// <returns>Whether every file is there.</returns>
    public bool CheckFinish()
    {
        foreach (var response in Cache.Values)
            if (response == null)
                return false;

        finish = true;
        callback?.Invoke(this);
        if (finish)
            callback = null;
        return true;
    }

    public IEnumerator<Wait> OnExcute()
    {
        for (var due = Time.RealNow; !finish || Time.RealNow < due;)
        {
            if (Time.RealNow >= due)
            {
                var batch = waiting.GetRange(0, Math.Min(waiting.Count, AttemptsInSecond));
                waiting.RemoveRange(0, batch.Count);
                batch.ForEach(Send);
                due = Time.RealNow + 1;
            }

            yield return Wait.Frame;
        }

        StringEx.print(null, "Exist RockHttp");
    }

    private void Add(EMHTTP_METHOD method, string url, object? key) =>
        waiting.Add(new CCallbackResponse { cMethod = method, url = url, param = key, callback = Take });

    private void Take(object response, bool success)
    {
        if (finish)
            return; // what was taken stays

        var attempt = (CCallbackResponse)response;
        if (success)
        {
            Cache[$"{attempt.param}"] = attempt;
            if (CheckFinish() && finish)
                return;
        }

        Log.Warning($"RockHttp:error:{attempt.error}\t{attempt.GetDesc()}");
        Add(attempt.cMethod, attempt.url, attempt.param);
    }
}
