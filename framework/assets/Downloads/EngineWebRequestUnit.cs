using Engine;
using War.Base;

/// <summary>A bundle that will be needed soon. A few at a time are asked for, and the requests put where the bundle manager finds them.</summary>
public sealed class EngineWebRequestUnit
{
    private const string LogKey = "kRes_EngineWebRequestUnit_isEnableLog";
    private const int TimeLimit = 20;

    private readonly string url;
    private readonly string name;
    private readonly string hash;
    private WebRequest? request;
    private float sentAt = -1;
    private bool isOver;

    public EngineWebRequestUnit(string url, string abname, string hash)
    {
        (this.url, name, this.hash) = (url, abname, hash);
        if (!string.IsNullOrEmpty(url))
            Now.Units.Add(this);
    }

    public static bool IsRunning => Now.IsRunning;

    /// <summary>How many are asked for at a time.</summary>
    public static int PreposeMax
    {
        get => Now.Most;
        set => Now.Most = value > 0 ? value : Now.Most;
    }

    /// <summary>Whose routine it is.</summary>
    public static Component? Parent => Now.Host;

    public static bool IsEnableLog => Now.HasLog;

    public static void SetHost(Component? host)
    {
        if (host == null)
            Tell("设置宿主对象时，对象为空", isError: true);
        else if (!host.Object.ActiveInScene)
            Tell("设置宿主对象时，对象未激活", isError: true);
        else if (host != Now.Host)
        {
            Now.Routine?.Stop();
            Now.Routine = null;
            Now.Host = host;
        }
    }

    public static void Start()
    {
        if (Now.IsRunning || Now.Host == null)
            return;

        Now.IsRunning = true;
        Tell("开始下载");
        Now.Routine = Now.Host.StartRoutine(Run(Now));
    }

    /// <summary>Sends nothing more. What was sent goes on.</summary>
    public static void Stop()
    {
        if (!Now.IsRunning || Now.Host == null)
            return;

        Tell("暂停下载");
        Now.IsRunning = false;
        Now.Routine?.Stop();
    }

    public static void Clear()
    {
        Now.Alive = 0;
        Now.Units.Clear();
        Stop();
        Tell("下载清理");
    }

    private static Downloads Now => Statics<Downloads>.Now;

    private static IEnumerator<Wait> Run(Downloads downloads)
    {
        while (downloads.Units.Count > 0)
        {
            var isBusy = false;
            foreach (var unit in downloads.Units)
                unit.NoteIfTaken(downloads);
            foreach (var unit in downloads.Units)
                isBusy |= unit.GoOn(downloads);
            if (!isBusy)
                break;
            yield return Wait.Frame;
        }

        downloads.IsRunning = false;
        Tell(downloads.Units.Count > 0 ? "全部完成：" + downloads.Alive : "下载列表为空");
    }

    private static void Tell(string text, bool isError = false)
    {
        if (!Now.HasLog)
            return;

        if (isError)
            Log.Error("[预并发下载] " + text);
        else
            Log.Info("[预并发下载] " + text);
    }

    /// <summary>What the bundle manager has asked for meanwhile is its own affair.</summary>
    private void NoteIfTaken(Downloads downloads)
    {
        if (!isOver && PreposeWebRequestBox.HasEverPoped(url))
            End(downloads);
    }

    /// <returns>Whether there is more to do.</returns>
    private bool GoOn(Downloads downloads)
    {
        if (isOver)
            return false;

        if (request == null)
        {
            if (downloads.Alive < downloads.Most)
                Send(downloads);
            return true;
        }

        if (!request.IsDone)
            return true;

        var times = $"发起：{sentAt} 完成：{Time.RealNow} 耗时：{Time.RealNow - sentAt}-{downloads.Alive}";
        if (request.Error != null)
            Log.Warning($"[预并发下载] 下载失败：{url}-{request.Error}，{times}");
        else
            Tell($"下载成功：{url} {times}");
        End(downloads);
        return false;
    }

    private void Send(Downloads downloads)
    {
        request = AssetBundleManager.IsEncryptType(name) || name.EndsWith(".zip", StringComparison.Ordinal)
            ? WebRequest.Get(url)
            : AssetBundleManager.GetAssetBundleHashRequest(url, name, hash, TimeLimit);
        request.TimeLimit = TimeLimit;
        request.Send();
        PreposeWebRequestBox.Push(url, request, replace: true);
        sentAt = Time.RealNow;
        Tell($"发送请求并塞入：{url}-{sentAt}-{downloads.Alive}");
        downloads.Alive++;
    }

    private void End(Downloads downloads)
    {
        isOver = true;
        if (request != null)
            downloads.Alive = Math.Max(0, downloads.Alive - 1);
        request = null; // it holds the whole bundle
    }

    private sealed class Downloads
    {
        private bool? hasLog;

        public List<EngineWebRequestUnit> Units { get; } = [];

        public bool IsRunning { get; set; }

        public int Alive { get; set; }

        public int Most { get; set; } = 4;

        public Component? Host { get; set; }

        public Routine? Routine { get; set; }

        public bool HasLog => hasLog ??= Preferences.GetInt(LogKey) == 1;
    }
}
