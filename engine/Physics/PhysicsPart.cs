namespace Engine;

/// <summary>A collider or joint, in a flat world or in space. The physics makes it anew when its settings change.</summary>
public abstract class PhysicsPart : Component
{
    private protected PhysicsPart()
    {
    }

    /// <summary>Has it made anew before anybody needs it.</summary>
    internal abstract void Change();

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        Change();
    }
}

/// <summary>What <see cref="Collider2D"/> and <see cref="Collider3D"/> share.</summary>
public abstract class AnyCollider : PhysicsPart
{
    private int layer;
    private bool isTrigger;

    private protected AnyCollider()
    {
    }

    [Stored]
    public bool IsTrigger
    {
        get => isTrigger;
        set => Set(ref isTrigger, value);
    }

    /// <summary>Those with which it doesn't meet, if any. Each has the other.</summary>
    internal HashSet<AnyCollider>? Ignored { get; set; }

    /// <summary>Its body, of either kind.</summary>
    internal abstract Component? Carrier { get; }

    /// <summary>Has the physics ask again whom it meets.</summary>
    internal abstract void MeetAnew();

    /// <summary>Has the physics ask again who meets whom, if the object has changed its layer.</summary>
    internal void CheckLayer()
    {
        if (layer == Object.Layer)
            return;

        layer = Object.Layer;
        MeetAnew();
    }

    private protected void NoteLayer() => layer = Object.Layer;

    private protected override void DestroyOwn()
    {
        if (Ignored == null)
            return;

        foreach (var other in Ignored)
            if (other != this)
                other.Ignored!.Remove(this);
        Ignored = null;
    }
}

/// <summary>What <see cref="Joint2D"/> and <see cref="Joint3D"/> share.</summary>
public abstract class AnyJoint : PhysicsPart
{
    /// <summary>If it has to bear more than that, it breaks: its object gets <see cref="Component.OnJointBreak2D"/> or, in space, <see cref="Component.OnJointBreak3D"/>, and it is destroyed.</summary>
    public float BreakForce = float.PositiveInfinity;

    /// <inheritdoc cref="BreakForce"/>
    public float BreakTorque = float.PositiveInfinity;

    private protected AnyJoint()
    {
    }

    internal abstract bool IsOverloaded { get; }

    internal static void BreakOverloaded<T>(List<T> joints) where T : AnyJoint
    {
        for (var i = joints.Count - 1; i >= 0; i--)
            if (i < joints.Count && joints[i].IsOverloaded)
                joints[i].Break();
    }

    private protected abstract void TellBreak(Component component);

    private void Break()
    {
        foreach (var component in Object.Audience)
            component.Run(static (component, joint) => joint.TellBreak(component), this);
        DestroyNow();
    }
}
