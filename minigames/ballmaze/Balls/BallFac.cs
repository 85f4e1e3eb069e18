using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>Makes the marbles, counts them, and takes them back.</summary>
public sealed class BallFac : OneInLevel<BallFac>
{
    /// <summary>By this name, all parts of the maze know marbles.</summary>
    public const string BallName = "BC";

    private const float Room = 0.2f; // around each marble of the start: those that overlap fling each other through doors
    private const float Spread = 0.1f; // of new ones, in the plane of the maze

    public List<float> scaleList = [1];
    public List<Material> materialList = [];
    public SceneObject ballTemplate = null!;
    public PoolManager pm = null!;

    /// <summary>Those in play, the oldest first.</summary>
    public List<BallTrigger> ballList { get; } = [];

    /// <summary>As the player is told: those that a full jar has dropped count too.</summary>
    public int totalBallNum { get; private set; }

    /// <summary>The marbles of the start.</summary>
    public void BeginBornBall(Transform tran, int cnt)
    {
        for (var i = 0; i < cnt; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f); // as seeds lie in a sunflower
            Make(tran.Position + (new Vector3(cos, sin, 0) * Room * MathF.Sqrt(i)));
        }

        Count(cnt);
    }

    /// <summary>The marbles of a door. It has no effect on them, nor have those through which the first one came.</summary>
    public void FunctionDoorBornBall(Vector3 pos, int cnt, BallTrigger functionBall)
    {
        for (var i = 0; i < cnt; i++)
        {
            var ball = Make(pos + RandomPos());
            ball.AddParentDoor(functionBall.doorList);
            ball.Follow(functionBall);
        }

        Count(cnt);
    }

    /// <summary>A door has taken it.</summary>
    public void ReleaseBall(BallTrigger ball)
    {
        HideBall(ball);
        Count(-1);
    }

    /// <summary>Takes it away without counting it off.</summary>
    public void HideBall(BallTrigger ball)
    {
        ballList.Remove(ball);
        pm.ReleaseObject(ball.Object);
    }

    public void ClearAllBall()
    {
        for (var i = ballList.Count - 1; i >= 0; i--)
            pm.ReleaseObject(ballList[i].Object);
        ballList.Clear();
        totalBallNum = 0;
    }

    protected override void OnStart() => pm.WarmPool(ballTemplate, 10);

    private static Vector3 RandomPos() => new(Chance.Range(-Spread, Spread), Chance.Range(-Spread, Spread), 0);

    private static Vector3 RandomEuler() => new(Chance.Range(0f, 360f), Chance.Range(0f, 360f), Chance.Range(0f, 360f));

    private BallTrigger Make(Vector3 place)
    {
        var made = pm.SpawnObject(ballTemplate, place, Euler.ToRotation(RandomEuler()), MazeRotateCtrl.Instance.Object); // it turns with the maze until it leaves
        made.Name = BallName;
        made.Transform.LocalScale = new Vector3(scaleList[Chance.Range(0, scaleList.Count)]);
        var ball = made.Get<BallTrigger>();
        ball.doorList.Clear();
        ball.SetMaterial(materialList[Chance.Range(0, materialList.Count)]);
        ballList.Add(ball);
        return ball;
    }

    private void Count(int more)
    {
        totalBallNum += more;
        MainCtxEvtManager.PubEvt(MainEventDefine.UPDATE_BALL_NUM);
    }
}
