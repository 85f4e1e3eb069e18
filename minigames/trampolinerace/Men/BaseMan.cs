using System.Numerics;
using Engine;

namespace TrampolineRace;

public enum PlayerState
{
    Stand,
    Jump_Up,
    Jump_Down,
    Flying,
    Resault,
}

/// <summary>Bounces with a ball in his hands, and flies on when all goals before his trampoline are scored.</summary>
public abstract class BaseMan : Component
{
    private const float FlyTime = 2.5f;
    private const float SpinTime = 2;
    private const float Arch = 30;
    private const float LongAtSpeed = 0.1f;
    private const float FlatOnMat = 0.3f;
    private const float MatPart = 0.85f; // from here down he touches it

    /// <summary>The rival.</summary>
    public bool isAI;

    /// <summary>Of a way up, and of one down.</summary>
    public float Jump_CostTime = 1;

    public float Jump_Height = 7;
    public Vector3 Ball_ShootForce = new(0, 6, -6);

    /// <summary>Holds the ball.</summary>
    public SceneObject mBallRoot = null!;

    public SceneObject BallTemplate = null!;

    /// <summary>How high he rests above the place of a trampoline.</summary>
    public Vector3 privotY = new(0, 1, 0);

    /// <summary>Turns in somersaults, with all that is seen of him.</summary>
    public Transform Figure = null!;

    private bool isBouncing;
    private float bounce; // from 0 up to 1, and down to 2
    private Vector3 size;

    public PlayerState mPlayerState { get; protected set; }
    public Vector3 curTrampoPos { get; private set; }
    public int mTrampoIndex { get; protected set; }
    public List<Trampoline> Trampolines { get; } = [];

    /// <summary>The goals before each trampoline.</summary>
    public List<BasePart> BaseParts { get; } = [];

    public SceneObject? mBall { get; protected set; }
    public Animator mAnimator { get; private set; } = null!;

    protected static LevelEnter CurLevelEnter => TrampolineRaceEnter.Instance.curLevelEnter;

    /// <summary>Collects his lane, and stands at its beginning.</summary>
    public virtual void init()
    {
        mTrampoIndex = 0;
        var course = CurLevelEnter.Object.Children;
        Collect(Trampolines, course, trampoline => trampoline.isAI == isAI);
        Collect(BaseParts, course, part => part.isBossHoopStand || part.isAI == isAI);
        for (var i = 0; i < BaseParts.Count; i++)
            BaseParts[i].initIndex(i);

        StopBalls();
        curTrampoPos = Trampolines[0].Transform.Position;
        Rest();
        mAnimator.Play("Fanggun");
        AddBall();
    }

    public void startJump()
    {
        (mPlayerState, isBouncing) = (PlayerState.Jump_Up, true);
        JumpUp();
    }

    public int getCompNum()
    {
        var scored = 0;
        foreach (var part in BaseParts)
            scored += part.getCompNum();
        return scored;
    }

    public int GetPartLengh() => BaseParts.Count;

    /// <summary>Shows how he takes the end.</summary>
    public void Rsault(bool isWin)
    {
        mPlayerState = PlayerState.Resault;
        Stop();
        DropBall();
        mAnimator.CrossFade(isWin ? "Victory" : "Lose", 0.15f);
    }

    /// <summary>Back to the start of the race.</summary>
    public void OnReSet()
    {
        mPlayerState = PlayerState.Stand;
        Stop();
        DropBall();
        Transform.Rotation = Euler.ToRotation(new Vector3(0, -180, 0));
        init();
    }

    /// <summary>Stops wherever he is.</summary>
    public void Stop()
    {
        isBouncing = false;
        Tweens.Kill(Transform);
        Tweens.Kill(Figure);
        Figure.LocalRotation = Quaternion.Identity;
        mAnimator.Transform.LocalScale = size;
    }

    /// <summary>The height from which a ball falls into the next goal, wherever that will be by then.</summary>
    protected float FindRightHeight()
    {
        var goal = FindNext();
        if (goal == null)
            return float.PositiveInfinity;

        var (time, target) = (0f, Vector3.Zero);
        for (var i = 0; i < 3; i++) // each time it is known better when the ball will be there
        {
            target = goal.PlaceIn(time);
            time = (target.Z - mBallRoot.Transform.Position.Z) / Ball_ShootForce.Z;
        }

        return target.Y - (Ball_ShootForce.Y * time) - (Physics3D.Gravity.Y * time * time / 2);
    }

