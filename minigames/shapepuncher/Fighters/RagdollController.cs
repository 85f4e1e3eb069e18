using System.Numerics;
using Engine;

namespace ShapePuncher;

public enum PunchType
{
    Left,
    Right,
}

/// <summary>
/// Moves a fighter whose limbs are solid: he stands and walks by himself until a blow throws him over, and gets up again. His blows are
/// goals for the joints of his trunk and arms, which bring his fists there by their own strength.
/// </summary>
public sealed class RagdollController : Component
{
    private const float turnSpeed = 10;
    private const float Ahead = 0.9f; // his limbs follow once a frame: in slow ones he waits for them, or he would fall
    private const float WindUpTime = 0.12f;
    private const float StrikeTime = 0.26f; // for which the arm stays out
    private const float GloveSize = 0.5f;

    // His parts, by their places in the ragdoll.
    private const int Trunk = 0, RightArm = 2, LeftArm = 3, RightForearm = 4, LeftForearm = 5;

    // How far the joints of trunk, upper and lower arm turn for a blow with the right.
    private static readonly Quaternion[] windUp = [new(0.15f, 0, 0, 1), new(0.62f, 0.51f, -0.02f, 1), new(-1.31f, -0.5f, 0.5f, 1)];
    private static readonly Quaternion[] strike = [new(0.15f, -0.15f, 0, 1), new(-0.74f, 0.26f, 0, 1), new(-0.2f, 0, 0, 1)];
    private static readonly Quaternion[] outstretched = [new(0.05f, -0.15f, 0, 1), new(-0.74f, 0, 0, 1), new(-0.2f, 0, 0, 1)];

    private const float FastestFall = 4;
    private const float SlideTime = 0.15f;
    private const float BetweenSlides = 0.8f; // so that a crowd doesn't play ball with him
    private const float Warned = 4; // for so long after he has caught himself at the rim, the next such blow throws him in

    /// <summary>That of his limbs.</summary>
    public string thisPlayerLayer = "L12";
    public Ragdoll ragdoll = null!;
    public Animator animator = null!;

    private Vector3 velocity;
    private Vector3 slide;
    private float slideLeft;
    private float lastSlide = float.NegativeInfinity;
    private float lastCatch = float.NegativeInfinity;
    private Vector3 facing = Vector3.UnitZ;
    private readonly List<Collider3D> met = [];
    private Routine? blow;
    private PunchType fist;

    /// <summary>A fist goes forward, and is back.</summary>
    public event Action? punchStartCallBack;

    /// <inheritdoc cref="punchStartCallBack"/>
    public event Action? punchCompleteCallBack;

    /// <summary>Where his trunk is, standing or flying.</summary>
    public Vector3 Body => ragdoll.Bodies[0].Transform.Position;

    public Vector3 Facing => facing;

    /// <summary>The forearm whose hand holds weapons.</summary>
    public Body3D WeaponArm => ragdoll.Bodies[RightForearm];

    /// <summary>He takes no part any more.</summary>
    public bool IsLocked { get; private set; }

    public bool IsStanding => !ragdoll.IsDown && ragdoll.State == RagdollState.Alive;

    /// <summary>Goes on like that until it is told otherwise.</summary>
    public void Move(Vector3 velocity) => this.velocity = velocity with { Y = 0 };

    public void Rotate(Vector3 direction)
    {
        direction.Y = 0;
        if (direction.LengthSquared() > 1e-4f)
            facing = Vector3.Normalize(direction);
    }

    public void Punch(PunchType type)
    {
        animator.CrossFade(type == PunchType.Right ? "Punch" : "Punch2", 0.05f); // for his legs and his face
        StopBlow();
        blow = StartRoutine(Strike(type));
    }

    /// <summary>The arm stays stretched out.</summary>
    public void PunchNotDown(PunchType type)
    {
        StopBlow();
        SetTargets(type, outstretched);
    }

    public void PunchDown()
    {
        StopBlow();
        SetTargets(fist, null);
        animator.CrossFade("Idle", 0.15f);
    }

    /// <summary>Whether the arm that he stretches out touches one of these bodies.</summary>
    /// <param name="longer">By how much his weapon makes his arm longer.</param>
    public bool IsTouching(IReadOnlyList<Body3D> bodies, float longer)
    {
        var forearm = ragdoll.Bodies[fist == PunchType.Right ? RightForearm : LeftForearm].Transform;
        Physics3D.FindIn(Area3D.Capsule(forearm.Position, forearm.Position - (forearm.Up * (GloveSize + longer)), GloveSize), met);
        foreach (var collider in met)
            foreach (var body in bodies)
                if (collider.Body == body)
                    return true;
        return false;
    }

