using System.Net.Sockets;
using System.Security.Authentication;
using Engine;
using War.Script;

namespace War.Base.Download;

/// <summary>A queue of downloads. Five run at a time, each on a thread of its own.</summary>
/// <param name="bAsync">Makes no difference any more.</param>
public sealed class HttpDownload(bool bAsync = false) : IDisposable
{
    private const int Workers = 5;

    private readonly Dictionary<uint, Task> m_task = [];
    private readonly Queue<uint> order = [];
    private readonly HashSet<Task> running = [];
    private uint lastId;
    private bool hasWorkers;
    private bool isOver;

    public bool IsAsync => bAsync;

    /// <returns>The task's number.</returns>
    public uint Request(string url, string path, DownloadHandler handler, long startPos, long endPos) => Request(ReqTask(url, path, handler, startPos, endPos));

    /// <summary>Makes a task that waits until it is requested.</summary>
    public Task ReqTask(string url, string path, DownloadHandler handler, long startPos, long endPos) => ReqTask(url, path, handler, startPos, endPos, null);

    public uint Request(Task task)
    {
        PrintReq("RequestTask", task.Url);
        lock (m_task)
        {
            m_task[task.ID] = task;
            order.Enqueue(task.ID);
            Monitor.Pulse(m_task);
            if (!hasWorkers)
                for (var i = 0; i < Workers; i++)
                    new Thread(Work) { IsBackground = true, Name = "Download" }.Start();
            hasWorkers = true;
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

    public void Dispose()
    {
        lock (m_task)
        {
            isOver = true;
            foreach (var task in running)
                task.Cancel();
            Monitor.PulseAll(m_task);
        }
    }

    internal Task ReqTask(string url, string path, DownloadHandler handler, long startPos, long endPos, Func<Task, bool>? begins) =>
        new(url, path, handler, Interlocked.Increment(ref lastId), startPos, endPos) { Begins = begins };

    private void Work()
    {
        using var request = new HttpRequest();
        var buffer = new byte[256 << 10];
        while (Wait() is { } task)
        {
            try
            {
                Run(task, request, buffer);
            }
            catch (Exception error) // a handler's
            {
                request.Finish(task, isComplete: false);
                Log.Error(error, $"Run, task.Url:{task.Url}, task.Length:{task.Length}, task.ID:{task.ID}");
                task.State = TASK_STATE.Error;
                Guarded.Call(() => task.Handler.OnError(task, (int)WEB_REQ_CODE.Exception, error.Message));
            }

            lock (m_task)
                running.Remove(task);
        }
    }

    private Task? Wait()
    {
        lock (m_task)
        {
            while (!isOver)
            {
                if (GetTask() is { } task)
                {
                    running.Add(task);
                    return task;
                }

                Monitor.Wait(m_task);
            }
        }

        return null;
    }

    private void Run(Task task, HttpRequest request, byte[] buffer)
    {
        var code = WEB_REQ_CODE.Exception;
        string? trouble = null;
        try
        {
            code = task.State == TASK_STATE.Canceling ? WEB_REQ_CODE.TaskCanceled
                : task.Begins?.Invoke(task) == false ? WEB_REQ_CODE.Success
                : Fetch(task, request, buffer);
            if (code == WEB_REQ_CODE.HttpError)
                trouble = $"{WEB_REQ_CODE_DESC.GetCodeDesc((int)code)}:{request.HttpHeaders.ResponseStatusCode}";
        }
        catch (Exception error) when (error is IOException or SocketException or AuthenticationException or InvalidOperationException or UnauthorizedAccessException)
        {
            request.Finish(task, isComplete: false);
            trouble = request.IsLate ? "The server stalls or crawls." : error.Message;
        }

        if (code == WEB_REQ_CODE.Success)
        {
            task.State = TASK_STATE.Finished;
            task.Handler.OnFinished(task);
            return;
        }

        if (task.State == TASK_STATE.Canceling)
            (code, trouble) = (isOver ? WEB_REQ_CODE.ThreadStop : WEB_REQ_CODE.TaskCanceled, null);
        task.State = code == WEB_REQ_CODE.TaskCanceled ? TASK_STATE.Canceled : TASK_STATE.Error;
        task.Handler.OnError(task, (int)code, trouble ?? WEB_REQ_CODE_DESC.GetCodeDesc((int)code));
    }

    private static WEB_REQ_CODE Fetch(Task task, HttpRequest request, byte[] buffer)
    {
        var code = request.HttpDownload(task);
        if (code is not (WEB_REQ_CODE.Success or WEB_REQ_CODE.Chunked))
        {
            request.Finish(task, isComplete: false);
            return code;
        }

        for (int count; (count = request.ReadData(buffer)) > 0;)
        {
            task.Length += count;
            task.Handler.OnDataStream(task, buffer, count);
            if (task.State == TASK_STATE.Canceling)
                throw new IOException("The task was cancelled.");
        }

        request.Finish(task, isComplete: true);
        return WEB_REQ_CODE.Success;
    }
}

/// <summary>The queue that all share.</summary>
public static class DownloadMgr
{
    public static HttpDownload Instance => Statics<Shared>.Now.Queue;

    private sealed class Shared : IDisposable
    {
        public readonly HttpDownload Queue = new();

        public void Dispose() => Queue.Dispose();
    }
}
