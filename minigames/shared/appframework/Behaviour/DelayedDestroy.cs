using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;

/// <summary>Gives its object back to the pool after a while.</summary>
public sealed class DelayedDestroy : PoolBehaviour
{
    public bool bWhenStart;
    public float destroyDelay = 2.5f;

    private Tween? running;

    /// <summary>Does nothing while it counts already.</summary>
    public void DelayDestroy(float seconds)
    {
        if (running is { IsDone: false })
            return;

        destroyDelay = seconds;
        running = Tweens.CallLater(seconds, () => TemplatePoolManager.Instance.Recycle(Object)).For(this);
    }

    public void StopDestroy()
    {
        running?.Kill();
        running = null;
    }

    public override void OnSpawnFromPool()
    {
        if (bWhenStart)
            DelayDestroy(destroyDelay);
    }

    /// <summary>The first time, it doesn't come out of the pool.</summary>
    protected override void OnStart() => OnSpawnFromPool();

    /// <summary>It may have come back already, and its next use has a time of its own.</summary>
    protected override void OnDisable() => StopDestroy();
}
