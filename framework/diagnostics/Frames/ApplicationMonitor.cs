using Engine;

namespace War.Base.ApplicationMonitor;

/// <summary>Tells the <see cref="FrameMonitor"/> of every frame and shows its figures, while it is available.</summary>
public class ApplicationMonitor : Component
{
    /// <summary>The number of each frame, and the real seconds since the start of the game.</summary>
    public event Action<int, double>? onFrameUpdate;

    public int fontSize = 32;

    private Overlay? overlay;
    private double secondsSinceStart;

    public static ApplicationMonitor Instance
    {
        get
        {
            if (Now.Instance != null)
                return Now.Instance;

            var holder = Scene.Find("ApplicationMonitor");
            if (holder == null)
                holder = Scene.Create("ApplicationMonitor");
            return Now.Instance = holder.GetOrAdd<ApplicationMonitor>();
        }
    }

    public bool Available { get; set; }

    /// <summary>Whether the figures are shown, and not only the button that brings them back.</summary>
    public bool GUIAvailable { get; set; } = true;

    /// <summary>Whole seconds since the beginning of the year 1.</summary>
    public static long GetUTCNowTimestamp() => DateTime.UtcNow.Ticks / TimeSpan.TicksPerSecond;

    protected override void OnCreate()
    {
        Now.Instance = this;
        secondsSinceStart = Time.RealNow;
        Scene.Keep(Object);
    }

    protected override void OnUpdate()
    {
        secondsSinceStart += Time.RealStep; // the clock itself grows coarse after some hours
        if (Available)
            onFrameUpdate?.Invoke(Time.Frame, secondsSinceStart);
        ShowFigures();
    }

    protected override void OnDestroy() => Now.Instance = null;

    private void ShowFigures()
    {
        if (Available && overlay == null)
            overlay = Scene.Create("Figures", Object).Add<Overlay>();
        if (overlay == null)
            return;

        overlay.Object.Active = Available;
        if (Available)
            overlay.Show();
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public ApplicationMonitor? Instance; }
}
