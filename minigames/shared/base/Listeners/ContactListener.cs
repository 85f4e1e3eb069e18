using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Tells others about one kind of contact of its object.</summary>
public abstract class ContactListener<TListener, T> : Component where TListener : ContactListener<TListener, T>, new()
{
    private Action<T>? events;

    /// <summary>That of the object; it gets one if it has none.</summary>
    public static TListener Get(SceneObject sceneObject) => sceneObject.GetOrAdd<TListener>();

    public void Register(Action<T> handler) => s_Register(handler);

    public void s_Register(Action<T> handler) => events += handler;

    public void UnRegister(Action<T> handler) => s_UnRegister(handler);

    public void s_UnRegister(Action<T> handler) => events -= handler;

    protected override void OnDestroy() => events = null;

    private protected void Tell(T value) => events?.Invoke(value);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class CollisionEnter2DListener : ContactListener<CollisionEnter2DListener, Contact2D>
{
    protected override void OnContactBegin2D(Contact2D contact) => Tell(contact);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class CollisionExit2DListener : ContactListener<CollisionExit2DListener, Contact2D>
{
    protected override void OnContactEnd2D(Contact2D contact) => Tell(contact);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class CollisionStay2DListener : ContactListener<CollisionStay2DListener, Contact2D>
{
    protected override void OnContactStay2D(Contact2D contact) => Tell(contact);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class TriggerEnter2DListener : ContactListener<TriggerEnter2DListener, Collider2D>
{
    protected override void OnTriggerBegin2D(Collider2D other) => Tell(other);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class TriggerExit2DListener : ContactListener<TriggerExit2DListener, Collider2D>
{
    protected override void OnTriggerEnd2D(Collider2D other) => Tell(other);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class TriggerStay2DListener : ContactListener<TriggerStay2DListener, Collider2D>
{
    protected override void OnTriggerStay2D(Collider2D other) => Tell(other);
}
