using Engine;
using Vesk.MiniGameBase;

namespace WheelScribble;

/// <summary>Tells the host how the race ended, once.</summary>
public sealed class WheelScribbleLevelEnter : Component
{
    /// <summary>Below it, the track is laid.</summary>
    public SceneObject parentObj = null!;

    private bool isOver;

    /// <summary>What the first race teaches, for hosts that tell it themselves. The slate has its own words.</summary>
    public static string guideHint_1 { get => Statics<Hints>.Now.First; set => Statics<Hints>.Now.First = value; }

    /// <summary>The same for the second.</summary>
    public static string guideHint_2 { get => Statics<Hints>.Now.Second; set => Statics<Hints>.Now.Second = value; }

    public void GameSuccess() => End(WheelScribbleEnter.Instance.Success);

    public void GameFail()
    {
        Log.Info("游戏失败***");
        End(WheelScribbleEnter.Instance.Fail);
    }

    private void End(Action result)
    {
        if (isOver)
            return;

        isOver = true;
        result();
    }

    [OutlivesGame]
    private sealed class Hints
    {
        public string First = "勾画车轮通关";
        public string Second = "勾画车轮使车适应不同地形";
    }
}
