using Engine;
using War.Script;

namespace War.Base.Download;

/// <summary>Five threads, each with a task of its own.</summary>
public sealed class HttpThread : IHttpThread
{
    private const int Most = 5;

    private readonly object change = new();
    private int threads;
    private volatile bool isStopped;

    public void Start(HttpDownload mgr)
    {
        lock (change)
            for (isStopped = false; threads < Most; threads++)
                new Thread(() => Work(mgr)) { IsBackground = true, Name = "Download" }.Start();
    }

    public void Stop()
    {
        lock (change)
        {
            isStopped = true;
            Monitor.PulseAll(change);
        }
    }

    public void SetEvent()
    {
        lock (change)
            Monitor.Pulse(change);
    }

    public bool IsRunning()
    {
        lock (change)
            return threads > 0;
    }

    private void Work(HttpDownload queue)
    {
        using var request = new HttpRequest();
        var buffer = new byte[256 << 10];
        while (Wait(queue) is { } task)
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
                Guarded.Call(() => task.Listener.OnError(task, (int)WEB_REQ_CODE.Exception, error.Message));
            }

            queue.End(task);
        }
    }

    private Task? Wait(HttpDownload queue)
    {
        lock (change)
        {
            while (!isStopped)
            {
                if (queue.Begin() is { } task)
                    return task;

                Monitor.Wait(change);
            }

            threads--;
            return null;
        }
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
                trouble = $"{WEB_REQ_CODE_DESC.GetCodeDesc((int)code)}:{request.GetResponseCode()}";
        }
        catch (Exception error) when (HttpRequest.IsTrouble(error))
        {
            code = task.Failure;
            request.Finish(task, isComplete: false);
            trouble = request.IsLate ? "The server stalls or crawls." : error.Message;
        }

        task.End(code, trouble, isStopped);
    }

    private WEB_REQ_CODE Fetch(Task task, HttpRequest request, byte[] buffer)
    {
        var code = request.Begin(task);
        if (code is not (WEB_REQ_CODE.Success or WEB_REQ_CODE.Chunked))
        {
            request.Finish(task, isComplete: false);
            return code;
        }

        for (int count; (count = request.ReadData(buffer)) > 0;)
        {
            task.Length += count;
            task.Listener.OnDataStream(task, buffer, count);
            if (isStopped || task.State == TASK_STATE.Canceling)
                throw new IOException("The task was cancelled.");
        }

        request.Finish(task, isComplete: true);
        return WEB_REQ_CODE.Success;
    }
}
