using System.Text.Json.Nodes;
using Engine;
using Engine.Tests;
using War.Base.ApplicationMonitor;

namespace Framework.Tests;

public sealed class FrameMonitorTests : EngineTest
{
    private readonly List<string> log = [];

    public FrameMonitorTests()
    {
        FrameMonitor.Instance.SetTargetFramePerSecond(24);
        Log.Written += Note;
    }

    private static FrameMonitor Monitor => FrameMonitor.Instance;

    public override void Dispose()
    {
        Log.Written -= Note;
        base.Dispose();
    }

    [Fact]
    public void The_report_names_a_jank()
    {
        ApplicationMonitor.Instance.Available = true;
        Monitor.StartTrack();
        Play.RunFrames(10);
        Game.RunFrame(0.1f);
        var jank = Time.Frame;
        Play.RunFrames(10);
        Monitor.StopTrack();

        log.Clear();
        Monitor.DebugDetail();
        var report = JsonNode.Parse(log.Single())![0]!;
        Assert.Equal((18, 0, 1, 0), (Number("total"), Number("smallJank"), Number("jank"), Number("bigJank")));
        var slowest = report["frames"]!.AsArray().MaxBy(static frame => (double)frame!["duration"]!)!;
        Assert.Equal(jank, (int)slowest["index"]!);
        Assert.Equal(0.1, (double)slowest["duration"]!, tolerance: 0.0001);

        Monitor.DebugInfo();
        Assert.StartsWith("Last:\nFrame:18 durationAll:", log[^1]);
        Assert.Contains("\nJank:1 durationAll:0.1", log[^1]);

        int Number(string name) => (int)report[name]!;
    }

    [Theory]
    [InlineData(24, 0.07, typeof(SmallJank))]
    [InlineData(24, 0.0625, typeof(FrameBase))]
    [InlineData(24, 0.1, typeof(Jank))]
    [InlineData(24, 0.13, typeof(BigJank))]
    [InlineData(60, 0.07, typeof(BigJank))]
    public void Frames_are_graded_by_those_before_and_by_the_target(int framesPerSecond, double duration, Type grade)
    {
        const double usual = 0.03125;
        Assert.Equal(framesPerSecond, Monitor.SetTargetFramePerSecond(framesPerSecond));
        Assert.Equal(framesPerSecond, Monitor.SetTargetFramePerSecond(0));
        Monitor.StartTrack();
        for (var i = 0; i < 4; i++)
            Monitor.OnFrameUpdate(i, i * usual);
        Monitor.OnFrameUpdate(4, (3 * usual) + duration);

        Assert.IsType(grade, Monitor.LastFrameFragment!.FrameDataList[^1]);
    }

    [Fact]
    public void The_slowest_hundredth_is_known_after_500_frames()
    {
        var fragment = new FrameFragment();
        fragment.Start();
        for (var i = 1; i < 500; i++)
            fragment.Add(new FrameBase(i, 0, i <= 4 ? 0.1f : 0.02f));
        Assert.Equal(0, fragment.FrameToCaculateLowPercent1Count);

        fragment.Add(new FrameBase(500, 0, 0.1f));
        Assert.Equal((5, 10), (fragment.FrameToCaculateLowPercent1Count, fragment.FrameFPSLowPercent1));
    }

    [Fact]
    public void What_cant_be_done_now_is_refused()
    {
        Monitor.StartTrack();
        var first = Monitor.LastFrameFragment;
        Monitor.StartTrack();
        Assert.Same(first, Monitor.LastFrameFragment);
        Play.RunFrames(5);
        Assert.Equal(0, first!.FrameCount); // nobody feeds it

        log.Clear();
        Monitor.DebugInfo();
        Monitor.SetAvailable(false);
        Monitor.SetAvailable(false);
        Monitor.StartTrack();
        Monitor.SetAvailable(true);
        Monitor.StopTrack();
        Assert.Equal(
            ["is tracking and u should call stop first.", "stop", "available : False", "not available.", "available : True", "not tracking."],
            log.Select(static line => line["[FRAME]FrameMonitor ".Length..]));
    }

    [Fact]
    public void The_overlay_starts_stops_and_closes()
    {
        ApplicationMonitor.Instance.Available = true;
        Play.RunFrames(2);
        Tap("Monitor/Start");
        Assert.True(Monitor.Tracking);
        Tap("Monitor/Stop");
        Assert.False(Monitor.Tracking);

        Tap("Close");
        Assert.False(ApplicationMonitor.Instance.GUIAvailable);
        Tap("Show");
        Assert.True(ApplicationMonitor.Instance.GUIAvailable);

        void Tap(string button)
        {
            Play.Tap($"/ApplicationMonitor/Figures/Column/{button}/Content");
            Play.RunFrames(2);
        }
    }

    private void Note(LogLine line) => log.Add(line.Text);
}
