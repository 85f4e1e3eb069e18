using Engine;

namespace WexoShadowTrick;

public static class DelayExtend
{
    /// <summary>Calls once, after some seconds, unless the owner is gone by then.</summary>
    /// <param name="dontTriggerAfterGameOver">Whether it is dropped when the level has been decided meanwhile.</param>
    public static void NewDelay(this SceneObject owner, float seconds, Action action, bool dontTriggerAfterGameOver) =>
        owner.Add<DelayEventHandler>().Delay(seconds, action, dontTriggerAfterGameOver);
}

/// <summary>Counts down to one call, and goes.</summary>
public sealed class DelayEventHandler : Component
{
    private float left;
    private Action? handler;
    private bool endsWithGame;

    public void Delay(float seconds, Action handler, bool dontTriggerAfterGameOver)
    {
        if (seconds > 0)
            (left, this.handler, endsWithGame) = (seconds, handler, dontTriggerAfterGameOver);
    }

    protected override void OnUpdate()
    {
        if (handler == null || (left -= Time.Step) > 0)
            return;

        var call = handler;
        handler = null;
        Destroy();
        if (!endsWithGame || !GameManager.Instance.IsGameOver())
            call();
    }
}
