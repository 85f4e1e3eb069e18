using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace Vesk.MergeDinosaur;

/// <summary>Hands on what the attack clips of its object say.</summary>
public sealed class AnimatorEventListener : Component
{
    private readonly EventTable<EventName> events = new();

    public enum EventName
    {
        AttackReady,
        AttackBegin,
        AttackDone,
        EndFirePush,
        AttackMiddle,
    }

    /// <summary>That of the object; it gets one if it has none.</summary>
    public static AnimatorEventListener Get(SceneObject sceneObject) => sceneObject.GetOrAdd<AnimatorEventListener>();

    public void Register<T>(EventName name, Action<T> handler) => events.Register(name, handler);

    public void UnRegister<T>(EventName name, Action<T> handler) => events.UnRegister(name, handler);

    public void Dispatch<T>(EventName name, T value) => events.Dispatch(name, value);

    public void RemoveAll() => events.RemoveAll();

    public void RegisterAttackReady(Action<string> handler) => Register(EventName.AttackReady, handler);

    public void UnRegisterAttackReady(Action<string> handler) => UnRegister(EventName.AttackReady, handler);

    public void RegisterAttackBegin(Action<string> handler) => Register(EventName.AttackBegin, handler);

    public void UnRegisterAttackBegin(Action<string> handler) => UnRegister(EventName.AttackBegin, handler);

    public void RegisterAttackDone(Action<string> handler) => Register(EventName.AttackDone, handler);

    public void UnRegisterAttackDone(Action<string> handler) => UnRegister(EventName.AttackDone, handler);

    public void RegisterEndFirePush(Action<string> handler) => Register(EventName.EndFirePush, handler);

    public void UnRegisterEndFirePush(Action<string> handler) => UnRegister(EventName.EndFirePush, handler);

    public void RegisterAttackMiddle(Action<string> handler) => Register(EventName.AttackMiddle, handler);

    public void UnRegisterAttackMiddle(Action<string> handler) => UnRegister(EventName.AttackMiddle, handler);

    // The clips call these.
    public void AttackReady(string value) => Dispatch(EventName.AttackReady, value);

    public void AttackBegin(string value) => Dispatch(EventName.AttackBegin, value);

    public void AttackDone(string value) => Dispatch(EventName.AttackDone, value);

    public void EndFirePush(string value) => Dispatch(EventName.EndFirePush, value);

    public void AttackMiddle(string value) => Dispatch(EventName.AttackMiddle, value);

    protected override void OnDestroy() => RemoveAll();
}

/// <summary>Walks straight to a place.</summary>
public sealed class Agent : Component
{
    public float Speed = 3.5f;

    [NotStored]
    public bool IsStopped;

    [NotStored]
    public Vector3? Destination;

    protected override void OnUpdate()
    {
        if (IsStopped || Destination is not { } goal)
            return;

        var way = goal - Transform.Position;
        var step = Speed * Time.Step;
        Transform.Position = way.Length() <= step ? goal : Transform.Position + (Vector3.Normalize(way) * step);
    }
}

/// <summary>What the scripts need of a dinosaur.</summary>
public sealed class ItemContain : Component
{
    public SceneObject? item_obj;
    public SoundClip[] soundclipArr = [];

    [NotStored]
    public Agent? agent;

    public void StopAgent(bool isStop)
    {
        if (agent != null)
            agent.IsStopped = isStop;
    }

    protected override void OnStart() => agent = Object.Find<Agent>();
}
