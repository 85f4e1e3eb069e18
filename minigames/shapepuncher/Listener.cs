using Engine;

namespace ShapePuncher;

/// <summary>Hears what <see cref="Send"/> tells, as long as it exists.</summary>
public abstract class Listener : Component
{
    protected abstract (SendType Type, BroadcastCallBack Handler)[] Handlers { get; }

    protected override void OnCreate()
    {
        foreach (var (type, handler) in Handlers)
            Send.RegisterMsg(type, handler);
    }

    protected override void OnDestroy()
    {
        foreach (var (type, handler) in Handlers)
            Send.UnregisterMsg(type, handler);
    }
}