    /// <summary>A blow that makes him stagger.</summary>
    public void Push(Vector3 impulse)
    {
        if (IsStanding)
            ragdoll.Push(ragdoll.Bodies[0], impulse);
    }

    /// <summary>A blow that drives him back. At a side without ropes he catches himself once; the next one is a step too many.</summary>
    public void Knock(Vector3 speed)
    {
        if (IsStanding && Time.Now - lastSlide > BetweenSlides)
            (slide, slideLeft, lastSlide) = (speed with { Y = 0 }, SlideTime, Time.Now);
    }

    /// <summary>A blow that carries him off.</summary>
    public void Fling(Vector3 speed)
    {
        ragdoll.Fall();
        foreach (var body in ragdoll.Bodies)
            body.Velocity += speed;
    }

    /// <summary>He collapses for good.</summary>
    public void ActivateRagdoll() => ragdoll.State = RagdollState.Dead;

    /// <summary>From now on he is moved by others, and nothing of him is solid.</summary>
    public void Lock()
    {
        IsLocked = true;
        ragdoll.Mode = RagdollMode.Disabled;
    }

    protected override void OnCreate() => facing = Transform.Forward;

    protected override void OnStart()
    {
        ChangeLayer(Layers.Find(thisPlayerLayer));
        if (thisPlayerLayer != "L12")
        {
            ragdoll.Fallen.Add(SlowDown);
            return;
        }

        ragdoll.Fallen.Add(() => ChangeLayer(ShapePuncherEnter.Thrown));
        ragdoll.Rising.Add(() => ChangeLayer(ShapePuncherEnter.Enemies));
    }

    private void StopBlow()
    {
        blow?.Stop();
        punchCompleteCallBack?.Invoke();
    }

    private IEnumerator<Wait> Strike(PunchType type)
    {
        SetTargets(type, windUp);
        yield return Wait.Seconds(WindUpTime);

        SetTargets(type, strike);
        punchStartCallBack?.Invoke();
        yield return Wait.Seconds(StrikeTime);

        SetTargets(type, null);
        punchCompleteCallBack?.Invoke();
    }

    /// <param name="turns">Null gives the joints back to his movements.</param>
    private void SetTargets(PunchType type, Quaternion[]? turns)
    {
        if (type != fist)
            SetTargets(fist, null);
        fist = type;
        SetTarget(Trunk, 0);
        SetTarget(type == PunchType.Right ? RightArm : LeftArm, 1);
        SetTarget(type == PunchType.Right ? RightForearm : LeftForearm, 2);

        void SetTarget(int part, int i) =>
            ragdoll.SetTarget(part, turns == null ? null : type == PunchType.Right ? turns[i] : Mirror(turns[i]));
    }

    private static Quaternion Mirror(Quaternion turn) => new(turn.X, -turn.Y, -turn.Z, turn.W);

    /// <summary>Whoever is stopped in a dash would slide through the whole ring, and into the lake.</summary>
    private void SlowDown()
    {
        foreach (var body in ragdoll.Bodies)
            if (body.Velocity.Length() is var speed && speed > FastestFall)
                body.Velocity *= FastestFall / speed;
    }

    private bool IsAhead(Vector3 speed) => speed != default && Vector3.Dot(Transform.Position - Body, speed) >= Ahead * speed.Length();

    private void ChangeLayer(int layer)
    {
        foreach (var body in ragdoll.Bodies)
            body.Object.Layer = layer;
    }

    protected override void OnFixedUpdate()
    {
        if (IsLocked || !IsStanding)
            return;

        if (slideLeft > 0)
        {
            slideLeft -= Time.Step;
            var goal = Transform.Position + (IsAhead(slide) ? default : slide * Time.Step);
            if (!Arena.Instance.IsOutside(goal))
                Transform.Position = goal;
            else if (Time.Now - lastCatch > Warned)
                (lastCatch, slideLeft) = (Time.Now, 0);
            else
                Fling((slide / 2) + new Vector3(0, 3, 0));
            return;
        }

        if (velocity != default && !IsAhead(velocity))
            Transform.Position = Arena.Instance.Keep(Transform.Position + (velocity * Time.Step));
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Euler.Look(facing, Vector3.UnitY), MathF.Min(turnSpeed * Time.Step, 1));
    }
}
