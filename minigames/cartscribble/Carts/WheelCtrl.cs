using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>Drives the wheels of an axle, and lets them roll out when the race is over.</summary>
public sealed class WheelCtrl : Component
{
    private const float FastestTurn = 13; // radians a second, so small wheels are slow
    private const float RollsByItself = 0.85f; // so round is a ring drawn by hand; a star isn't
    private const float Hops = 0.75f; // a square, a cross and a triangle are less round
    private const float HoppingSpeed = 0.8f; // the part that is left, or one of them would win all races

    private Axis axis = null!;
    private float speed;
    private float last; // speed, when the race was over

    /// <summary>How long they roll on after the race.</summary>
    public float stopTime = 1.2f;

    /// <summary>Drives ahead, as a wheel on the ground does.</summary>
    /// <param name="climbs">Whether it may be half as fast again where it climbs.</param>
    public void WheelMove(float moveSpeed, bool climbs)
    {
        if (!axis.HasWheel || !FindGround())
            return;

        if (axis.Roundness < Hops)
            moveSpeed *= HoppingSpeed;
        moveSpeed = Math.Min(moveSpeed, axis.Roll * FastestTurn);
        speed = Math.Clamp(speed, moveSpeed / 2, moveSpeed);
        speed += (moveSpeed - speed) * Time.Step;
        var below = Math.Max(0.1f, axis.Reach * 0.8f); // what is lower, it rolls over by itself
        var ahead = Physics3D.CastRay(Transform.Position - new Vector3(0, below, -0.1f), Vector3.UnitZ, 1.6f, LayerSet.Of(0), triggers: false);
        var velocity = axis.Body.Velocity;
        var next = new Vector3(0, velocity.Y + (ahead != null ? speed * 0.5f : 0), speed);
        var most = moveSpeed * (ahead != null && climbs ? 1.5f : 1);
        axis.Body.Velocity = next.Length() > most ? next * (most / next.Length()) : next;
        if (axis.Roundness >= RollsByItself)
            return;

        var turn = axis.Body.AngularVelocity; // else it would slide on two of them
        axis.Body.AngularVelocity = turn with { X = Math.Max(turn.X, speed / axis.Reach * 180 / MathF.PI) };
    }

    public bool FindGround() =>
        Physics3D.CastRay(Transform.Position + new Vector3(0, 0.3f, 0), -Vector3.UnitY, axis.Reach + 0.65f, LayerSet.Of(0), triggers: false) != null;

    protected override void OnCreate() => axis = Get<Axis>();

    protected override void OnFixedUpdate()
    {
        if (!GameManager.instance.gameOver)
        {
            last = axis.Body.Velocity.Z;
            return;
        }

        var velocity = axis.Body.Velocity;
        var slowed = MathF.Abs(velocity.Z) - (MathF.Abs(last) * Time.Step / stopTime);
        axis.Body.Velocity = velocity with { Z = MathF.CopySign(Math.Max(slowed, 0), velocity.Z) };
    }
}
