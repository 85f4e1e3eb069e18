namespace War.Base.Download;

/// <summary>One thread that looks after five tasks at a time.</summary>
public sealed class HttpThreadA : IHttpThread
{
    private const int Most = 5;

    private readonly AutoResetEvent work = new(true);
    private readonly object change = new();
    private bool isRunning;
    private volatile bool isStopped;

    public void Start(HttpDownload mgr)
    {
        lock (change)
        {
            isStopped = false;
            if (!isRunning)
                new Thread(() => Run(mgr)) { IsBackground = true, Name = "Downloads" }.Start();
            isRunning = true;
        }
    }

    public void Stop()
    {
        isStopped = true;
        work.Set();
    }

    public void SetEvent() => work.Set();

    public bool IsRunning()
    {
        lock (change)
            return isRunning;
    }

    public bool IsStoped() => isStopped;

    private void Run(HttpDownload queue)
    {
        var ends = Enumerable.Range(0, Most).Select(static _ => new AutoResetEvent(false)).ToArray();
        var requests = Array.ConvertAll(ends, end => new HttpRequestA(end, this) { Ended = queue.End });
        WaitHandle[] changes = [work, .. ends];
        while (!IsOver())
        {
            foreach (var request in requests)
                if (!request.IsRunning() && queue.Begin() is { } task)
                    request.AsyncHttpDownload(task);
            WaitHandle.WaitAny(changes);
        }
    }

    private bool IsOver()
    {
        lock (change)
        {
            isRunning = !isStopped;
            return isStopped;
        }
    }
}
