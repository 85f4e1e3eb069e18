/*
 * Small parts for 2D scenes, each working alone on its own object and sharing nothing with the
 * others. Some answer to triggers, some move or draw in the update that suits them, and Drops runs
 * a routine without end.
 */
using System.Numerics;
using Engine;

namespace Showcase.Physics2D;

/// <summary>Puts a player that arrives somewhere else.</summary>
public sealed class SendsBack : Component
{
    public Vector2 Place;

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (other.Object.Tag == "Player")
            other.Transform.Position = new Vector3(Place, 0);
    }
}

/// <summary>Drops one thing after the other. When there are too many, the oldest go.</summary>
public sealed class Drops : Component
{
    public List<SceneObject> Things = [];
    public int Most = 10;
    public float Pause = 1;

    private readonly Queue<SceneObject> dropped = [];
    private int count;

    protected override void OnStart() => StartRoutine(Drop());

    private IEnumerator<Wait> Drop()
    {
        while (true)
        {
            // Things must not be empty, or the remainder would divide by zero.
            var thing = Things[count % Things.Count];
            // The places repeat at 0, 0.7 and 1.4 to the right. The count goes up only here, after
            // the thing has been chosen.
            var place = Transform.Position + new Vector3(count++ % 3 * 0.7f, 0, 0);
            dropped.Enqueue(Scene.Create(thing, place, Quaternion.Identity));
            // The newest is already in the queue, so exactly Most remain.
            if (dropped.Count > Most)
                dropped.Dequeue().Destroy();
            yield return Wait.Seconds(Pause);
        }
    }
}

/// <summary>Has another colour while something is inside its trigger.</summary>
public sealed class Lamp : Component
{
    public Color On;

    private Color off;
    /// <summary>
    /// Counted, not just noted, so that the lamp stays on until the last one has left.
    /// </summary>
    private int visitors;

    /// <summary>
    /// The colour at the start is the one it goes back to.
    /// </summary>
    protected override void OnStart() => off = Get<SpriteRenderer>().Color;

    protected override void OnTriggerBegin2D(Collider2D other) => Shine(+1);

    protected override void OnTriggerEnd2D(Collider2D other) => Shine(-1);

    private void Shine(int change)
    {
        visitors += change;
        Get<SpriteRenderer>().Color = visitors > 0 ? On : off;
    }
}

/// <summary>Goes from side to side, in the way that suits its body.</summary>
public sealed class Wanders : Component
{
    public float Way;

    protected override void OnFixedUpdate()
    {
        // Way * sin is the place, and its derivative Way * cos the velocity. A dynamic body
        // therefore swings around where it began, while the others swing around x = 0 of the
        // world. Its vertical velocity is set to zero at every step.
        var x = Way * MathF.Sin(Time.Now);
        var body = Get<Body2D>();
        if (body.Type == BodyType.Dynamic)
            body.Velocity = new Vector2(Way * MathF.Cos(Time.Now), 0);
        else if (body.Type == BodyType.Kinematic)
            body.MoveTo(new Vector2(x, Transform.Position.Y));
        else
            Transform.Position = Transform.Position with { X = x };
    }
}

/// <summary>Draws the rod of a pendulum.</summary>
public sealed class Rod : Component
{
    public SceneObject Line = null!;

    /// <summary>
    /// Runs late, so that the rod fits where the pendulum is in this frame.
    /// </summary>
    protected override void OnLateUpdate()
    {
        var top = Line.Parent!.Transform.Position;
        var way = Transform.Position - top;
        Line.Transform.Position = top + (way / 2);
        // For a pendulum hanging 2 straight below, the angle is -90 and the length 2.
        Line.Transform.Angles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        Line.Transform.LocalScale = new Vector3(way.Length(), 0.08f, 1);
    }
}
