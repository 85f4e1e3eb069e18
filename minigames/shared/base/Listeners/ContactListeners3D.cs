using Engine;

namespace Vesk.MiniGameBase;

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class CollisionEnterListener : ContactListener<CollisionEnterListener, Contact3D>
{
    protected override void OnContactBegin3D(Contact3D contact) => Tell(contact);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class CollisionExitListener : ContactListener<CollisionExitListener, Contact3D>
{
    protected override void OnContactEnd3D(Contact3D contact) => Tell(contact);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class CollisionStayListener : ContactListener<CollisionStayListener, Contact3D>
{
    protected override void OnContactStay3D(Contact3D contact) => Tell(contact);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class TriggerEnterListener : ContactListener<TriggerEnterListener, Collider3D>
{
    protected override void OnTriggerBegin3D(Collider3D other) => Tell(other);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class TriggerExitListener : ContactListener<TriggerExitListener, Collider3D>
{
    protected override void OnTriggerEnd3D(Collider3D other) => Tell(other);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class TriggerStayListener : ContactListener<TriggerStayListener, Collider3D>
{
    protected override void OnTriggerStay3D(Collider3D other) => Tell(other);
}
