using System.Numerics;
using Engine;

namespace RopeRescue;

/// <summary>A rope that the player has drawn. What presses on it wears it out, until it breaks.</summary>
public sealed class Rope : Component
{
    private const float Lifetime = 1; // once it has broken
    private const int LinksTorn = 3; // from one gap to the next
    internal const int Frayed = 13; // the layer of what touches nothing any more

    public ParticleRope rope = null!;

    // What it is held by while it is drawn.
    public Transform startTrans = null!;
    public Transform endTrans = null!;

    /// <summary>It is stronger, and tightened more.</summary>
    public bool isChain;

    public SoundClip ropeCollidingClip = null!;
    public SoundClip ropeReboundClip = null!;
    public SoundClip ropeBrokeClip = null!;
    public float brokeAudioVolume = 1;

    private RopeAttachment startAttachment = null!;
    private RopeAttachment endAttachment = null!;
    private SoundSource audioSource = null!;
    private float deduceHpTimer;
    private bool isDynamic; // an end of it gives way

    /// <summary>How much higher it is tied than others, to lie on them.</summary>
    internal float Lift { get; private set; }

    public int maxHp { get; private set; } = 10;

    public int currentHp { get; private set; }

    public float deduceHpInterval { get; set; } = 0.165f;

    /// <summary>It has broken.</summary>
    public bool isDead { get; private set; }

    /// <summary>A vehicle presses on it.</summary>
    public bool isColliding { get; private set; }

    /// <summary>Those that do, in the last step.</summary>
    public List<Vehicle> collidingVehicleList { get; } = [];

    /// <param name="dynamic">How many of its ends give way.</param>
    public void SetRopeHp(int dynamic)
    {
        var strength = ((isChain ? 1.2f : 1) * rope.Length) + 1;
        isDynamic = dynamic > 0;
        currentHp = maxHp = (int)(strength * (dynamic == 0 ? 1 : dynamic == 1 ? 0.8f : 0.65f));
    }

    public void AddCollideVehicle(Vehicle vehicle)
    {
        isColliding = true;
        if (!collidingVehicleList.Contains(vehicle))
            collidingVehicleList.Add(vehicle);
    }

    public void StopCollision()
    {
        if (!isColliding)
            return;

        isColliding = false;
        audioSource.Stop();
        audioSource.PlayOneShot(ropeReboundClip);
    }

    /// <summary>Ties and tightens it.</summary>
    internal void Tie(InteractableObject start, InteractableObject end, float lift)
    {
        Lift = lift;
        Hold(startAttachment, start);
        Hold(endAttachment, end);
        var dynamic = (start.isDynamic ? 1 : 0) + (end.isDynamic ? 1 : 0);
        var tightness = (isChain, dynamic > 0) switch
        {
            (true, true) => 0.95f,
            (true, false) => 0.9f,
            (false, true) => 0.96f,
            _ => 0.95f,
        };
        rope.Length = Vector3.Distance(start.connectPoint.Position, end.connectPoint.Position) * tightness;
        SetRopeHp(dynamic);
        startTrans.Object.Active = endTrans.Object.Active = false;
    }

    protected override void OnCreate()
    {
        audioSource = Get<SoundSource>();
        audioSource.Clip = ropeCollidingClip;
        var ends = FindAll<RopeAttachment>();
        (startAttachment, endAttachment) = (ends[0], ends[1]);
    }

    protected override void OnStart()
    {
        LevelGameController.Instance.gameWinEvent += audioSource.Stop;
        LevelGameController.Instance.gameFailEvent += audioSource.Stop;
    }

    protected override void OnFixedUpdate()
    {
        var level = LevelGameController.Instance;
        if (level.isGameOver || isDead || !isColliding)
            return;

        if (!audioSource.IsPlaying)
            audioSource.Play();
        if (deduceHpTimer < deduceHpInterval)
        {
            deduceHpTimer += Time.Step;
            return;
        }

        currentHp -= LossTo(collidingVehicleList.Count, deduceHpTimer, deduceHpInterval);
        deduceHpTimer = 0;
        if (currentHp <= 0 && !level.VehiclesIsDead())
            Break(level);
    }

