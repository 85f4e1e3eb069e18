using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Tells others about all kinds of contacts of its object.</summary>
public sealed class CollisionTriggerListener : Component
{
    private readonly EventTable<EventName> events = new();

    public enum EventName
    {
        CollisionEnter,
        CollisionExit,
        CollisionStay,
        CollisionEnter2D,
        CollisionExit2D,
        CollisionStay2D,
        TriggerEnter,
        TriggerExit,
        TriggerStay,
        TriggerEnter2D,
        TriggerExit2D,
        TriggerStay2D,
    }

    /// <summary>That of the object; it gets one if it has none.</summary>
    public static CollisionTriggerListener Get(SceneObject sceneObject) => sceneObject.GetOrAdd<CollisionTriggerListener>();

    public void Register<T>(EventName kind, Action<T> handler) => events.Register(kind, handler);

    public void UnRegister<T>(EventName kind, Action<T> handler) => events.UnRegister(kind, handler);

    public void Dispatch<T>(EventName kind, T value) => events.Dispatch(kind, value);

    public void RemoveAll() => events.RemoveAll();

    public void RegisterCollisionEnter(Action<Contact3D> handler) => Register(EventName.CollisionEnter, handler);

    public void UnRegisterCollisionEnter(Action<Contact3D> handler) => UnRegister(EventName.CollisionEnter, handler);

    public void RegisterCollisionExit(Action<Contact3D> handler) => Register(EventName.CollisionExit, handler);

    public void UnRegisterCollisionExit(Action<Contact3D> handler) => UnRegister(EventName.CollisionExit, handler);

    public void RegisterCollisionStay(Action<Contact3D> handler) => Register(EventName.CollisionStay, handler);

    public void UnRegisterCollisionStay(Action<Contact3D> handler) => UnRegister(EventName.CollisionStay, handler);

    public void RegisterCollisionEnter2D(Action<Contact2D> handler) => Register(EventName.CollisionEnter2D, handler);

    public void UnRegisterCollisionEnter2D(Action<Contact2D> handler) => UnRegister(EventName.CollisionEnter2D, handler);

    public void RegisterCollisionExit2D(Action<Contact2D> handler) => Register(EventName.CollisionExit2D, handler);

    public void UnRegisterCollisionExit2D(Action<Contact2D> handler) => UnRegister(EventName.CollisionExit2D, handler);

    public void RegisterCollisionStay2D(Action<Contact2D> handler) => Register(EventName.CollisionStay2D, handler);

    public void UnRegisterCollisionStay2D(Action<Contact2D> handler) => UnRegister(EventName.CollisionStay2D, handler);

    public void RegisterTriggerEnter(Action<Collider3D> handler) => Register(EventName.TriggerEnter, handler);

    public void UnRegisterTriggerEnter(Action<Collider3D> handler) => UnRegister(EventName.TriggerEnter, handler);

    public void RegisterTriggerExit(Action<Collider3D> handler) => Register(EventName.TriggerExit, handler);

    public void UnRegisterTriggerExit(Action<Collider3D> handler) => UnRegister(EventName.TriggerExit, handler);

    public void RegisterTriggerStay(Action<Collider3D> handler) => Register(EventName.TriggerStay, handler);

    public void UnRegisterTriggerStay(Action<Collider3D> handler) => UnRegister(EventName.TriggerStay, handler);

    public void RegisterTriggerEnter2D(Action<Collider2D> handler) => Register(EventName.TriggerEnter2D, handler);

    public void UnRegisterTriggerEnter2D(Action<Collider2D> handler) => UnRegister(EventName.TriggerEnter2D, handler);

    public void RegisterTriggerExit2D(Action<Collider2D> handler) => Register(EventName.TriggerExit2D, handler);

    public void UnRegisterTriggerExit2D(Action<Collider2D> handler) => UnRegister(EventName.TriggerExit2D, handler);

    public void RegisterTriggerStay2D(Action<Collider2D> handler) => Register(EventName.TriggerStay2D, handler);

    public void UnRegisterTriggerStay2D(Action<Collider2D> handler) => UnRegister(EventName.TriggerStay2D, handler);

    public void CollisionStay(Contact3D contact) => Dispatch(EventName.CollisionStay, contact);

    public void CollisionStay2D(Contact2D contact) => Dispatch(EventName.CollisionStay2D, contact);

    protected override void OnDestroy() => RemoveAll();

    protected override void OnContactBegin3D(Contact3D contact) => Dispatch(EventName.CollisionEnter, contact);

    protected override void OnContactEnd3D(Contact3D contact) => Dispatch(EventName.CollisionExit, contact);

    protected override void OnContactStay3D(Contact3D contact) => Dispatch(EventName.CollisionStay, contact);

    protected override void OnContactBegin2D(Contact2D contact) => Dispatch(EventName.CollisionEnter2D, contact);

    protected override void OnContactEnd2D(Contact2D contact) => Dispatch(EventName.CollisionExit2D, contact);

    protected override void OnContactStay2D(Contact2D contact) => Dispatch(EventName.CollisionStay2D, contact);

    protected override void OnTriggerBegin3D(Collider3D other) => Dispatch(EventName.TriggerEnter, other);

    protected override void OnTriggerEnd3D(Collider3D other) => Dispatch(EventName.TriggerExit, other);

    protected override void OnTriggerStay3D(Collider3D other) => Dispatch(EventName.TriggerStay, other);

    protected override void OnTriggerBegin2D(Collider2D other) => Dispatch(EventName.TriggerEnter2D, other);

    protected override void OnTriggerEnd2D(Collider2D other) => Dispatch(EventName.TriggerExit2D, other);

    protected override void OnTriggerStay2D(Collider2D other) => Dispatch(EventName.TriggerStay2D, other);
}
