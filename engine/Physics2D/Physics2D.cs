using System.Numerics;
using System.Runtime.CompilerServices;
using nkast.Aether.Physics2D.Dynamics;
using Native = nkast.Aether.Physics2D;

namespace Engine;

/// <summary>The physics of flat worlds: its settings and its steps. See also <see cref="Body2D"/>, <see cref="Collider2D"/>, <see cref="Joint2D"/>.</summary>
public static partial class Physics2D
{
    // Parts of a step. With fewer, standing bridges never come to rest.
    private const int FewestParts = 4;
    private const int MostParts = 64;

    // What the library lets a body move in one part is 2, and it may still speed up.
    private const float LongestMoveOfPart = 1.8f;

    private const int ManyJoints = 20;

    // Each part begins with the forces of the one before. Where joints pull against each other, as ropes do that are too short
    // for a stiff bridge, these would grow for minutes, until something breaks. So then a bit of them is forgotten.
    private const float KeptForce = 0.95f;

    // Games bring colliders up to date with steps so short that nothing should move.
    private const float ShortestStep = 1e-6f;

    private static readonly ColliderPicker2D picker = new();
    private static bool isStepping;
    private static Vector2 gravity;

    static Physics2D() => Reset();

    public static Vector2 Gravity
    {
        get => gravity;
        set
        {
            if (gravity == value)
                return;

            gravity = value;
            World.Gravity = value.ToNative();
            foreach (var body in bodies)
                body.Wake();
        }
    }

    /// <summary>Things that meet more slowly than that don't bounce.</summary>
    public static float BounceThreshold { get; set; }

    /// <summary>No body moves farther in a step; those that are faster are slowed down.</summary>
    public static float LargestMove { get; set; }

    /// <summary>
    /// Whether a step belongs to each fixed step of the frame. If not, code calls <see cref="Step"/>, or nothing moves;
    /// colliders follow their objects and can be found all the same.
    /// </summary>
    public static bool StepsItself { get; set; }

    internal static World World { get; private set; } = null!;

    /// <summary>Moves everything on, then sends the messages about contacts, triggers and joints.</summary>
    /// <param name="seconds">With 0, nothing moves, but the messages come.</param>
    public static void Step(float seconds)
    {
        if (isStepping)
            throw new InvalidOperationException("Physics2D.Step was called from a message of the physics. Call it from OnFixedUpdate or OnUpdate.");

        isStepping = true;
        var wereDrawn = DrawnBodies.Hide();
        try
        {
            Sync();
            rules.CheckLayers(colliders);
            contacts.BeginStep();
            triggers.BeginStep();
            if (seconds < ShortestStep)
                World.Step(0);
            else
                Move(seconds);
            NoteContacts();
            NoteTriggers();
            AnyJoint.BreakOverloaded(joints);
            contacts.Tell();
            triggers.Tell();
        }
        finally
        {
            isStepping = false;
            if (wereDrawn)
                DrawnBodies.Show();
        }
    }

    /// <summary>
    /// What a joint without a second body hangs on. Each has one of its own: what happens to a body that the library gives a
    /// place that is none would happen to all that hang on the same.
    /// </summary>
    internal static Body MakeGround() => World.CreateBody();

    internal static void RunFixedStep()
    {
        if (StepsItself && colliders.Count + bodies.Count > 0)
            Step(Time.FixedStep);
    }

    /// <summary>The library keeps the room that its largest world took, and much of what was in it.</summary>
    internal static void GiveMemoryBack()
    {
        below.Clear(); // what was found last would keep its whole level
        near.Clear();
        hits.Clear();
        overlaps.Clear();
        if (bodies.Count + colliders.Count + joints.Count > 0)
            return;

        Build(); // else those that were hidden just now would still count as changed, and never come back
        MakeWorld();
    }

    internal static void Reset()
    {
        gravity = new Vector2(0, -9.81f);
        MakeWorld();
        BounceThreshold = 1;
        LargestMove = 100;
        StepsItself = true;
        if (!Pointers.ColliderPickers.Contains(picker))
            Pointers.ColliderPickers.Add(picker);
    }

    private static void MakeWorld()
    {
        ClearMembers();
        World = new World { Gravity = gravity.ToNative() };
        World.ContactManager.ContactFilter = MayTouch;
        World.ContactManager.BeginContact = BeginContact;
        World.ContactManager.PostSolve = AddImpulse;
    }

    private static void Move(float seconds)
    {
        foreach (var body in bodies)
            body.BeginStep(seconds);
        Failed.SwitchOff(); // whatever they touched would be lost along with them

        var iterations = new SolverIterations
        {
            VelocityIterations = joints.Count > ManyJoints ? 20 : 8,
            PositionIterations = joints.Count > ManyJoints ? 2 : 3,
            TOIVelocityIterations = 8,
            TOIPositionIterations = 20,
        };

        var left = seconds;
        for (var part = 0; left > 0; part++)
        {
            var parts = Math.Max(FewestParts - part, PartsFor(left));
            var length = left / parts;
            Native.Settings.ContinuousPhysics = CouldPassThrough(length);
            if (joints.Exists(static joint => joint.IsStrained))
                PartsPerSecond(World) *= KeptForce;
            World.Step(length, ref iterations);
            BounceSlowly();
            foreach (var joint in joints)
                joint.Measure(length);
            left = parts == 1 ? 0 : left - length;
        }

        World.ClearForces();
        foreach (var joint in joints)
            joint.EndStep();
        foreach (var body in bodies)
            body.EndStep();
    }

    /// <summary>How many parts a time needs so that the fastest body doesn't go too far in one.</summary>
    private static int PartsFor(float seconds)
    {
        var fastest = 0f;
        foreach (var body in bodies)
            if (body.IsAwake)
                fastest = MathF.Max(fastest, body.Velocity.LengthSquared());
        return Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(fastest) * seconds / LongestMoveOfPart), 1, MostParts);
    }

    /// <summary>Whether a body is so fast that it could jump over something thin. Looking out for that takes time and leaves garbage.</summary>
    private static bool CouldPassThrough(float seconds)
    {
        foreach (var body in bodies)
            if (body.IsAwake && body.Velocity.Length() * seconds > body.Solid.Thickness / 2)
                return true;
        return false;
    }

    /// <summary>What the library multiplies the forces of the last part by, times the new length, to begin with.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_invDt0")]
    private static extern ref float PartsPerSecond(World world);
}
