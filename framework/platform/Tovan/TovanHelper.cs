using Engine;

/// <summary>Runs what the platform calls back on the main thread, in the next frame.</summary>
public sealed class TovanHelper : Component
{
    private readonly List<Action> running = [];

    private static State Now => Statics<State>.Now;

    public static void CreateObject()
    {
        if (Now.Instance == null)
            Now.Instance = Scene.Create(nameof(TovanHelper)).Add<TovanHelper>();
    }

    /// <summary>May be called on any thread. Without a <see cref="CreateObject"/> before, nothing happens.</summary>
    public static void RunOnGameThread(Action? task)
    {
        if (task == null || Now.Instance == null)
            return;

        lock (Now.Tasks)
            Now.Tasks.Add(task);
    }

    protected override void OnCreate() => Scene.Keep(Object);

    protected override void OnUpdate()
    {
        var tasks = Now.Tasks;
        lock (tasks)
        {
            if (tasks.Count == 0)
                return;

            running.AddRange(tasks);
            tasks.Clear();
        }

        foreach (var task in running)
        {
            try
            {
                task();
            }
            catch (Exception error) // one callback must not cost the others
            {
                Log.Warning("Failed to invoke callback: " + error.Message);
            }
        }

        running.Clear();
    }

    protected override void OnDisable()
    {
        if (Now.Instance == this)
            Now.Instance = null;
    }

    private sealed class State
    {
        public readonly List<Action> Tasks = [];
        public TovanHelper? Instance;
    }
}
