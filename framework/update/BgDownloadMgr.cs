using Engine;

namespace War.Base;

/// <summary>Downloads bundles into the cache. Each is compared with the server's list before it counts as there.</summary>
public sealed class BgDownloadMgr
{
    /// <summary>The server has something else than its list says, or nothing.</summary>
    internal const int WrongAnswer = -11;

    private const int NoAnswer = -7;
    private const int Cancelled = -121;

    private readonly Dictionary<string, DownloadData> tasks = [];
    private uint lastId;

    private event Action<string>? OnDownloadTaskFinish;

    private event Action<string>? OnDownloadTaskCancle;

    private event DownloadErrorHandler? OnDownloadTaskError;

    public delegate void DownloadErrorHandler(string abname, string url, int errcode, string errorDes);

    public static BgDownloadMgr Instance => Statics<BgDownloadMgr>.Now;

    /// <summary>The number of a bundle's task, or 0.</summary>
    public uint GetTask(string abName) => tasks.GetValueOrDefault(abName)?.Taskid ?? 0;

    /// <summary>Makes a task, which begins when it is started.</summary>
    /// <param name="forceRemote">Whether a bundle is fetched that is there already.</param>
    /// <returns>Null if there is nothing to download.</returns>
    public DownloadData? RequestObj(string assetbundleName, bool forceRemote)
    {
        var url = AssetBundleManager.GetResUrlOffset(assetbundleName);
        if (url == null || GetTask(assetbundleName) != 0 || (!forceRemote && AssetBundleManager.IsLocalFile(assetbundleName)))
        {
            OnDownloadTaskCancle?.Invoke(assetbundleName);
            return null;
        }

        return tasks[assetbundleName] = new DownloadData(this, ++lastId, assetbundleName, url);
    }

    /// <summary>Ends a task as one that has failed, so that nobody waits for it in vain.</summary>
    public void CancleTask(string abName)
    {
        if (!tasks.Remove(abName, out var task))
            return;

        task.Request?.Abort();
        OnDownloadTaskError?.Invoke(abName, task.Url, Cancelled, "检测超时，主动取消任务");
    }

    public void RegisterDownloadFinishHandler(Action<string> handler) => OnDownloadTaskFinish += handler;

    public void UnRegisterDownloadFinishHandler(Action<string> handler) => OnDownloadTaskFinish -= handler;

    public void RegisterDownloadErrorHandler(DownloadErrorHandler handler) => OnDownloadTaskError += handler;

    public void UnRegisterDownloadErrorHandler(DownloadErrorHandler handler) => OnDownloadTaskError -= handler;

    public void RegisterDownloadCancleHandler(Action<string> handler) => OnDownloadTaskCancle += handler;

    public void UnRegisterDownloadCancleHandler(Action<string> handler) => OnDownloadTaskCancle -= handler;

    /// <summary>Ends all tasks and forgets who listens.</summary>
    public void Dispose()
    {
        foreach (var task in tasks.Values)
            task.Request?.Abort();
        tasks.Clear();
        OnDownloadTaskFinish = OnDownloadTaskCancle = null;
        OnDownloadTaskError = null;
    }

    private async Task Run(DownloadData task)
    {
        using var request = task.Request = WebRequest.Get(task.Url);
        await request.Send();
        var error = request.Error ?? await Worker.Run(() => Keep(task.AbName, request.Bytes));
        if (tasks.GetValueOrDefault(task.AbName) != task)
            return; // it was cancelled

        tasks.Remove(task.AbName);
        if (error == null)
            OnDownloadTaskFinish?.Invoke(task.AbName);
        else
            OnDownloadTaskError?.Invoke(task.AbName, task.Url, request.Status is > 0 and < 500 ? WrongAnswer : NoAnswer, error);
    }

    /// <returns>What is wrong, or null.</returns>
    private static string? Keep(string name, byte[] bytes)
    {
        if (!AssetBundleManager.IsAsListed(name, bytes))
            return "crc校验不通过" + name;

        try
        {
            SafeFile.Write(BgDownloadFileMgr.GetNewCachingDataPath(name), bytes);
            AssetBundleManager.SaveCachingHash(name);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error.Message;
        }
    }

    /// <summary>One download.</summary>
    public sealed class DownloadData(BgDownloadMgr owner, uint id, string name, string url)
    {
        public uint Taskid => id;

        public string AbName => name;

        public string Url => url;

        internal WebRequest? Request { get; set; }

        public void Start() => _ = owner.Run(this);
    }
}
