using Engine;

namespace TrampolineRace;

/// <summary>The rival. Now and then he decides to throw, and how well; then he waits until the ball is as high as that needs.</summary>
public sealed class AIPlayer : BaseMan
{
    private const float BallHeight = 0.3f;
    private const float Miss = 1; // from the right height
    private const float Near = 0.2f; // enough, since at the top he hardly moves, and a hoop may be quicker than he is

    private LevelStaticItem curlevelSI = null!;
    private float lastShootTime;
    private float lastHeight;
    private bool hits; // this time
    private float chance;

    private float Lowest => curTrampoPos.Y + privotY.Y + BallHeight;

    /// <summary>He has decided to throw.</summary>
    public bool CanShoot { get; private set; }

    /// <summary>The height at which he will let go.</summary>
    public float ShootPosY { get; private set; }

    public override void init()
    {
        base.init();
        curlevelSI = StaticPool.Get<LevelStatic>().GetByKey(CurLevelEnter.curLv)
            ?? throw new InvalidDataException($"The table has no level {CurLevelEnter.curLv}.");
        (CanShoot, lastShootTime) = (false, 0);
    }

    /// <param name="index">The part of his lane that has been cleared.</param>
    public void MoveToNext(int index)
    {
        if (index != mTrampoIndex)
            return;

        mTrampoIndex++;
        if (mTrampoIndex == Trampolines.Count)
        {
            CurLevelEnter.Settlement(true, false);
            return;
        }

        onFlyToNextStep(Trampolines[mTrampoIndex].Transform.Position);
        CurLevelEnter.mBattleView.ShowProcess_Ai(mTrampoIndex, true);
    }

    /// <summary>How often he hits now, in percent.</summary>
    public int getCurRate() => curlevelSI.RateAt(getCompNum() - CurLevelEnter.mPlayer.getCompNum());

    protected override void UpdateEvent()
    {
        if (mPlayerState != PlayerState.Jump_Up)
            return;

        var height = mBallRoot.Transform.Position.Y;
        if (!CanShoot)
            Decide();
        else if (mBall != null)
            Aim(height);
        lastHeight = height;
    }

    protected override void onFlyOver()
    {
        base.onFlyOver();
        CanShoot = false;
    }

    /// <summary>The ball was at its lowest, though perhaps between two frames.</summary>
    protected override void JumpUp()
    {
        base.JumpUp();
        lastHeight = Lowest;
    }

    /// <summary>Lets go when the ball passes the height that he has chosen, however long the frames are.</summary>
    private void Aim(float height)
    {
        if (hits)
            ShootPosY = FindHitHeight();
        if (ShootPosY < Math.Min(height, lastHeight) - Near || ShootPosY > Math.Max(height, lastHeight) + Near)
            return;

        var ball = mBall!.Transform;
        Release();
        ball.Position = ball.Position with { Y = ShootPosY };
        CanShoot = false;
    }

    private void Decide()
    {
        lastShootTime += Time.Step;
        if (lastShootTime <= curlevelSI.m_aiShotInterval)
            return;

        (CanShoot, lastShootTime) = (true, 0);
        hits = Chance.Range(0, 100) <= getCurRate();
        chance = Chance.Value;
        ShootPosY = hits ? FindHitHeight() : FindWrongHeight(FindRightHeight(), Lowest, Lowest + Jump_Height);
    }

    /// <summary>Boxes that carry the goal too high for him are hit anywhere.</summary>
    private float FindHitHeight()
    {
        var (right, highest) = (FindRightHeight(), Lowest + Jump_Height);
        return (right < Lowest || right > highest) && BaseParts[mTrampoIndex].HasBoxes
            ? float.Lerp(Lowest, highest, chance)
            : Math.Clamp(right, Lowest, highest);
    }

    /// <summary>Anywhere above or below the right one, where there is more room.</summary>
    private static float FindWrongHeight(float right, float low, float high)
    {
        var upper = Math.Clamp(right + Miss, low, high);
        var lower = Math.Clamp(right - Miss, low, high);
        return high - upper > lower - low ? Chance.Range(upper, high) : Chance.Range(low, lower);
    }
}
