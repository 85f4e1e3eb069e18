using System.Numerics;
using Engine;

namespace ShapePuncher;

public enum PunchType
{
    Left,
    Right,
}

/// <summary>Moves a fighter whose limbs are solid: he stands and walks by himself until a blow throws him over, and gets up again.</summary>
public sealed class RagdollController : Component
{
    private const float turnSpeed = 10;
    private const float Ahead = 0.9f; // his limbs follow once a frame: in slow ones he waits for them, or he would fall
    private const float Outstretched = 0.42f; // where in its movement a fist is farthest out
    private const float FastestFall = 4;
    private const float SlideTime = 0.15f;
    private const float BetweenSlides = 0.8f; // so that a crowd doesn't play ball with him

    /// <summary>That of his limbs.</summary>
    public string thisPlayerLayer = "L12";
    public Ragdoll ragdoll = null!;
    public Animator animator = null!;

    private Vector3 velocity;
    private Vector3 slide;
    private float slideLeft;
    private float lastSlide = float.NegativeInfinity;
    private Vector3 facing = Vector3.UnitZ;

    /// <summary>A fist is at its goal.</summary>
    public event Action? punchCompleteCallBack;

    /// <summary>Where his trunk is, standing or flying.</summary>
    public Vector3 Body => ragdoll.Bodies[0].Transform.Position;

    public Vector3 Facing => facing;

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

    public void Punch(PunchType type) => animator.CrossFade(type == PunchType.Right ? "Punch" : "Punch2", 0.05f);

    /// <summary>The arm stays stretched out.</summary>
    public void PunchNotDown(PunchType type) => animator.Play(type == PunchType.Right ? "Reach" : "Reach2", 0, Outstretched);

    public void PunchDown() => animator.CrossFade("Idle", 0.15f);

    /// <summary>A blow that makes him stagger.</summary>
    public void Push(Vector3 impulse)
    {
        if (IsStanding)
            ragdoll.Push(ragdoll.Bodies[0], impulse);
    }

    /// <summary>A blow that drives him back. At a side without ropes it may be one step too many.</summary>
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

    /// <summary>The movement says so.</summary>
    public void OnHit() => punchCompleteCallBack?.Invoke();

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
            if (Arena.Instance.IsOutside(goal))
                Fling((slide / 2) + new Vector3(0, 3, 0));
            else
                Transform.Position = goal;
            return;
        }

        if (!IsAhead(velocity))
            Transform.Position = Arena.Instance.Keep(Transform.Position + (velocity * Time.Step));
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Euler.Look(facing, Vector3.UnitY), MathF.Min(turnSpeed * Time.Step, 1));
    }
}
