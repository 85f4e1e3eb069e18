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

    /// <summary>That of his limbs.</summary>
    public string thisPlayerLayer = "L12";
    public Ragdoll ragdoll = null!;
    public Animator animator = null!;

    private Vector3 velocity;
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
        foreach (var body in ragdoll.Bodies)
            body.Object.Layer = Layers.Find(thisPlayerLayer);
    }

    protected override void OnFixedUpdate()
    {
        if (IsLocked || !IsStanding)
            return;

        if (Vector3.Dot(Transform.Position - Body, velocity) < Ahead * velocity.Length())
            Transform.Position = Arena.Instance.Keep(Transform.Position + (velocity * Time.Step));
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Euler.Look(facing, Vector3.UnitY), MathF.Min(turnSpeed * Time.Step, 1));
    }
}
