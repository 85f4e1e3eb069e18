using System.Numerics;
using Engine;
using Engine.Tests;
using War.Base;

namespace Framework.Tests;

public sealed class InputMonitorTests : EngineTest
{
    private readonly List<string> calls = [];

    [Theory]
    [InlineData(0.1f, "123", true)]
    [InlineData(0.1f, "1323", true)] // a wrong tap does no harm
    [InlineData(0.1f, "132", false)]
    [InlineData(1.5f, "123", false)]
    [InlineData(1.5f, "1123", false)] // a late tap isn't a first one
    public void Taps_on_the_thirds_of_the_screen_open_it(float pause, string taps, bool opens)
    {
        var secret = new DebugSecret([1, 2, 3]);
        foreach (var tap in taps)
        {
            Press(tap - '0');
            secret.Check();
            Play.Release();
            Play.Run(pause);
        }

        Assert.Equal(opens, secret.Check());
        secret.Reset();
        Assert.False(secret.IsChecked());
    }

    [Fact]
    public void A_monitor_is_called_once_and_may_go_then()
    {
        var monitors = InputMonitorMgr.Instance;
        monitors.AddInputMonitor("plain", () => Call("plain"), [2, 2], isGestureDone: false, isTouch: false);
        monitors.AddInputMonitor("second", () => Call("second"), [2], isGestureDone: false, isTouch: false);
        Assert.Throws<ArgumentException>(() => monitors.AddInputMonitor("plain", () => { }, [1], false, false));
        Tap(2);
        Play.RunFrames(2);
        Tap(2);
        Play.RunFrames(5);
        Assert.Equal(["second", "plain"], calls);

        void Call(string name)
        {
            calls.Add(name);
            monitors.RemoveInputMonitor(name);
        }
    }

    [Fact]
    public void A_circle_after_the_taps_calls_all_who_wait_for_it()
    {
        var monitors = InputMonitorMgr.Instance;
        monitors.AddInputMonitor("circle", () => calls.Add("circle"), [2], isGestureDone: true, isTouch: false);
        monitors.AddInputMonitor("second", () => calls.Add("second"), [2], isGestureDone: true, isTouch: false);
        Tap(2);
        Stroke(static part => new Vector2(600 * part, 0));
        Stroke(static part => new Vector2(300 * MathF.Abs(MathF.Sin(part * 12)), 0));
        Assert.Empty(calls);

        Stroke(static part => 200 * new Vector2(MathF.Cos(part * MathF.Tau), MathF.Sin(part * MathF.Tau)));
        Assert.Equal(["circle", "second"], calls);
    }

    private void Tap(int region)
    {
        Press(region);
        Play.Release();
    }

    private void Press(int region) => Play.Press(new Vector2((region - 0.5f) / 3 * Screen.Width, 500));

    private void Stroke(Func<float, Vector2> path)
    {
        var from = new Vector2(60, 640) + (path(0).X > 0 ? new Vector2(300, 0) : Vector2.Zero);
        Play.Press(from + path(0));
        for (var i = 1; i <= 40; i++)
            Play.MoveTo(from + path(i / 40f));
        Play.Release();
    }
}
