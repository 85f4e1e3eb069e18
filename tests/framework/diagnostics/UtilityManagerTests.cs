using Engine;
using Engine.Tests;
using Utility;
using War.Base;

namespace Framework.Tests.Common;

public class UtilityManagerTests : EngineTest
{
    private readonly UtilityManager manager;

    public UtilityManagerTests() => manager = Scene.Create("Main").Add<UtilityManager>();

    [Fact]
    public void The_frame_rate_is_told_twice_a_second()
    {
        var calls = 0;
        void Count() => calls++;
        manager.RegisterFPSListener(Count);
        manager.RegisterFPSListener(Count);

        Play.Run(1.1f);
        Assert.Equal(4, calls);
        Assert.InRange(manager.CurrentFps, 58, 62);

        manager.UnRegisterFPSListener(Count);
        Play.Run(0.5f);
        Assert.Equal(5, calls);
    }

    [Fact]
    public void Frame_rates_are_collected_until_they_are_cleaned()
    {
        var counter = Scene.Create("Counter").Add<FPSCounter>();
        Play.Run(1.1f);
        var (count, total) = (counter.GetFpsCount(), counter.GetTotalFps());
        Assert.Equal(2, count);
        Assert.InRange(total, counter.GetMinFps() * 2, counter.GetMaxFps() * 2);

        counter.Clean();
        Assert.Equal(0, counter.GetMinFps() + counter.GetMaxFps() + counter.GetFpsCount());
        Play.Run(0.5f);
        Assert.Equal((counter.currentFps, counter.currentFps), (counter.GetMinFps(), counter.GetMaxFps()));
    }

    [Theory]
    [InlineData(45, 45)]
    [InlineData(10, 30)]
    [InlineData(-1, 30)]
    public void The_game_rests_in_the_background(int before, int after)
    {
        Time.TargetFrameRate = before;
        Input.Post(new InputEvent(InputKind.Paused));
        Play.RunFrames();
        Assert.Equal((2, true), (Time.TargetFrameRate, LogDebug.Instance.isPaused));

        Input.Post(new InputEvent(InputKind.Resumed));
        Play.RunFrames();
        Assert.Equal((after, false), (Time.TargetFrameRate, LogDebug.Instance.isPaused));
    }

    [Fact]
    public void Components_are_switched_by_their_class()
    {
        var (first, second) = (manager.Add<FPSCounter>(), manager.Add<FPSCounter>());
        var other = manager.Add<SlowCounter>();
        foreach (var component in (Component[])[first, first, second, other])
            manager.AddComponent(component);

        manager.EnableComponentType(typeof(FPSCounter), false);
        Assert.Equal((false, false, true), (first.Enabled, second.Enabled, other.Enabled));
        Assert.Equal((false, true), (manager.OnEnabledComponent(first, true), manager.OnEnabledComponent(other, true)));

        manager.RemoveComponent(second);
        manager.EnableComponentType(typeof(FPSCounter), true);
        Assert.Equal((true, false), (first.Enabled, second.Enabled));
        Assert.True(manager.OnEnabledComponent(first, true));
        Assert.False(manager.OnEnabledComponent(first, false));
    }

    [Fact]
    public void Low_memory_is_told_once_to_each()
    {
        var calls = 0;
        void Count() => calls++;
        UtilityManager.RegisterLowMemory(Count);
        UtilityManager.RegisterLowMemory(Count);
        War.Script.Utility.CallLowMemory();
        Assert.Equal(1, calls);

        UtilityManager.UnregisterLowMemory(Count);
        War.Script.Utility.CallLowMemory();
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_second_manager_is_refused_and_the_first_keeps_the_log()
    {
        LogDebug.Instance.EnableLogFile = true;
        var log = LogDebug.Instance;
        Scene.Create("Second").Add<UtilityManager>();
        Play.RunFrames(2);
        Assert.Contains("已经存在UtilityManager组件，节点名:Main", Play.Errors);
        Assert.Equal(manager, UtilityManager.GetInstance());
        Assert.Same(log, LogDebug.Instance);

        Log.Info("a line for the file");
        manager.Object.DestroyNow();
        Assert.Null(UtilityManager.GetInstance());
        Assert.Contains("a line for the file", File.ReadAllText(Directory.GetFiles(log.GetLogFileRootPath())[0]));
    }

    private sealed class SlowCounter : FPSCounter;
}
