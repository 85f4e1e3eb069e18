namespace War.Base.Download;

/// <summary>Runs the tasks of a queue.</summary>
public interface IHttpThread
{
    /// <summary>Does nothing if it works already.</summary>
    void Start(HttpDownload mgr);

    /// <summary>Ends running tasks, too.</summary>
    void Stop();

    /// <summary>Tells that a task waits.</summary>
    void SetEvent();

    bool IsRunning();
}
