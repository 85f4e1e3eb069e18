using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>Lets the camera go up and down with the first soldier.</summary>
public sealed class DTACameraFollow : Component
{
    private const float UsualRate = 60;

    /// <summary>How far down and up the picture may reach.</summary>
    public Vector2 minPos;
    public Vector2 maxPos;
    public Camera? cam;

    /// <summary>About how many seconds it is behind.</summary>
    public float damping = 1;

    /// <summary>How far it looks ahead of a quick target, and how fast it gives that up.</summary>
    public float chaseSpeed = 50;
    public float closeToSlowlySpeed = 30;

    /// <summary>Whoever goes farther in a sixtieth of a second is quick.</summary>
    public float shouldChaseDistance = 20;

    public float m_offsetZ;

    private Vector3 m_lastTargetPosition;
    private Vector3 m_lookAheadPos;
    private float velocity;

    public Transform? target { get; private set; }

    public Vector2 ActualMinPos => minPos + new Vector2(0, HalfHeight);

    public Vector2 ActualMaxPos => maxPos - new Vector2(0, HalfHeight);

    /// <summary>In a narrow window, it sees more above and below.</summary>
    private float HalfHeight => cam!.OrthographicSize * MathF.Max(1, cam.UsualAspect * cam.Area.Height / cam.Area.Width);

    public void SetTraget(Transform transform)
    {
        if (target == transform)
            return;

        target = transform;
        m_lastTargetPosition = transform.Position;
    }

    /// <summary>It is where it was going to.</summary>
    public void Arrive()
    {
        if (target != null)
            Transform.Position = Transform.Position with { Y = Limit(target.Position.Y) };
        velocity = 0;
    }

    protected override void OnStart()
    {
        if (cam == null)
            cam = Get<Camera>();
    }

    protected override void OnLateUpdate()
    {
        if (target == null || Time.Step == 0)
            return;

        var way = target.Position - m_lastTargetPosition;
        way.Z = 0;
        if (way.Length() > shouldChaseDistance * UsualRate * Time.Step)
            m_lookAheadPos = Vector3.Normalize(way) * chaseSpeed;
        else
            m_lookAheadPos -= m_lookAheadPos == Vector3.Zero ? default : Vector3.Normalize(m_lookAheadPos) * MathF.Min(m_lookAheadPos.Length(), closeToSlowlySpeed * Time.Step);

        var goal = Limit(target.Position.Y + m_lookAheadPos.Y);
        Transform.Position = new Vector3(Transform.Position.X, Limit(Smooth.Step(Transform.Position.Y, goal, ref velocity, damping, Time.Step)), 0);
        m_lastTargetPosition = target.Position;
    }

    /// <summary>Where there is less than the picture holds, it stays in the middle.</summary>
    private float Limit(float height)
    {
        var (low, high) = (ActualMinPos.Y, ActualMaxPos.Y);
        return low < high ? Math.Clamp(height, low, high) : (low + high) / 2;
    }
}
