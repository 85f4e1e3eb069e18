using Engine;
using War.Script;

namespace War.Base.Download;

/// <summary>A queue of downloads. Five run at a time.</summary>
/// <param name="bAsync">One thread looks after all five, in place of one for each.</param>
public sealed class HttpDownload(bool bAsync = false) : IDisposable
{
    private readonly IHttpThread workers = bAsync ? new HttpThreadA() : new HttpThread();
    private readonly Dictionary<uint, Task> m_task = [];
    private readonly Queue<uint> order = [];
    private readonly HashSet<Task> running = [];
    private uint lastId;
    private volatile bool isOver;

    /// <returns>The task's number.</returns>
    public uint Request(string url, string path, DownloadHandler handler, long startPos, long endPos) => Request(ReqTask(url, path, handler, startPos, endPos));

    /// <summary>Makes a task that waits until it is requested.</summary>
    public Task ReqTask(string url, string path, DownloadHandler handler, long startPos, long endPos) => ReqTask(url, path, handler, startPos, endPos, null);

    public uint Request(Task task)
    {
        PrintReq("RequestTask", task.Url);
        task.Length = 0; // it may have failed before
        lock (m_task)
        {
            m_task[task.ID] = task;
            order.Enqueue(task.ID);
        }

        if (isOver)
        {
            RefuseAll();
        }
        else
        {
            workers.Start(this);
            workers.SetEvent();
        }

        return task.ID;
    }

    /// <summary>The next task that waits, if there is one. It is the caller's from then on.</summary>
    public Task? GetTask()
    {
        lock (m_task)
            while (order.TryDequeue(out var id))
                if (m_task.Remove(id, out var task))
                    return task;
        return null;
    }

    /// <summary>Ends a task, whether it waits or runs. Its handler is told.</summary>
    public void CancelRequest(uint id)
    {
        lock (m_task)
            (m_task.GetValueOrDefault(id) ?? running.FirstOrDefault(task => task.ID == id))?.Cancel();
    }

    /// <summary>Forgets a task that waits.</summary>
    public void RemoveTask(uint id)
    {
        lock (m_task)
            m_task.Remove(id);
    }

    public void PrintReq(string mark, string url)
    {
        if (Config.EnableHttpDownloadLog)
            StringEx.PrintError(mark, url);
    }

    /// <summary>Ends all tasks, and each that comes later. Their handlers are told.</summary>
    public void Dispose()
    {
        workers.Stop();
        lock (m_task)
        {
            isOver = true;
            foreach (var task in running)
                task.Cancel();
        }

        RefuseAll();
    }

    internal Task ReqTask(string url, string path, DownloadHandler handler, long startPos, long endPos, Func<Task, bool>? begins) =>
        new(url, path, handler, Interlocked.Increment(ref lastId), startPos, endPos) { Begins = begins };

    internal bool IsOver => isOver;

    /// <summary>The next task, which can be cancelled until it is given back.</summary>
    internal Task? Begin()
    {
        lock (m_task)
        {
            var task = isOver ? null : GetTask();
            if (task != null)
                running.Add(task);
            return task;
        }
    }

    internal void End(Task task)
    {
        lock (m_task)
            running.Remove(task);
    }

    private void RefuseAll()
    {
        while (GetTask() is { } task)
            Guarded.Call(() => task.End(WEB_REQ_CODE.ThreadStop, null, isStopped: true));
    }
}

/// <summary>Brings a script's handler what arrives on other threads.</summary>
internal sealed class ScriptHandler(DownloadHandler handler) : DownloadHandler
{
    public void OnDataStream(Task task, byte[] data, int length)
    {
        var part = data[..length];
        MainThread.Post(() => handler.OnDataStream(task, part, length));
    }

    public void OnFinished(Task task) => MainThread.Post(() => handler.OnFinished(task));

    public void OnError(Task task, int errorcode, string errordesc) => MainThread.Post(() => handler.OnError(task, errorcode, errordesc));
}

/// <summary>The queue that all share. If a script ends it, another one takes its place.</summary>
public static class DownloadMgr
{
    public static HttpDownload Instance => Statics<Shared>.Now.Queue;

    private sealed class Shared : IDisposable
    {
        public HttpDownload Queue { get => field.IsOver ? field = new() : field; } = new();

        public void Dispose() => Queue.Dispose();
    }
}
