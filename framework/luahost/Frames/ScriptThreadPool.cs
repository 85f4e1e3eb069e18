using Engine;
using Scripting;

namespace War.Common;

/// <summary>Works beside the frame, in the order in which it was asked to. What a script gives it runs on the main thread.</summary>
public class ScriptThreadPool
{
    private readonly Queue<JobWorker> jobs = []; // also the lock, on which idle threads wait
    private readonly Thread[] threads;

    public ScriptThreadPool(int threadCount)
    {
        threads = new Thread[threadCount];
        for (var i = 0; i < threadCount; i++)
        {
            threads[i] = new Thread(Run) { IsBackground = true, Name = $"{nameof(ScriptThreadPool)} {i}" };
            threads[i].Start();
        }
    }

    public delegate void WaitCallback(object? state);

    public int m_ThreadCount => threads.Length;

    /// <summary>Whether it has been ended.</summary>
    public bool m_Abort { get; private set; }

    /// <summary>Plans a call; after <see cref="Abort"/>, nothing happens.</summary>
    public void QueueUserWorkItem(WaitCallback? callBack, object? state)
    {
        lock (jobs)
        {
            if (m_Abort)
                return;

            jobs.Enqueue(new JobWorker(callBack, state));
            Monitor.Pulse(jobs);
        }
    }

    /// <summary>Drops what hasn't begun, and waits for what has.</summary>
    public void Abort()
    {
        lock (jobs)
        {
            m_Abort = true;
            jobs.Clear();
            Monitor.PulseAll(jobs);
        }

        foreach (var thread in threads)
            if (thread != Thread.CurrentThread)
                thread.Join();
    }

    private void Run()
    {
        while (Take(out var work))
        {
            if (work.job?.Target is ScriptReference) // scripts know one thread only
                MainThread.Post(() => work.job(work.parameter));
            else
                Do(work);
        }
    }

    private bool Take(out JobWorker work)
    {
        lock (jobs)
        {
            while (jobs.Count == 0 && !m_Abort)
                Monitor.Wait(jobs);
            return jobs.TryDequeue(out work);
        }
    }

    private static void Do(JobWorker work)
    {
        try
        {
            work.job?.Invoke(work.parameter);
        }
        catch (Exception error)
        {
            Log.Error(error, nameof(ScriptThreadPool));
        }
    }

    public readonly record struct JobWorker(WaitCallback? job, object? parameter);
}
