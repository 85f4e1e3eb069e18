using Engine;
using Scripting;

namespace War.Common;

/// <summary>Works beside the frame, in the order in which it was asked to. What a script gives it runs on the main thread.</summary>
public class ScriptThreadPool
{
    private const int MostThreads = 1000; // with too many, the system ends the process

    public readonly int m_ThreadCount;
    public readonly Thread[] m_Threads;

    /// <summary>What waits.</summary>
    public readonly Queue<JobWorker> m_JobQueue = [];
    public readonly ClassPool<JobWorker> m_JobWorkerPool = new(Clear, Clear);

    /// <summary>The lock for all of this, on which idle threads wait.</summary>
    public readonly object m_JobSyncRoot = new();

    public ScriptThreadPool(int threadCount)
    {
        if (threadCount > MostThreads)
            throw new ArgumentException($"A pool can't have {threadCount} threads, but {MostThreads} at most.");

        m_ThreadCount = threadCount;
        m_Threads = new Thread[threadCount];
        for (var i = 0; i < threadCount; i++)
        {
            m_Threads[i] = new Thread(Run) { IsBackground = true, Name = $"{nameof(ScriptThreadPool)} {i}" };
            m_Threads[i].Start();
        }
    }

    public delegate void WaitCallback(object? state);

    /// <summary>Whether it has been ended.</summary>
    public bool m_Abort { get; private set; }

    /// <summary>Plans a call; after <see cref="Abort"/>, nothing happens.</summary>
    public void QueueUserWorkItem(WaitCallback? callBack, object? state)
    {
        lock (m_JobSyncRoot)
        {
            if (m_Abort)
                return;

            var work = m_JobWorkerPool.Get();
            (work.job, work.parameter) = (callBack, state);
            m_JobQueue.Enqueue(work);
            Monitor.Pulse(m_JobSyncRoot);
        }
    }

    /// <summary>Drops what hasn't begun, and waits for what has.</summary>
    public void Abort()
    {
        lock (m_JobSyncRoot)
        {
            m_Abort = true;
            m_JobQueue.Clear();
            Monitor.PulseAll(m_JobSyncRoot);
        }

        foreach (var thread in m_Threads)
            if (thread != Thread.CurrentThread)
                thread.Join();
    }

    private static void Clear(JobWorker work) => (work.job, work.parameter) = (null, null);

    private void Run()
    {
        while (Take(out var job, out var parameter))
        {
            if (job?.Target is ScriptReference) // scripts know one thread only
                MainThread.Post(() => CallScript(job, parameter));
            else
                Do(job, parameter);
        }
    }

    private bool Take(out WaitCallback? job, out object? parameter)
    {
        lock (m_JobSyncRoot)
        {
            while (m_JobQueue.Count == 0 && !m_Abort)
                Monitor.Wait(m_JobSyncRoot);
            if (!m_JobQueue.TryDequeue(out var work))
            {
                (job, parameter) = (null, null);
                return false;
            }

            (job, parameter) = (work.job, work.parameter);
            m_JobWorkerPool.Release(work);
            return true;
        }
    }

    /// <summary>It has waited for the main thread until now, so it is dropped like all that hasn't begun.</summary>
    private void CallScript(WaitCallback job, object? parameter)
    {
        if (!m_Abort)
            job(parameter);
    }

    private static void Do(WaitCallback? job, object? parameter)
    {
        try
        {
            job?.Invoke(parameter);
        }
        catch (Exception error)
        {
            Log.Error(error, nameof(ScriptThreadPool));
        }
    }

    public class JobWorker
    {
        public WaitCallback? job;
        public object? parameter;
    }
}
