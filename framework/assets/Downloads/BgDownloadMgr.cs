using Engine;
using War.Base.Download;
using War.Script;

namespace War.Base;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// Downloads bundles into the cache. What has come stays if a download breaks off, and the next one goes on from there. A bundle gets
/// its place in the cache only when it is whole and what the server's list says.
/// </summary>
public sealed class BgDownloadMgr
{
    /// <summary>The server has something else than its list says.</summary>
    internal const int WrongAnswer = -11;

    private const int Cancelled = -121;

    private readonly Dictionary<string, DownloadData> tasks = [];
    private bool usesHttp;
    private int begun; // since there was nothing to do
    private int ended;

    private event Action<int, int>? OnDownloadProgressChanged;

    private event Action<string>? OnDownloadTaskFinish;

    private event Action<string>? OnDownloadTaskCancle;

    private event DownloadErrorHandler? OnDownloadTaskError;

    public delegate void DownloadErrorHandler(string abname, string url, int errcode, string errorDes);

    public static BgDownloadMgr Instance => Statics<BgDownloadMgr>.Now;

    /// <summary>Whether bundles come unencrypted. Only a build that knows the developers does so, since it sees who has made them.</summary>
    public static bool useHttp { get => Instance.usesHttp; set => Instance.usesHttp = value; }

    /// <summary>For scripts that want the cache's folder to be there.</summary>
    public static void Start() => BgDownloadFileMgr.InitCachingFileMgr();

    /// <summary>The number of a bundle's task, or 0.</summary>
    public uint GetTask(string abName) => tasks.GetValueOrDefault(abName)?.Taskid ?? 0;

    internal bool IsRunning(string abName) => tasks.GetValueOrDefault(abName) is { IsStarted: true };

    /// <summary>How many bytes of a bundle are here while it is being downloaded.</summary>
    public long GetReceived(string abName) => tasks.GetValueOrDefault(abName)?.Offset ?? 0;

    /// <summary>Downloads a bundle, unless it is here or on its way.</summary>
    public void Request(string assetbundleName) => RequestObj(assetbundleName, forceRemote: false)?.Start();

    /// <summary>Makes a task, which begins when it is started. Until then, others get the same one.</summary>
    /// <param name="forceRemote">Whether a bundle is fetched that is there already.</param>
    /// <returns>Null if there is nothing to download.</returns>
    public DownloadData? RequestObj(string assetbundleName, bool forceRemote)
    {
        if (!string.IsNullOrEmpty(assetbundleName) && tasks.GetValueOrDefault(assetbundleName) is { IsStarted: false } made)
            return made;

        if (FindRefusal(assetbundleName, forceRemote) is { } refusal)
        {
            Log.Info(refusal);
            Guarded.CallAll(OnDownloadTaskCancle, listener => listener(assetbundleName ?? ""));
            return null;
        }

        var url = AssetBundleManager.GetResUrlOffset(assetbundleName)!;
        if (useHttp && ListProof.IsWanted)
            url = url.Replace("https://", "http://");
        return tasks[assetbundleName] = new DownloadData(this, assetbundleName, url, BgDownloadFileMgr.GetNewCachingDataPath(assetbundleName), AssetBundleManager.hashRemote);
    }

    /// <summary>Downloads any file to a place on the disk. Nothing tells whether it is the right one.</summary>
    public DownloadData? RequestUrl(string url, string fullPath)
    {
        if (GetTask(url) == 0)
            return tasks[url] = new DownloadData(this, url, url, fullPath, null);

        Guarded.CallAll(OnDownloadTaskCancle, listener => listener(url));
        return null;
    }

    /// <summary>Ends a task as one that has failed, so that nobody waits for it in vain.</summary>
    public void CancleTask(string abName)
    {
        if (!tasks.Remove(abName, out var task))
            return;

        task.mTask.Cancel();
        Guarded.CallAll(OnDownloadTaskError, listener => listener(abName, task.Url, Cancelled, "检测超时，主动取消任务"));
    }

    /// <summary>Tells in the log how a server sends a file. Nothing of it is kept.</summary>
    public void RequestForHttpChunkTest(string url) => DownloadMgr.Instance.Request(url, "", new ChunkTest(), 0, -1);

