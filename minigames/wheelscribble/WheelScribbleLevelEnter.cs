using Engine;

namespace WheelScribble;

/// <summary>Tells the host how the race ended, once.</summary>
public sealed class WheelScribbleLevelEnter : Component
{
    /// <summary>Below it, the track is laid.</summary>
    public SceneObject parentObj = null!;

    private bool isOver;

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
}
