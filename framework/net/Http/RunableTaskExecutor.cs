using System.Diagnostics;
using Engine;

namespace War.Base;

/// <summary>Runs routines of which each step takes a frame, whatever it waits for. If there are many, they take turns.</summary>
public sealed class RunableTaskExecutor : Component, IRunnableTaskExecutor
{
    private const string Name = nameof(RunableTaskExecutor);

    private readonly List<IEnumerator<Wait>> routines = [];
    private int mostSteps = 10; // in a frame
    private int next;

    public static RunableTaskExecutor instance
    {
        get
        {
            Initialize();
            return Now.Only!;
        }
    }

    private static State Now => Statics<State>.Now;

    public static void Initialize()
    {
        if (Now.Only != null)
            return;

        var holder = Scene.Find(Name);
        if (holder == null)
            holder = Scene.Create(Name);
        Now.Only = holder.GetOrAdd<RunableTaskExecutor>();
        Scene.Keep(holder);
    }

    public void AddTask(IRunnableTask task) => routines.Add(task.OnExcute());

    public void SetMaxConcurrent(int v) => mostSteps = v;

    protected override void OnCreate()
    {
        if (Now.Only == null)
            Now.Only = this;
        Singleton<CHttp>.Instance.Create(this);
    }

    protected override void OnUpdate()
    {
        StringEx.frameCount = Time.Frame;
        StringEx.secondsSinceStart = Time.RealNow;
        var begun = Stopwatch.GetTimestamp();
        for (var left = Math.Min(mostSteps, routines.Count); left > 0 && Share.IsLeft(begun); left--)
        {
            if (next >= routines.Count)
                next = 0;
            if (GoesOn(routines[next]))
                next++;
            else
                routines.RemoveAt(next);
        }
    }

    private static bool GoesOn(IEnumerator<Wait> routine)
    {
        try
        {
            return routine.MoveNext();
        }
        catch (Exception error)
        {
            Log.Error(error, "a request");
            return false;
        }
    }

    private sealed class State
    {
        public RunableTaskExecutor? Only;
    }
}
