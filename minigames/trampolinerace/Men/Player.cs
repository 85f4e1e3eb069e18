using Engine;
using Vesk.MiniGameBase;

namespace TrampolineRace;

/// <summary>The player's man: the first touch starts the race, each further one lets go of the ball.</summary>
public sealed class Player : BaseMan
{
    private const float Reach = 0.4f;
    private const float LastLook = 0.5f; // from his last goal to the podium

    /// <summary>Tells which one he is, until the race starts.</summary>
    public SceneObject Name = null!;

    /// <summary>A ball thrown now would fall into the next goal.</summary>
    public bool WouldScore => mBall != null && mPlayerState == PlayerState.Jump_Up && MathF.Abs(FindRightHeight() - mBallRoot.Transform.Position.Y) < Reach;

    public override void init()
    {
        base.init();
        Name.Active = true;
    }

    /// <param name="index">The part of his lane that has been cleared.</param>
    public void MoveToNext(int index)
    {
        if (index != mTrampoIndex)
            return;

        mTrampoIndex++;
        if (mTrampoIndex == Trampolines.Count)
        {
            mPlayerState = PlayerState.Resault;
            Tweens.CallLater(LastLook, () => CurLevelEnter.Settlement(isAI, false)).Id(Transform).For(this);
            return;
        }

        CurLevelEnter.mCameraFollow.isFollow = true;
        onFlyToNextStep(Trampolines[mTrampoIndex].Transform.Position);
        CurLevelEnter.mBattleView.ShowProcess_Player(mTrampoIndex, true);
    }

    /// <summary>On a stand for both, his is another.</summary>
    protected override GoalTrigger? FindNext() =>
        BaseParts[mTrampoIndex] is BossHoopStand stand ? stand.FindBefore(isAI) : base.FindNext();

    protected override void UpdateEvent()
    {
        foreach (var touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began && !Pointers.IsOverUi(touch.Finger))
                Press();
    }

    protected override void onFlyOver()
    {
        base.onFlyOver();
        CurLevelEnter.mCameraFollow.isFollow = false;
        CurLevelEnter.HidePassed();
    }

    private void Press()
    {
        if (CurLevelEnter.mGameState == GameState.Ready)
        {
            Name.Active = false;
            CurLevelEnter.firstShoot();
        }
        else if (CurLevelEnter.mGameState == GameState.Playing)
            ShootBall();
    }

    private void ShootBall()
    {
        if (mPlayerState != PlayerState.Jump_Up)
            return;

        if (mBall != null)
            Release();
        else
            Refusal.Show(Figure.Object);
    }
}
