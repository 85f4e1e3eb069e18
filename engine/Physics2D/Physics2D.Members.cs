namespace Engine;

// Who takes part, and keeping them in line with their objects.
public static partial class Physics2D
{
    private static readonly List<Body2D> bodies = []; // a body stands behind those above it in the tree
    private static readonly List<Collider2D> colliders = [];
    private static readonly List<Joint2D> joints = [];
    private static readonly List<Collider2D> changedColliders = [];
    private static readonly List<Collider2D> below = [];
    private static readonly List<Joint2D> changedJoints = [];
    private static readonly List<Body2D> unweighed = [];
    private static readonly MeetingRules rules = new(Layers.Collisions2D);
    private static readonly Meetings<ContactMeeting2D> contacts = new();
    private static readonly Meetings<TriggerMeeting2D> triggers = new();

    private static bool isUnsorted;
    private static int seenMoves;

    internal static ListView<Collider2D> Colliders => new(colliders);

    internal static ListView<ContactMeeting2D> Contacts => contacts.All;

    internal static FailedMembers Failed { get; } = new();

    internal static ShapeBuilder2D Shapes { get; } = new();

    /// <summary>Lets two colliders pass through each other, or no longer.</summary>
    public static void Ignore(Collider2D a, Collider2D b, bool ignore = true) => MeetingRules.Ignore(a, b, ignore);

    public static bool IsIgnored(Collider2D a, Collider2D b) => MeetingRules.IsIgnored(a, b);

    internal static void Add(Body2D body)
    {
        World.Add(body.Solid.Body);
        body.Solid.Follow();
        bodies.Add(body);
        isUnsorted = true;
        ChangeBelow(body);
        foreach (var joint in joints)
            joint.Retry();
    }

    internal static void Remove(Body2D body)
    {
        ChangeBelow(body);
        bodies.Remove(body);
        body.Solid.IsFrozen = (false, false);
        while (body.Solid.Body.JointList is { } edge)
            ((Joint2D)edge.Joint.Tag).Release();
        World.Remove(body.Solid.Body);
    }

    internal static void Add(Collider2D collider) => colliders.Add(collider);

    internal static void Remove(Collider2D collider) => colliders.Remove(collider);

    internal static void Add(Joint2D joint) => joints.Add(joint);

    internal static void Remove(Joint2D joint) => joints.Remove(joint);

    internal static Solid2D AddStatic(Collider2D collider)
    {
        var solid = new Solid2D(collider);
        World.Add(solid.Body);
        return solid;
    }

    internal static void RemoveStatic(Solid2D solid) => World.Remove(solid.Body);

    internal static void Rebuild(Collider2D collider) => changedColliders.Add(collider);

    internal static void Rebuild(Joint2D joint) => changedJoints.Add(joint);

    internal static void Weigh(Body2D body) => unweighed.Add(body);

    /// <summary>To be called when an object has got another parent: what is on it may belong to another body now.</summary>
    internal static void CheckBodies(SceneObject moved)
    {
        if (colliders.Count + bodies.Count == 0)
            return;

        below.Clear();
        moved.Collect(below, In.AllChildren);
        foreach (var collider in below)
            collider.CheckBody();
        isUnsorted = isUnsorted || moved.Find<Body2D>(In.AllChildren) != null;
    }

    /// <summary>Brings everything in line with the objects. It costs little when nothing has moved.</summary>
    internal static void Sync()
    {
        Picture.FitNewCanvases();
        var hasMoved = seenMoves != Transform.Moves && !DrawnBodies.AreUntouched;
        var wereDrawn = hasMoved && DrawnBodies.Hide();
        if (hasMoved)
        {
            seenMoves = Transform.Moves;
            foreach (var body in bodies)
                body.Solid.Follow();
            foreach (var collider in colliders)
                collider.Follow();
            foreach (var joint in joints)
                joint.Follow();
            Failed.SwitchOff();
        }

        Build();
        if (wereDrawn)
            DrawnBodies.Show();
    }

    /// <summary>Makes what is new or has changed.</summary>
    internal static void Build()
    {
        if (isUnsorted)
            bodies.Sort(static (a, b) => (a.Object.Depth, a.InstanceId).CompareTo((b.Object.Depth, b.InstanceId)));
        isUnsorted = false;
        if (changedColliders.Count + unweighed.Count + changedJoints.Count == 0)
            return;

        var wereDrawn = DrawnBodies.Hide();
        foreach (var collider in changedColliders)
            collider.Rebuild();
        changedColliders.Clear();
        foreach (var body in unweighed)
            body.Weigh();
        unweighed.Clear();
        foreach (var joint in changedJoints)
            joint.Rebuild();
        changedJoints.Clear();
        if (wereDrawn)
            DrawnBodies.Show();
        if (Failed.SwitchOff())
            Build(); // takes out what they had in the physics
    }

    internal static void ShowBodies()
    {
        if (StepsItself) // a step that code calls has no time in between
            DrawnBodies.Show(bodies, static body => body.Solid);
    }

    private static void ChangeBelow(Body2D body)
    {
        foreach (var collider in body.Object.FindAll<Collider2D>(In.AllChildren))
            if (collider.Body == body || collider.Object.Find<Body2D>(In.Parents) == body) // not those of a nearer one
                collider.Change();
    }

    private static void ClearMembers()
    {
        bodies.Clear();
        colliders.Clear();
        joints.Clear();
        changedColliders.Clear();
        changedJoints.Clear();
        unweighed.Clear();
        Failed.Clear();
        contacts.Clear();
        triggers.Clear();
    }
}