    protected virtual GoalTrigger? FindNext() => BaseParts[mTrampoIndex].FindNext();

    protected virtual void UpdateEvent()
    {
    }

    protected virtual void onFlyOver()
    {
        Stop();
        Rest();
        AddBall();
        startJump();
    }

    protected virtual void JumpUp()
    {
        bounce = 0;
        mAnimator.Play("Jump", 0, 0);
        Trampolines[Math.Min(mTrampoIndex, Trampolines.Count - 1)].Dip(); // after his last goal, he stays on his last one
        if (!isAI)
            SoundManager.Instance.PlayTrampoline();
    }

    /// <summary>Somersaults to another trampoline.</summary>
    protected void onFlyToNextStep(Vector3 targetPos)
    {
        curTrampoPos = targetPos;
        mPlayerState = PlayerState.Flying;
        Stop();
        StopBalls();
        mAnimator.CrossFade("Fly", 0.1f);
        Transform.MoveAlong(Bezier2Path(Transform.Position, curTrampoPos + privotY, Arch), FlyTime).Ease(Ease.Linear).OnComplete(onFlyOver);
        Figure.SpinLocalTo(new Vector3(-1080, 0, 0), SpinTime).Relative().Ease(Ease.InOutSine);
        SoundManager.Instance.PlayFly(isAI);
    }

    /// <summary>Lets go of the ball; where it lands depends only on how high that is.</summary>
    protected void Release()
    {
        mBall!.SetParent(CurLevelEnter.Object);
        mBall.Get<Ball>().Throw(Ball_ShootForce);
        mBall = null;
        mAnimator.Play("Shoot", 0, 0);
        SoundManager.Instance.PlayThrow(isAI);
    }

    protected override void OnCreate()
    {
        mAnimator = Get<Animator>(In.AllChildren);
        size = mAnimator.Transform.LocalScale;
    }

    protected override void OnUpdate()
    {
        if (isBouncing)
            Bounce();
        UpdateEvent();
    }

    /// <summary>A way in an arch, without its first point.</summary>
    /// <param name="arch">How far above its middle the way is bent.</param>
    public static Vector3[] Bezier2Path(Vector3 start, Vector3 end, float arch)
    {
        const int Steps = 15;
        var control = ((start + end) / 2) + new Vector3(0, arch, 0);
        var path = new Vector3[Steps];
        for (var i = 1; i <= Steps; i++)
        {
            var part = (float)i / Steps;
            path[i - 1] = Vector3.Lerp(Vector3.Lerp(start, control, part), Vector3.Lerp(control, end, part), part);
        }

        return path;
    }

    /// <summary>Nearest first; who stands beside another keeps his order.</summary>
    private static void Collect<T>(List<T> found, ListView<SceneObject> course, Predicate<T> isOwn) where T : Component
    {
        found.Clear();
        foreach (var part in course)
            if (part.Find<T>() is var own && own != null && isOwn(own))
                found.Add(own);
        var sorted = found.OrderByDescending(static part => part.Transform.Position.Z).ToList();
        found.Clear();
        found.AddRange(sorted);
    }

    private void StopBalls()
    {
        for (var i = 0; i < Trampolines.Count; i++)
            Trampolines[i].setCanStopBall(mTrampoIndex < i);
    }

    private void Rest() => Transform.Position = curTrampoPos + privotY;

    /// <summary>By its own clock, so that it is the same at any frame rate.</summary>
    private void Bounce()
    {
        bounce += Time.Step / Jump_CostTime;
        if (bounce >= 2)
        {
            var rest = bounce - 2;
            AddBall();
            JumpUp();
            bounce = rest;
        }

        var gone = bounce < 1 ? 1 - bounce : bounce - 1; // from the top
        var height = 1 - (gone * gone * gone);
        Transform.Position = curTrampoPos + privotY + new Vector3(0, height * Jump_Height, 0);
        var stretch = (LongAtSpeed * gone * gone) - (FlatOnMat * Math.Max((gone - MatPart) / (1 - MatPart), 0));
        mAnimator.Transform.LocalScale = size * new Vector3(1 - (stretch / 2), 1 + stretch, 1 - (stretch / 2));
    }

    private void AddBall()
    {
        if (mBall != null)
            return;

        mBall = Scene.Create(BallTemplate, mBallRoot);
        mBall.Transform.LocalPosition = Vector3.Zero;
    }

    private void DropBall()
    {
        if (mBall != null)
            mBall.Destroy();
        mBall = null;
    }
}
