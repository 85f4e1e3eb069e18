namespace Engine;

// What happens to an object's 2D colliders, or to those that belong to its body. Both sides hear it, in every step of the
// physics, disabled components too. Bodies may be changed, moved and destroyed here.
public abstract partial class Component
{
    protected internal virtual void OnContactBegin2D(Contact2D contact)
    {
    }

    /// <summary>In each step after the first, for resting bodies too.</summary>
    protected internal virtual void OnContactStay2D(Contact2D contact)
    {
    }

    protected internal virtual void OnContactEnd2D(Contact2D contact)
    {
    }

    /// <summary>One of the two colliders is a trigger.</summary>
    protected internal virtual void OnTriggerBegin2D(Collider2D other)
    {
    }

    /// <inheritdoc cref="OnContactStay2D"/>
    protected internal virtual void OnTriggerStay2D(Collider2D other)
    {
    }

    protected internal virtual void OnTriggerEnd2D(Collider2D other)
    {
    }

    /// <summary>A joint of this object has given way; it is destroyed after this.</summary>
    protected internal virtual void OnJointBreak2D(Joint2D joint)
    {
    }
}
