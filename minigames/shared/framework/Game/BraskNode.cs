using Engine;

namespace BraskG;

/// <summary>A component that may subscribe to the events of its game.</summary>
public abstract class BraskNode<TGame> : Component, IEventSuber where TGame : BraskGame<TGame>
{
    public bool isEventSuber { get; set; }

    public int GetSuberId() => InstanceId;

    /// <summary>Names the object after this class.</summary>
    public virtual void SyncName() => Object.Name = GetType().Name;

    /// <summary>Leaves all events: whoever overrides this calls it.</summary>
    protected override void OnDestroy()
    {
        if (isEventSuber)
            BraskGame<TGame>.UnSubAll(this);
    }
}

/// <summary>One that isn't ready at once.</summary>
public abstract class BraskNodeAsync<TGame> : BraskNode<TGame>, IBraskAsync where TGame : BraskGame<TGame>
{
    public event Action? onAsyncInited;

    public bool isAsyncInited { get; set; }

    /// <summary>Whether callbacks have to wait for it.</summary>
    private protected virtual bool IsAwaited => !isAsyncInited;

    public virtual void SetAysncInitBool(bool bo)
    {
        isAsyncInited = bo;
        if (bo)
            CallBack();
    }

    /// <summary>Calls back once, when it is ready: at once if it is.</summary>
    public void RegisterOnAsyncInited(Action a)
    {
        onAsyncInited += a;
        if (!IsAwaited)
            CallBack();
    }

    private void CallBack()
    {
        var callbacks = onAsyncInited;
        onAsyncInited = null;
        callbacks?.Invoke();
    }
}
