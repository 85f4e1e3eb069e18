using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>A hoop or a mouth of a cup. A ball scores that comes in from above and leaves below.</summary>
public sealed class GoalTrigger : Component
{
    /// <summary>Told to the hoop, cup or stand that it belongs to.</summary>
    public Event<Ball> onBallTrigger = new();

    public GoalTriggerPart top = null!;
    public GoalTriggerPart bot = null!;

    /// <summary>Draws a ball that is in to its middle, as narrow ones need it.</summary>
    public bool Swallows;

    private Ball? currentBall;
    private IShuttle? shuttle;

    public bool isTriggered { get; private set; }

    /// <summary>Where it will be, as far as it moves by itself.</summary>
    public Vector3 PlaceIn(float seconds) => top.Transform.Position + (shuttle?.WayIn(seconds) ?? Vector3.Zero);

    public void BallEnter(Ball ball, GoalTriggerPart sensor)
    {
        if (isTriggered || sensor != top || ball.mRigidbody.Velocity.Y > 0)
            return;

        currentBall = ball;
        if (!Swallows)
            return;

        var way = bot.Transform.Position - ball.Transform.Position;
        var speed = ball.mRigidbody.Velocity.Y;
        ball.mRigidbody.Velocity = new Vector3(way.X, 0, way.Z) * (speed / Math.Min(way.Y, -0.1f)) + new Vector3(0, speed, 0);
    }

    public void BallExit(Ball ball, GoalTriggerPart sensor)
    {
        if (isTriggered || ball != currentBall || sensor != bot)
            return;

        isTriggered = true;
        SoundManager.Instance.PlayBall_goal();
        onBallTrigger.Raise(ball);
        Get<BasePart>(In.Parents).OnCheckPass(this);
        EventManager.Instance.Broadcast(EventDefine.GoalTrigger, this);
    }

    protected override void OnCreate() => shuttle = Find<IShuttle>(In.Parents);

    public void Reset() => (isTriggered, currentBall) = (false, null);
}

/// <summary>One of the two zones of a goal.</summary>
public sealed class GoalTriggerPart : Component
{
    private GoalTrigger goalTrigger = null!;

    protected override void OnCreate() => goalTrigger = Get<GoalTrigger>(In.Parents);

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Find<Ball>() is var ball && ball != null)
            goalTrigger.BallEnter(ball, this);
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (other != null && other.Find<Ball>() is var ball && ball != null)
            goalTrigger.BallExit(ball, this);
    }
}
