using System.Numerics;

namespace Engine;

/// <summary>Many of them at once, for a moment.</summary>
public sealed class ParticleBurst
{
    /// <summary>The second in the system's run.</summary>
    public float Time;
    public Amount Count = 10;
    public int Repeats = 1;
    public float Interval = 0.1f;
}

public enum SubSystemStart
{
    /// <summary>It follows each particle from its birth.</summary>
    Birth,

    /// <summary>It gives its bursts where a particle ends.</summary>
    Death,
}

/// <summary>A system further down that emits nothing by itself, but where particles are born or end.</summary>
public sealed class SubSystem
{
    public ParticleSystem? System;
    public SubSystemStart When = SubSystemStart.Death;
}

/// <summary>What a particle looks like.</summary>
public enum ParticleLook
{
    /// <summary>A card that looks at the camera.</summary>
    Card,

    /// <summary>A card that flies with its right side first, and is drawn out by its speed.</summary>
    Stretched,

    /// <summary>A card in the plane of its object's x and y.</summary>
    Plane,
    Mesh,
}

public enum ParticleFrames
{
    /// <summary>One after the other in each life.</summary>
    InTurn,

    /// <summary>In turn, but each particle begins with any one.</summary>
    FromAny,

    /// <summary>Any one for each particle.</summary>
    Any,
}

/// <summary>
/// Sparks, smoke, confetti: many short-lived things that are drawn at once. Equal seeds give equal runs. What is done to
/// a system is done to those below it, too.
/// </summary>
[Order(int.MaxValue)] // when everybody has moved
public sealed partial class ParticleSystem : Renderer
{
    /// <summary>The seconds for which it emits, or after which it begins anew.</summary>
    public float Duration = 5;
    public bool Loop = true;

    /// <summary>Whether a looping one begins as if it had run for a while.</summary>
    public bool Prewarm;

    [Stored]
    public float StartDelay { get; set => field = Limit.Keep(value, 0, LongestRun, "ParticleSystem.StartDelay"); }

    /// <summary>Plays whenever it is switched on.</summary>
    public bool PlaysOnEnable = true;

    /// <summary>Goes on when game time stands still.</summary>
    public bool RealTime;

    /// <summary>How fast everything happens; 1 is the usual.</summary>
    public float Speed = 1;

    /// <summary>Whether particles stay where they are when the object moves on.</summary>
    public bool InWorld;

    /// <summary>Keeps them in the plane of x and y.</summary>
    public bool IsFlat;

    [Stored]
    public int MaxParticles { get; set => field = Limit.Keep(value, 0, 100_000, "ParticleSystem.MaxParticles"); } = 1000;

    /// <summary>If it is 0, each run differs.</summary>
    public int Seed;

    // Where and when they are born

    public bool Emits = true;

    /// <summary>Particles a second. A curve goes over the duration; so it does for all that they have from birth.</summary>
    public Amount Rate = 10;

    /// <summary>Particles for each unit that the object moves.</summary>
    public float RateOverDistance;
    public List<ParticleBurst> Bursts = [];
    public ParticleShape Shape = new();

    // What they have from birth

    public Amount Lifetime = 1;
    public Amount StartSpeed = 1;

    /// <summary>Compared to the sprite or mesh; without those, in units.</summary>
    public Amount StartSize = 1;

    /// <summary>In degrees, anticlockwise.</summary>
    public Amount StartAngle;

    /// <summary>Further turns, of meshes.</summary>
    public Vector3 StartAngles;
    public Color StartColor = Color.White;

    /// <summary>Each takes one of them.</summary>
    public List<Color> StartColors = [];

    // What happens to them; curves go over their life

    public Amount Size = 1;
    public Gradient Colors = new();

    /// <summary>Degrees a second.</summary>
    public Amount Spin;

    /// <summary>How strongly they fall; 1 is the usual.</summary>
    public float Gravity;
    public Vector3 Force;

    /// <summary>The part of their speed that they lose in a second, about.</summary>
    public Amount Drag;

    /// <summary>How fast they drift besides, and how much of that at which time.</summary>
    public Vector3 Drift;
    public Amount DriftPart = 1;

    /// <summary>The speed of small whirls that carry them about.</summary>
    public float Noise;

    /// <summary>The number of whirls in a unit, about.</summary>
    public float NoiseDensity = 1;
    public List<SubSystem> SubSystems = [];

    // What they look like

    public ParticleLook Look;
    public List<Sprite> Sprites = [];
    public ParticleFrames Frames;

    /// <summary>Without sprites: the picture, if the material has none, and the frames in it, row by row from the top.</summary>
    public Texture? Texture;
    public int Columns = 1;
    public int Rows = 1;

