using System.Numerics;
using Jitter2;

namespace Engine;

/// <summary>The physics of worlds in space: its settings and its steps. See also <see cref="Body3D"/>, <see cref="Collider3D"/>, <see cref="Joint3D"/>.</summary>
public static partial class Physics3D
{
    // Games bring colliders up to date with steps so short that nothing should move.
    private const float ShortestStep = 1e-6f;

    private static readonly ColliderPicker3D picker = new();
    private static bool isStepping;
    private static Vector3 gravity;

    static Physics3D() => Reset();

    public static Vector3 Gravity
    {
        get => gravity;
        set
        {
            if (gravity == value)
                return;

            gravity = value;
            foreach (var body in bodies)
                body.Wake();
        }
    }

    /// <inheritdoc cref="Physics2D.StepsItself"/>
    public static bool StepsItself { get; set; }

    internal static World World { get; private set; } = null!;

    /// <inheritdoc cref="Physics2D.Step"/>
    public static void Step(float seconds)
    {
        if (isStepping)
            throw new InvalidOperationException("Physics3D.Step was called from a message of the physics. Call it from OnFixedUpdate or OnUpdate.");

        isStepping = true;
        var wereDrawn = DrawnBodies.Hide();
        try
        {
            Sync();
            rules.CheckLayers(colliders);
            contacts.BeginStep();
            triggers.BeginStep();
            if (seconds >= ShortestStep)
                Move(seconds);
            NoteContacts();
            NoteTriggers();
            AnyJoint.BreakOverloaded(joints);
            contacts.Tell();
            triggers.Tell();
            for (var i = 0; i < ropes.Count && seconds >= ShortestStep; i++)
                ropes[i].Run(static solver => ((RopeSolver)solver).Tell());
        }
        finally
        {
            isStepping = false;
            if (wereDrawn)
                DrawnBodies.Show();
        }
    }

    internal static void RunFixedStep()
    {
        if (StepsItself && colliders.Count + bodies.Count + ropes.Count > 0)
            Step(Time.FixedStep);
    }

    /// <inheritdoc cref="Physics2D.GiveMemoryBack"/>
    internal static void GiveMemoryBack()
    {
        below.Clear(); // what was found last would keep its whole level
        near.Clear();
        hits.Clear();
        overlaps.Clear();
        if (bodies.Count + colliders.Count + joints.Count + ropes.Count > 0)
            return;

        Build(); // as in 2D
        MakeWorld();
    }

    internal static void Reset()
    {
        MakeWorld();
        Gravity = new Vector3(0, -9.81f, 0);
        StepsItself = true;
        if (!Pointers.ColliderPickers.Contains(picker))
            Pointers.ColliderPickers.Add(picker);
    }

    private static void MakeWorld()
    {
        ClearMembers();
        if (World != null)
            World.Dispose();

        // Gravity is ours: the library's works one step late, with the length of the step before.
        World = new World { Gravity = default, BroadPhaseFilter = new LayerFilter(), NarrowPhaseFilter = new QuickFilter() };
        World.PreSubStep += BeginPart;
        World.PostSubStep += EndPart;
    }

    private static void Move(float seconds)
    {
        // With fewer parts, chains of fixed joints hang through.
        var isStiff = joints.Exists(static joint => joint.IsStiff);
        (World.SubstepCount, World.SolverIterations) = isStiff ? (16, (4, 1)) : (4, (4, 2));
        ForEach(joints, seconds, static (joint, seconds) => joint.BeginStep(seconds, World.SubstepCount));
        ForEach(bodies, seconds, static (body, seconds) => body.BeginStep(seconds));
        ForEach(ropes, seconds, static (solver, seconds) => solver.Step(seconds, World.SubstepCount));
        part = 0;
        FindTouches();
        World.Step(seconds, false);
        foreach (var joint in joints)
            joint.EndStep(seconds);
        ForEach(bodies, static body => body.EndStep());
        Failed.SwitchOff();
    }
}
