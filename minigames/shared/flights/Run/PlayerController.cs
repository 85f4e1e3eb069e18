using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace Flights;

/// <summary>Carries somebody along the drawn way, and knows what happens to him.</summary>
public sealed class PlayerController : Component, IBattleStateListener
{
    private const float LongestFall = 5;
    private const float Hope = 2.5f; // who isn't there by then has only moving things to wait for

    private static readonly Vector3 rolePlace = new(-0.04f, -2.144f, 0);

    public HandleBehaviour mHandle = null!;

    /// <summary>Who flies. If nobody is named, each level has somebody of its own.</summary>
    public RoleBehaviour? mRole;

    /// <summary>In units a second.</summary>
    public float mMoveSpeed = 3;

    private Vector3[] mMovePosArr = [];
    private int mMovePosNum;
    private int mCurPosIndex; // the last point that it has passed
    private bool mIsMoving;
    private float mElpaseTimeWhenBroken;
    private bool isFromPool;

    /// <summary>How much of the way it has flown, from 0 to 1.</summary>
    public float Flown => mMovePosNum > 1 ? (float)mCurPosIndex / (mMovePosNum - 1) : 0;

    private static bool IsRunningNow => WorldManager.Instance.CurGameState == EGameState.Running;

    public void InitStartPos(ERoleType roleType, Vector3 startPos, EFaceType faceType)
    {
        if (mRole == null || isFromPool)
            TakeRole(roleType);
        Transform.Position = startPos;
        Transform.LocalAngles = new Vector3(0, faceType == EFaceType.Left ? 180 : 0, 0);
        (mCurPosIndex, mIsMoving) = (0, false);
    }

    public void StartMove(Vector3[] posArr, int posNum) => (mMovePosArr, mMovePosNum) = (posArr, posNum);

    /// <summary>Something has knocked him off.</summary>
    public void OnTriggerBreak()
    {
        LetGo();
        if (IsRunningNow)
            SoundManager.Instance.PlayDamage(mRole!.RoleType);
    }

    /// <summary>Something has hit him badly.</summary>
    public void OnTriggerDead(EFxHitType eFxHitType)
    {
        LetGo();
        if (mRole!.IsDead)
            return;

        if (eFxHitType is EFxHitType.Fire or EFxHitType.DropMagma)
            mRole.ChangeCharring();
        if (eFxHitType == EFxHitType.DropMagma)
            mRole.Leap();
        mRole.TriggerDead();
        SoundManager.Instance.PlayDead(mRole.RoleType);
        WorldManager.Instance.OnFail();
    }

    /// <summary>He is there.</summary>
    /// <returns>Whether that has won the level.</returns>
    public bool OnTriggerDestination()
    {
        LetGo();
        if (mRole!.IsDead || !IsRunningNow)
            return false;

        WorldManager.Instance.OnSuccess();
        return true;
    }

    public void OnResetBattle(float t)
    {
        mHandle.Transform.MoveLocalTo(Vector3.Zero, t);
        mHandle.Rest();
        mRole!.ResetTrans(t);
        (mMovePosArr, mMovePosNum, mIsMoving) = ([], 0, false);
    }

    public void OnStartDraw()
    {
        mHandle.ConnectJoint();
        mRole!.StartReady();
        mRole.mFigure.Hold(mHandle.Transform);
        mHandle.Rest();
    }

    public void OnStartRun()
    {
        (mCurPosIndex, mIsMoving, mElpaseTimeWhenBroken) = (0, true, 0);
        mHandle.Fly();
    }

    protected override void OnFixedUpdate()
    {
        if (mIsMoving)
            Move(mMoveSpeed * Time.Step);
        if (!mHandle.IsBroken || !IsRunningNow)
            return;

        var before = mElpaseTimeWhenBroken;
        mElpaseTimeWhenBroken += Time.Step;
        if (before <= Hope && mElpaseTimeWhenBroken > Hope)
        {
            mRole!.GiveUp();
            GameHeader.SwellAgain();
        }

        if (mElpaseTimeWhenBroken > LongestFall)
            WorldManager.Instance.OnFail();
    }

    private void TakeRole(ERoleType type)
    {
        if (mRole != null)
        {
            mHandle.ClearConnectBody();
            TemplatePoolManager.Instance.Recycle(mRole.Object, -1);
        }

        mRole = TemplatePoolManager.Instance.Get<RoleBehaviour>(GameDefine.KeyOf(type));
        isFromPool = true;
        mRole.Object.SetParent(Object, keepWorldPose: false);
        mRole.Transform.LocalPosition = rolePlace;
        mHandle.AddConnectBody(mRole.mLeftArmRigidbody);
        mHandle.AddConnectBody(mRole.mRightArmRigidbody);
    }

    private void LetGo()
    {
        if (mHandle.IsBroken)
            return;

        mHandle.BreakJoint();
        mRole!.Drop();
    }

    /// <summary>Goes on along the way, past as many points as the step reaches.</summary>
    private void Move(float budget)
    {
        var place = mHandle.Transform.Position;
        while (mCurPosIndex < mMovePosNum - 1)
        {
            var target = mMovePosArr[mCurPosIndex + 1];
            var distance = Vector3.Distance(place, target);
            if (budget < distance)
            {
                mHandle.Body.MoveTo(place + ((target - place) * (budget / distance)));
                return;
            }

            budget -= distance;
            place = target;
            mCurPosIndex++;
        }

        mHandle.Body.MoveTo(place);
        mIsMoving = false;
        var hasCarried = !mHandle.IsBroken;
        LetGo();
        mHandle.Leave(hasCarried);
    }
}