    /// <summary>What stretched ones grow by for each unit a second.</summary>
    public float Stretch = 0.1f;
    public Mesh? Mesh;

    /// <summary>When it and all below it have come to their end.</summary>
    public Event Stopped = new();

    // In the frame in which a run begins, bursts are there, but no time has passed.
    private const float FirstStep = 0.0001f;

    // What is longer would hold up the frame.
    private const float LongestStep = 10;
    private const float LongestRun = 600;

    private readonly List<ParticleSystem> tree = []; // itself and those below, as of the last call
    private bool isDriven; // by the particles of another system
    private bool isOver = true;
    private bool isNew;

    /// <summary>From <see cref="Play"/> until it is stopped or the last particle of its run has ended.</summary>
    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>Whether there are particles, or will be.</summary>
    public bool IsAlive => Tree.Exists(static system => system.count > 0 || system.isEmitting);

    public int ParticleCount => count;

    /// <summary>The second in its run.</summary>
    public float Time => time;

    private List<ParticleSystem> Tree
    {
        get
        {
            if (tree.Count == 0 || tree.Exists(static system => system == null))
                FindTree();
            return tree;
        }
    }

    /// <summary>Begins a new run, unless the last one still emits, or goes on after a pause. Particles that are there live on.</summary>
    public void Play()
    {
        if (!IsAlive)
            Stop(); // after a pause at the very end, there is nothing to go on with
        FindTree();
        foreach (var system in tree)
            if (system.IsRunning)
                system.PlayAlone();
    }

    public void Pause()
    {
        foreach (var system in Tree)
            system.IsPaused = true;
    }

    /// <summary>Emits no more.</summary>
    /// <param name="clear">Whether those that are there go at once.</param>
    public void Stop(bool clear = false)
    {
        foreach (var system in Tree)
            system.IsPlaying = system.IsPaused = system.isEmitting = false;
        if (clear)
            Clear();
    }

    /// <summary>Removes all particles.</summary>
    public void Clear()
    {
        foreach (var system in Tree)
            system.count = 0;
    }

    /// <summary>Shows a run as it is after so many seconds. If it was playing, it goes on from there.</summary>
    public void Simulate(float seconds)
    {
        FindTree();
        foreach (var system in tree)
            system.Restart();
        for (var left = Math.Min(seconds, LongestRun); left > 0; left -= Engine.Time.MaximumParticleStep)
            foreach (var system in tree)
                system.Advance(Math.Min(left, Engine.Time.MaximumParticleStep));
        if (!IsPlaying)
            Pause();
    }

    /// <summary>Adds some at once, whether it plays or not.</summary>
    public void Emit(int number)
    {
        isOver = false;
        var outer = BeginChance();
        for (var i = 0; i < Math.Min(number, MaxParticles); i++)
            Add(0);
        EndChance(outer);
    }

    protected internal override void OnEnable()
    {
        if (PlaysOnEnable)
            PlayAlone(); // those below wake by themselves
    }

    protected internal override void OnDisable()
    {
        IsPlaying = IsPaused = isEmitting = false;
        isOver = true; // else it would tell so when it is shown again
        count = 0;
    }

    protected internal override void OnLateUpdate()
    {
        if (IsPaused)
            return;

        var step = Math.Min((RealTime ? Engine.Time.RealStep : Engine.Time.Step) * Speed, LongestStep);
        if (isNew)
            step = Math.Min(step, FirstStep);
        isNew &= step <= 0;
        if (step > 0 && (isEmitting || count > 0))
        {
            var pieces = (int)Math.Clamp(MathF.Ceiling(step / Engine.Time.MaximumParticleStep), 1, 100);
            for (var i = 0; i < pieces; i++)
                Advance(step / pieces);
        }

        IsPlaying &= isEmitting || count > 0;
        if (isOver || IsAlive)
            return;

        isOver = true;
        Stopped.Raise();
    }

    private void FindTree()
    {
        tree.Clear();
        tree.AddRange(FindAll<ParticleSystem>(In.AllChildren));
        if (!tree.Contains(this))
            tree.Insert(0, this);
        foreach (var system in tree)
            foreach (var sub in system.SubSystems)
                if (sub.System != null)
                    sub.System.isDriven = true;
    }

    private void PlayAlone()
    {
        var goesOn = IsPaused || isEmitting;
        (IsPlaying, IsPaused) = (true, false);
        if (goesOn)
            return;

        if (tree.Count == 0)
            FindTree();
        var living = count;
        Restart();
        count = living;
        isNew = true;
        if (Prewarm && Loop && living == 0)
            for (var left = Math.Min(Duration, LongestRun); left > 0; left -= Engine.Time.MaximumParticleStep)
                Advance(Math.Min(left, Engine.Time.MaximumParticleStep));
    }
}
