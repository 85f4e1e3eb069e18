using Engine;
using War.Base.ApplicationMonitor;

namespace Showcase.Diagnostics;

/// <summary>Holds up a frame now and then, while the frame monitor looks on.</summary>
public sealed class Stutter : Component
{
    public float Interval = 0.4f;
    public int HoldMs = 140;

    protected override void OnStart()
    {
        ApplicationMonitor.Instance.Available = true;
        FrameMonitor.Instance.SetTargetFramePerSecond(60);
        FrameMonitor.Instance.StartTrack();
        CallRepeatedly(nameof(Hold), Interval, Interval);
    }

    protected override void OnDestroy() => FrameMonitor.Instance.StopTrack();

    private void Hold() => Thread.Sleep(HoldMs);
}
