using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>Something in the way of cars. Some have a part that opens the way from time to time.</summary>
public sealed class ObstacleController : Component
{
    private static readonly LayerSet cars = LayerSet.Of(12);

    /// <summary>What rocks when a car hits it. It stands at a right angle to the obstacle.</summary>
    public Transform collidablePart = null!;

    public ObstacleCollisionAnimation? collisionAnimation;
    public ObstacleCollisionParticle? collisionParticle;

    public bool isMoving;
    public Transform? movablePart;
    public BoxCollider3D? blockingCollider;

    /// <summary>The places of the moving part, one after the other.</summary>
    public List<MovementData> movementData = [];

    private Rocking rocking = null!;

    public bool IsTilting => rocking.IsOn;

    public ObstacleData Data { get; private set; }

    /// <summary>From the corner of its cell to its middle.</summary>
    public Vector3 offset { get; private set; }

    public void Init(ObstacleData data)
    {
        Data = data;
        Stop();
        offset = Placement.OffsetOf(data.obstacle.size, data.angle);
        Transform.Rotation = Euler.ToRotation(new Vector3(0, data.angle, 0));
        Transform.Position = offset + Placement.CornerOf(data.position, data.angle, LevelController.CurrentLevel);
        if (isMoving && movementData.Count > 0)
            StartRoutine(Move());
    }

    public void Collide(Vector3 direction)
    {
        var heading = direction switch
        {
            { X: > 0.5f } => 90,
            { X: < -0.5f } => 270,
            { Z: > 0.5f } => 0,
            _ => 180,
        };
        if (collisionAnimation != null)
            collisionAnimation.Play(Vector3.Transform(-Vector3.UnitZ, Euler.ToRotation(new Vector3(0, heading, 0) - Transform.Angles)));
        if (collisionParticle != null)
            collisionParticle.Play(heading);
        StartRoutine(rocking.Begin(Data.angle, direction));
    }

    public void Disable()
    {
        Stop();
        Object.Active = false;
    }

    protected override void OnCreate() => rocking = new Rocking(collidablePart);

    private void Stop()
    {
        StopRoutines();
        rocking.End();
    }

    private IEnumerator<Wait> Move()
    {
        while (Enabled)
        {
            foreach (var stage in movementData)
            {
                while (!blockingCollider!.Enabled && stage.isInteractable && IsCarInTheWay())
                    yield return Wait.Seconds(0.1f);

                movablePart!.MoveLocalTo(stage.position, stage.duration).Ease(stage.easeFunction);
                blockingCollider.Enabled = stage.isInteractable;
                yield return Wait.Seconds(stage.duration);
                yield return Wait.Frame;
            }
        }
    }

    private bool IsCarInTheWay() =>
        Physics3D.IsAnyIn(Area3D.Box(Transform.Position + blockingCollider!.Offset, blockingCollider.Size, Transform.Rotation), cars);
}

/// <summary>One place of a moving part.</summary>
public struct MovementData
{
    public Ease easeFunction;
    public float duration;

    /// <summary>As seen from what it belongs to.</summary>
    public Vector3 position;

    /// <summary>Whether it blocks the way there.</summary>
    public bool isInteractable;
}
