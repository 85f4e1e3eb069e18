using Scripting;

namespace War.Base.Download;

public enum TASK_STATE
{
    Ready = 0,
    Downloading = 1,
    Finished = 2,
    Canceling = 3,
    Canceled = 4,
    Error = 5,
}

/// <summary>Gets what a task brings, on its worker. What it throws ends the task.</summary>
public interface DownloadHandler
{
    /// <param name="data">Belongs to the worker, which fills it anew.</param>
    void OnDataStream(Task task, byte[] data, int length);

    void OnFinished(Task task);

    void OnError(Task task, int errorcode, string errordesc);
}

/// <summary>One file, or a part of it, to be downloaded.</summary>
/// <param name="path">For the handler's own use.</param>
/// <param name="endPos">The last byte that is wanted; less than the first for all.</param>
public sealed class Task(string url, string path, DownloadHandler handler, uint id, long startPos, long endPos)
{
    private volatile int state;

    public uint ID => id;

    public string Url => url;

    public string Path => path;

    public DownloadHandler Handler { get; } = handler;

    /// <summary>Who is told on the worker: the handler, unless it is a script's.</summary>
    internal DownloadHandler Listener { get; } = ScriptTable.IsBehind(handler) ? new ScriptHandler(handler) : handler;

    /// <summary>The first byte that comes: 0 if the server sends the whole file, whatever was asked for.</summary>
    public long StartPos { get; internal set; } = startPos;

    public long EndPos => endPos;

    /// <summary>How many bytes the server has announced; 0 if it doesn't say.</summary>
    public long Size { get; internal set; }

    /// <summary>How many have come.</summary>
    public long Length { get; internal set; }

    /// <summary>Whoever sets it to <see cref="TASK_STATE.Canceling"/> ends the task, even while it waits for the server.</summary>
    public TASK_STATE State
    {
        get => (TASK_STATE)state;
        set
        {
            state = (int)value;
            if (value == TASK_STATE.Canceling)
                Connection?.Close();
        }
    }

    /// <summary>Called on the worker before it asks the server. If it gives false, there is nothing to ask for.</summary>
    internal Func<Task, bool>? Begins { get; init; }

    internal void Cancel() => State = TASK_STATE.Canceling;

    internal HttpSocket? Connection { get; set; }

    /// <summary>What an exception on the way means.</summary>
    internal WEB_REQ_CODE Failure => Connection is { IsConnected: false } ? WEB_REQ_CODE.ConnectFailure : WEB_REQ_CODE.Exception;

    /// <summary>Notes how the task has ended, and tells its handler.</summary>
    /// <param name="trouble">Null for what the code says.</param>
    /// <param name="isStopped">Whether the workers end.</param>
    /// <param name="mark">Follows what the handler is told.</param>
    internal void End(WEB_REQ_CODE code, string? trouble, bool isStopped, string mark = "")
    {
        if (code == WEB_REQ_CODE.Success)
        {
            State = TASK_STATE.Finished;
            Size = Length; // the server may not have said
            Listener.OnFinished(this);
            return;
        }

        if (isStopped || State == TASK_STATE.Canceling)
            (code, trouble) = (isStopped ? WEB_REQ_CODE.ThreadStop : WEB_REQ_CODE.TaskCanceled, null);
        State = code == WEB_REQ_CODE.TaskCanceled ? TASK_STATE.Canceled : TASK_STATE.Error;
        Listener.OnError(this, (int)code, (trouble ?? WEB_REQ_CODE_DESC.GetCodeDesc((int)code)) + mark);
    }
}