    /// <summary>What ropes and vehicles lose to those that press on them. Intervals that are shorter than a step count several times.</summary>
    internal static int LossTo(int others, float timer, float interval) =>
        Math.Max(others, 1) * (interval is > 0 and < 0.01f ? Math.Clamp((int)(timer / interval), 1, 4) : 1);

    /// <summary>Whether another one would cross it, seen from above.</summary>
    internal bool IsCrossedBy(Vector3 from, Vector3 to)
    {
        var (start, end) = (startTrans.Position, endTrans.Position);
        return SideOf(start, end, from) * SideOf(start, end, to) < 0 && SideOf(from, to, start) * SideOf(from, to, end) < 0;
    }

    private static float SideOf(Vector3 from, Vector3 to, Vector3 point)
    {
        var side = ((to.X - from.X) * (point.Z - from.Z)) - ((to.Z - from.Z) * (point.X - from.X));
        return MathF.Abs(side) < 0.01f ? 0 : side; // on one post
    }

    private void Hold(RopeAttachment end, InteractableObject post)
    {
        end.Target = post.Transform;
        end.Offset = post.Transform.PointToLocal(post.connectPoint.Position + new Vector3(0, Lift, 0));
        end.Pulls = post.isDynamic;
    }

    /// <summary>It tears where it is pressed most, and its halves fall.</summary>
    private void Break(LevelGameController level)
    {
        isDead = true;
        isColliding = false;
        level.ropeGoList.Remove(this);
        audioSource.Stop();
        audioSource.PlayOneShot(ropeBrokeClip, brokeAudioVolume);
        var gaps = level.ropeTearRate > 0 ? level.ropeTearRate : isChain && isDynamic ? 2 : 1;
        var first = Weakest() - (gaps / 2 * LinksTorn);
        for (var i = 0; i < gaps; i++)
            rope.Tear(Math.Clamp(first + (i * LinksTorn), 0, rope.Count - 2));
        Object.Layer = Frayed;
        Tweens.CallLater(Lifetime, () => Object.Active = false).For(this);
    }

    private int Weakest()
    {
        if (collidingVehicleList.Count == 0)
            return rope.Count / 2;

        var (nearest, least) = (rope.Count / 2, float.MaxValue);
        for (var i = 1; i < rope.Count - 1; i++)
        {
            var distance = Vector3.DistanceSquared(rope.Positions[i], collidingVehicleList[0].Transform.Position);
            if (distance < least)
                (nearest, least) = (i, distance);
        }

        return nearest;
    }
}

/// <summary>Tells vehicles and ropes after each step of the ropes who presses on whom.</summary>
public sealed class RopeCollisionDetectController : Component
{
    private const float Touching = 0.1f;

    private RopeSolver solver = null!;

    protected override void OnEnable()
    {
        solver = Get<RopeSolver>();
        solver.Stepped += OnSolverContacts;
    }

    protected override void OnDisable() => solver.Stepped -= OnSolverContacts;

    private void OnSolverContacts(RopeSolver solver)
    {
        var level = LevelGameController.Instance;
        if (!level.isStartMove || level.VehiclesIsDead())
            return;

        foreach (var vehicle in level.vehicleList)
            vehicle.collidingRopeList.Clear();
        foreach (var rope in level.ropeGoList)
            rope.collidingVehicleList.Clear();

        foreach (var contact in solver.Contacts)
        {
            if (contact.Distance >= Touching || contact.Collider.Object.Tag != level.vehicleTag || contact.Rope.Object.Tag != level.ropeTag)
                continue;

            var (vehicle, rope) = (contact.Collider.Get<Vehicle>(In.Parents), contact.Rope.Get<Rope>());
            if (vehicle.isDead || rope.isDead)
                continue;

            vehicle.AddCollideRope(rope);
            rope.AddCollideVehicle(vehicle);
        }

        foreach (var vehicle in level.vehicleList)
            if (vehicle.collidingRopeList.Count == 0)
                vehicle.StopCollision();
        foreach (var rope in level.ropeGoList)
            if (rope.collidingVehicleList.Count == 0)
                rope.StopCollision();
    }
}
