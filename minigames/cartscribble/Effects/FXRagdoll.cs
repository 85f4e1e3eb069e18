using Engine;

namespace CartScribble;

/// <summary>Something built of bodies that stands as if it were one, until it is let go and falls to pieces.</summary>
public sealed class FXRagdoll : Component
{
    /// <summary>All bodies below it belong to it.</summary>
    public SceneObject? rigRoot;
    public List<Body3D> rigidbodies = [];

    /// <summary>Parts that come off. Those behind one that is gone already stay.</summary>
    public List<SceneObject> detachableObjects = [];

    public bool enableRagdoll;

    public bool EnableRagdoll
    {
        get => enableRagdoll;
        set
        {
            if (enableRagdoll == value)
                return;

            enableRagdoll = value;
            Apply();
            if (value)
                Detach();
            else
                detachableObjects.ForEach(static part => part.Active = true);
        }
    }

    protected override void OnCreate()
    {
        FindObjects();
        Apply();
    }

    private void FindObjects()
    {
        if (rigRoot != null)
            rigidbodies = rigRoot.FindAll<Body3D>(In.AllChildren);
    }

    private void Apply()
    {
        foreach (var body in rigidbodies)
            body.Type = enableRagdoll ? BodyType.Dynamic : BodyType.Kinematic;
    }

    private void Detach()
    {
        foreach (var part in detachableObjects)
        {
            if (!part.Active)
                break;

            var copy = Scene.Create(part, part.Transform.Position, part.Transform.Rotation, Object.Parent);
            copy.Get<Body3D>().Type = BodyType.Dynamic;
            part.Active = false;
        }
    }
}
