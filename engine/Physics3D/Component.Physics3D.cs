namespace Engine;

// What happens to an object's 3D colliders, or to those that belong to its body. Both sides hear it, in every step of the
// physics, disabled components too. Bodies may be changed, moved and destroyed here.
public abstract partial class Component
{
    protected internal virtual void OnContactBegin3D(Contact3D contact)
    {
    }

    /// <summary>In each step after the first, for resting bodies too.</summary>
    protected internal virtual void OnContactStay3D(Contact3D contact)
    {
    }

    protected internal virtual void OnContactEnd3D(Contact3D contact)
    {
    }

    /// <summary>One of the two colliders is a trigger.</summary>
    protected internal virtual void OnTriggerBegin3D(Collider3D other)
    {
    }

    /// <inheritdoc cref="OnContactStay3D"/>
    protected internal virtual void OnTriggerStay3D(Collider3D other)
    {
    }

    protected internal virtual void OnTriggerEnd3D(Collider3D other)
    {
    }

    /// <inheritdoc cref="OnJointBreak2D"/>
    protected internal virtual void OnJointBreak3D(Joint3D joint)
    {
    }
}
