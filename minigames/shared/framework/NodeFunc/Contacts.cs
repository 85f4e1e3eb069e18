using Engine;
using Vesk.MiniGameBase;

namespace BraskG.NodeFunc;

// Each tells whoever has added a callback what happens to its object.

/// <summary>What the relays have in common: one callback that takes the argument, and one that can read it here.</summary>
public abstract class BraskFunc<T> : Component where T : class
{
    /// <summary>What the last callback without an argument was about.</summary>
    public T? other { get; private set; }

    protected void Tell(T argument, Action<T>? typed, Action? plain)
    {
        typed?.Invoke(argument);
        if (plain == null)
            return;

        other = argument;
        plain();
    }
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnCollideEnter : BraskFunc<Contact3D>
{
    public Action<Contact3D>? onCollideEnter;
    public Action? onCollideEnter2;

    protected override void OnContactBegin3D(Contact3D contact) => Tell(contact, onCollideEnter, onCollideEnter2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnCollideStay : BraskFunc<Contact3D>
{
    public Action<Contact3D>? onCollideStay;
    public Action? onCollideStay2;

    protected override void OnContactStay3D(Contact3D contact) => Tell(contact, onCollideStay, onCollideStay2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnCollideExit : BraskFunc<Contact3D>
{
    public Action<Contact3D>? onCollideExit;
    public Action? onCollideExit2;

    protected override void OnContactEnd3D(Contact3D contact) => Tell(contact, onCollideExit, onCollideExit2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnTriggerEnter : BraskFunc<Collider3D>
{
    public Action<Collider3D>? onTriggerEnter;
    public Action? onTriggerEnter2;

    protected override void OnTriggerBegin3D(Collider3D other) => Tell(other, onTriggerEnter, onTriggerEnter2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnTriggerStay : BraskFunc<Collider3D>
{
    public Action<Collider3D>? onTriggerStay;
    public Action? onTriggerStay2;

    protected override void OnTriggerStay3D(Collider3D other) => Tell(other, onTriggerStay, onTriggerStay2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnTriggerExit : BraskFunc<Collider3D>
{
    public Action<Collider3D>? onTriggerExit;
    public Action? onTriggerExit2;

    protected override void OnTriggerEnd3D(Collider3D other) => Tell(other, onTriggerExit, onTriggerExit2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnCollideEnter2D : BraskFunc<Contact2D>
{
    public Action<Contact2D>? onCollideEnter;
    public Action? onCollideEnter2;

    protected override void OnContactBegin2D(Contact2D contact) => Tell(contact, onCollideEnter, onCollideEnter2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnCollideStay2D : BraskFunc<Contact2D>
{
    public Action<Contact2D>? onCollideStay;
    public Action? onCollideStay2;

    protected override void OnContactStay2D(Contact2D contact) => Tell(contact, onCollideStay, onCollideStay2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnCollideExit2D : BraskFunc<Contact2D>
{
    public Action<Contact2D>? onCollideExit;
    public Action? onCollideExit2;

    protected override void OnContactEnd2D(Contact2D contact) => Tell(contact, onCollideExit, onCollideExit2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnTriggerEnter2D : BraskFunc<Collider2D>
{
    public Action<Collider2D>? onTriggerEnter;
    public Action? onTriggerEnter2;

    protected override void OnTriggerBegin2D(Collider2D other) => Tell(other, onTriggerEnter, onTriggerEnter2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnTriggerStay2D : BraskFunc<Collider2D>
{
    public Action<Collider2D>? onTriggerStay;
    public Action? onTriggerStay2;

    protected override void OnTriggerStay2D(Collider2D other) => Tell(other, onTriggerStay, onTriggerStay2);
}

[Obsolete(OldNames.UseListener, DiagnosticId = OldNames.Relays)]
public sealed class BraskFunc_OnTriggerExit2D : BraskFunc<Collider2D>
{
    public Action<Collider2D>? onTriggerExit;
    public Action? onTriggerExit2;

    protected override void OnTriggerEnd2D(Collider2D other) => Tell(other, onTriggerExit, onTriggerExit2);
}