    /// <param name="handler">Gets how many downloads are over, and how many there are, since there was nothing to do.</param>
    public static void RegisterLoadingProgressChangedHandler(Action<int, int> handler) => Instance.OnDownloadProgressChanged += handler;

    public static void UnRegisterLoadingProgressChangedHandler(Action<int, int> handler) => Instance.OnDownloadProgressChanged -= handler;

    public void RegisterDownloadFinishHandler(Action<string> handler) => OnDownloadTaskFinish += handler;

    public void UnRegisterDownloadFinishHandler(Action<string> handler) => OnDownloadTaskFinish -= handler;

    public void RegisterDownloadErrorHandler(DownloadErrorHandler handler) => OnDownloadTaskError += handler;

    public void UnRegisterDownloadErrorHandler(DownloadErrorHandler handler) => OnDownloadTaskError -= handler;

    public void RegisterDownloadCancleHandler(Action<string> handler) => OnDownloadTaskCancle += handler;

    public void UnRegisterDownloadCancleHandler(Action<string> handler) => OnDownloadTaskCancle -= handler;

    /// <summary>Ends all tasks. Who listens is told, and hears of later ones, too.</summary>
    public void Dispose()
    {
        foreach (var name in tasks.Keys.ToArray())
            CancleTask(name);
    }

    /// <summary>Ends all tasks and forgets who listens.</summary>
    internal void End()
    {
        foreach (var task in tasks.Values)
            task.mTask.Cancel();
        tasks.Clear();
        OnDownloadTaskFinish = OnDownloadTaskCancle = null;
        OnDownloadTaskError = null;
        OnDownloadProgressChanged = null;
    }

    private string? FindRefusal(string? name, bool forceRemote)
    {
        if (string.IsNullOrEmpty(name))
            return "Request assetbundleName is Null";
        if (GetTask(name) is > 0 and var running)
            return $"Double Request Download ttid:{running}, {name}";
        if (!forceRemote && AssetBundleManager.IsLocalFile(name))
            return "Request file is Exit:" + name;
        return AssetBundleManager.GetResUrlOffset(name) == null ? "Request BackgroundDownload IsNotInHashRemote" + name : null;
    }

    internal async Task Run(DownloadData data)
    {
        if (begun == ended)
            begun = ended = 0;
        begun++;
        DownloadMgr.Instance.Request(data.mTask);
        var (code, error) = await Worker.Run(() => data.End);
        ended++;
        Guarded.CallAll(OnDownloadProgressChanged, listener => listener(ended, begun));
        if (tasks.GetValueOrDefault(data.AbName) != data)
            return; // it was cancelled

        tasks.Remove(data.AbName);
        if (error == null)
        {
            Guarded.CallAll(OnDownloadTaskFinish, listener => listener(data.AbName));
            return;
        }

        Log.Warning($"{Time.RealNow}-BackgroundHttpError:id:{data.Taskid},url:{data.Url},errorcode:{code},errordesc:{error}");
        Guarded.CallAll(OnDownloadTaskError, listener => listener(data.AbName, data.Url, code, error));
    }

    private sealed class ChunkTest : DownloadHandler
    {
        public void OnDataStream(Download.Task task, byte[] data, int length) => Log.Warning($"HttpChunkTest OnDataStream,task url->{task.Url},length->{length}");

        public void OnFinished(Download.Task task) => Log.Warning("HttpChunkTest OnFinished,task url->" + task.Url);

        public void OnError(Download.Task task, int errorcode, string errordesc) =>
            Log.Warning($"HttpChunkTest OnError,task url->{task.Url},errorcode->{errorcode},errordesc->{errordesc}");
    }
}

/// <summary>What scripts also ask the one object for: <c>BgDownloadMgr.Instance:Start()</c>.</summary>
public static class BgDownloadMgrCalls
{
    public static void Start(this BgDownloadMgr manager) => BgDownloadMgr.Start();

    public static void RegisterLoadingProgressChangedHandler(this BgDownloadMgr manager, Action<int, int> handler) => BgDownloadMgr.RegisterLoadingProgressChangedHandler(handler);

    public static void UnRegisterLoadingProgressChangedHandler(this BgDownloadMgr manager, Action<int, int> handler) => BgDownloadMgr.UnRegisterLoadingProgressChangedHandler(handler);
}
