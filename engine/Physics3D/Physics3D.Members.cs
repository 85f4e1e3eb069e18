using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Engine;

// Who takes part, and keeping them in line with their objects.
public static partial class Physics3D
{
    private static readonly List<Body3D> bodies = []; // a body stands behind those above it in the tree
    private static readonly List<Collider3D> colliders = [];
    private static readonly List<MeshCollider3D> meshes = [];
    private static readonly List<Joint3D> joints = [];
    private static readonly List<RopeSolver> ropes = [];
    private static readonly List<Collider3D> changedColliders = [];
    private static readonly List<Collider3D> below = [];
    private static readonly List<Joint3D> changedJoints = [];
    private static readonly List<Body3D> unweighed = [];
    private static readonly Dictionary<ulong, (RigidBodyShape Shape, Collider3D Owner)> owners = [];
    private static readonly MeetingRules rules = new(Layers.Collisions3D);
    private static readonly Dictionary<(int, int), int> joinedPairs = []; // bodies that pass through each other, and by how many joints
    private static readonly Meetings<ContactMeeting3D> contacts = new();
    private static readonly Meetings<TriggerMeeting3D> triggers = new();

    private static bool isUnsorted;
    private static int seenMoves;

    internal static ListView<ContactMeeting3D> Contacts => contacts.All;

    internal static FailedMembers Failed { get; } = new();

    internal static ShapeBuilder3D Shapes { get; } = new();

    /// <inheritdoc cref="Physics2D.Ignore"/>
    public static void Ignore(Collider3D a, Collider3D b, bool ignore = true) => MeetingRules.Ignore(a, b, ignore);

    public static bool IsIgnored(Collider3D a, Collider3D b) => MeetingRules.IsIgnored(a, b);

    internal static void Add(Body3D body)
    {
        body.Solid.Follow();
        bodies.Add(body);
        isUnsorted = true;
        ChangeBelow(body);
        foreach (var joint in joints)
            joint.Retry();
    }

    internal static void Remove(Body3D body)
    {
        ChangeBelow(body);
        bodies.Remove(body);
        body.Solid.WakeAround();
        foreach (var joint in joints)
            if (joint.Holds(body.Solid))
                joint.Release();
        World.Remove(body.Solid.Body);
    }

    internal static void Add(Collider3D collider)
    {
        colliders.Add(collider);
        if (collider is MeshCollider3D mesh)
            meshes.Add(mesh);
    }

    internal static void Remove(Collider3D collider)
    {
        colliders.Remove(collider);
        if (collider is MeshCollider3D mesh)
            meshes.Remove(mesh);
    }

    internal static void Add(Joint3D joint) => joints.Add(joint);

    internal static void Remove(Joint3D joint) => joints.Remove(joint);

    internal static void Add(RopeSolver solver) => ropes.Add(solver);

    internal static void Remove(RopeSolver solver) => ropes.Remove(solver);

    internal static void Rebuild(Collider3D collider) => changedColliders.Add(collider);

    internal static void Rebuild(Joint3D joint) => changedJoints.Add(joint);

    /// <summary>Lets the bodies of a joint pass through each other, or no longer.</summary>
    internal static void Join((int, int) pair, int change)
    {
        var count = joinedPairs.GetValueOrDefault(pair) + change;
        if (count > 0)
            joinedPairs[pair] = count;
        else
            joinedPairs.Remove(pair);
    }

    /// <summary>Makes the joints of a body anew, which the library measures from its centre of mass.</summary>
    internal static void ChangeJoints(Solid3D solid)
    {
        foreach (var joint in joints)
            if (joint.Holds(solid))
                joint.ChangeInPlace();
    }

    internal static void Weigh(Body3D body) => unweighed.Add(body);

    internal static void SetOwner(RigidBodyShape shape, Collider3D owner) => owners[shape.ShapeId] = (shape, owner);

    internal static void ForgetOwner(RigidBodyShape shape) => owners.Remove(shape.ShapeId);

    internal static Collider3D OwnerOf(IDynamicTreeProxy shape) => owners[((RigidBodyShape)shape).ShapeId].Owner;

    /// <summary>Whose shapes touch in a contact, if both are still there.</summary>
    internal static bool TryFindPair(in ContactData contact, out (RigidBodyShape Shape, Collider3D Owner) first, out (RigidBodyShape Shape, Collider3D Owner) second)
    {
        second = default;
        return owners.TryGetValue(contact.Key.Key1, out first) && owners.TryGetValue(contact.Key.Key2, out second);
    }

    internal static void ChangeBelow(Body3D body)
    {
        foreach (var collider in body.Object.FindAll<Collider3D>(In.AllChildren))
            if (collider.Body == body || collider.Object.Find<Body3D>(In.Parents) == body) // not those of a nearer one
                collider.Change();
    }

    /// <summary>To be called when an object has got another parent: what is on it may belong to another body now.</summary>
    internal static void CheckBodies(SceneObject moved)
    {
        if (colliders.Count + bodies.Count == 0)
            return;

        below.Clear();
        moved.Collect(below, In.AllChildren);
        foreach (var collider in below)
            collider.CheckBody();
        isUnsorted = isUnsorted || moved.Find<Body3D>(In.AllChildren) != null;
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
        foreach (var mesh in meshes)
            mesh.FollowMesh();
        if (isUnsorted)
            bodies.Sort(static (a, b) => (a.Object.Depth, a.InstanceId).CompareTo((b.Object.Depth, b.InstanceId)));
        isUnsorted = false;
        if (changedColliders.Count + unweighed.Count + changedJoints.Count == 0)
            return;

        var wereDrawn = DrawnBodies.Hide();
        ForEach(changedColliders, static collider => collider.Rebuild());
        changedColliders.Clear();
        ForEach(unweighed, static body => body.Weigh());
        unweighed.Clear();
        ForEach(changedJoints, static joint => joint.Rebuild());
        changedJoints.Clear();
        if (wereDrawn)
            DrawnBodies.Show();
        if (Failed.SwitchOff())
            Build(); // takes out what they had in the physics
    }

    /// <summary>Whoever can't do it fails, and the others go on.</summary>
    private static void ForEach<T>(List<T> members, Action<T> step) where T : Component => ForEach(members, step, static (member, step) => step(member));

    private static void ForEach<T, TArgument>(List<T> members, TArgument argument, Action<T, TArgument> step) where T : Component
    {
        foreach (var member in members)
        {
            try
            {
                step(member, argument);
            }
            catch (Exception error) // the library refuses what is no number, too large or too small
            {
                Failed.Add(member, error.Message);
            }
        }
    }

    internal static void ShowBodies()
    {
        if (StepsItself) // a step that code calls has no time in between
            DrawnBodies.Show(bodies, static body => body.Solid);
    }

    private static void ClearMembers()
    {
        bodies.Clear();
        colliders.Clear();
        meshes.Clear();
        joints.Clear();
        ropes.Clear();
        changedColliders.Clear();
        changedJoints.Clear();
        unweighed.Clear();
        Failed.Clear();
        owners.Clear();
        joinedPairs.Clear();
        contacts.Clear();
        triggers.Clear();
        touching.Clear();
        neighbours = [];
    }
}
