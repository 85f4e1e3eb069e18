using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine;

namespace BallMaze;

/// <summary>A marble, which remembers the doors that have no effect on it any more.</summary>
public sealed class BallTrigger : Component
{
    private const float Growth = 0.1f;

    /// <summary>Below the marble, so that it can grow while the marble has its size.</summary>
    public MeshRenderer meshRenderer = null!;

    private Body3D body = null!;
    private Vector3 carried;

    public List<SceneObject> doorList { get; } = [];

    public bool IsContainDoor(SceneObject door) => doorList.Contains(door);

    public void AddFunctionDoor(SceneObject door) => doorList.Add(door);

    public void AddParentDoor(List<SceneObject> parentDoorList) => doorList.AddRange(parentDoorList);

    public void SetMaterial(Material mat) => meshRenderer.Material = mat;

    public void OnSpawned()
    {
        body.Velocity = carried = Vector3.Zero;
        Tweens.Kill(meshRenderer.Transform);
        meshRenderer.Transform.LocalScale = new Vector3(0.3f);
        meshRenderer.Transform.ScaleTo(Vector3.One, Growth);
    }

    /// <summary>How fast the maze takes it along. Its own velocity makes up for that.</summary>
    internal void SetCarried(Vector3 velocity)
    {
        if (velocity == carried)
            return;

        body.Velocity += carried - velocity;
        carried = velocity;
    }

    /// <summary>Sets out as another one moves.</summary>
    internal void Follow(BallTrigger other) => (body.Velocity, carried) = (other.body.Velocity, other.carried);

    protected override void OnCreate() => body = Get<Body3D>();

    internal static bool IsBall(Collider3D other, [NotNullWhen(true)] out BallTrigger? ball)
    {
        ball = other.Object.Name == BallFac.BallName ? other.Object.Find<BallTrigger>() : null;
        return ball != null;
    }
}

/// <summary>Where the first marbles of a level appear.</summary>
public sealed class BallSpawner : Component
{
    protected override void OnStart() => BallFac.Instance.BeginBornBall(Transform, GameMgr.Instance.initBallNum);
}

/// <summary>The ground of the jar: when the jar holds too many, the one that came first makes room.</summary>
public sealed class DestroyTrigger : Component
{
    private readonly List<BallTrigger> balls = [];

    protected override void OnStart() => MainCtxEvtManager.AddEvtListener(MainEventDefine.DESTROY_BALL_EVENT, DestroyBall);

    protected override void OnDestroy() => MainCtxEvtManager.RemoveEvtListener(MainEventDefine.DESTROY_BALL_EVENT, DestroyBall);

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (BallTrigger.IsBall(other, out var ball) && !balls.Contains(ball))
            balls.Add(ball);
    }

    public void DestroyBall(object? data)
    {
        if (balls.Count == 0)
            return;

        var first = balls[0];
        balls.RemoveAt(0);
        BallFac.Instance.HideBall(first);
        MainCtxEvtManager.PubEvt(MainEventDefine.REMOVE_BALL_EVENT, first);
    }
}
