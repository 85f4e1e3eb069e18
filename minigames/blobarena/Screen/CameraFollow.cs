using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>The camera at the end of an arm: it follows the player, comes from near when a match begins, and backs away from a large jelly.</summary>
[Order(5)] // when all have moved
public sealed class CameraFollow : Component
{
    private const float TurnTime = 1.2f;
    private const float BackTime = 1.8f;
    private const float NearShare = 0.8f;
    private const float MoreForEachCell = 0.01f;

    public Camera mMainCamera = null!;

    /// <summary>The arm.</summary>
    public Transform mAngleTrans = null!;

    public Vector3 mInitFollowAngle;
    public float mInitFollowDistance = 36;
    public Vector3 mBattleFollowAngle;
    public float mBattleFollowDistance = 52;

    // How the camera goes to the pose of the match: it turns, comes near, and backs away.
    public Curve mAngleCurve = Curve.Straight(0, 0, 1, 1);
    public Curve mDistance1Curve = Curve.Straight(0, 0, 1, 1);
    public Curve mDistance2Curve = Curve.Straight(0, 0, 1, 1);

    private Transform? followed;
    private Vector3 angle;
    private float distance;
    private float growth;

    public void SetFollowTrans(Transform target) => (followed, growth) = (target, 0);

    public void ClearFollowTrans() => followed = null;

    /// <summary>The pose before the match, at once.</summary>
    public void TweenReady()
    {
        StopTween();
        (angle, distance) = (mInitFollowAngle, mInitFollowDistance);
    }

    /// <summary>Goes to the pose of the match.</summary>
    public void TweenBattle()
    {
        Tweens.Point(angle, mBattleFollowAngle, TurnTime, value => angle = value).Ease(mAngleCurve).Id(this).For(this);
        Tweens.Number(distance, mBattleFollowDistance * NearShare, TurnTime, value => distance = value).Ease(mDistance1Curve).Id(this).For(this);
        Tweens.Number(mBattleFollowDistance * NearShare, mBattleFollowDistance, BackTime, value => distance = value).Ease(mDistance2Curve).Delay(TurnTime).Id(this).For(this);
    }

    public void StopTween() => Tweens.Kill(this);

    protected override void OnLateUpdate()
    {
        if (followed != null)
        {
            Transform.Position = followed.Position;
            var cells = followed.Get<RoleBehaviour>().CellList.Count;
            growth += ((cells * MoreForEachCell) - growth) * Math.Min(Time.Step * 2, 1);
        }

        var turn = Euler.ToRotation(angle);
        mAngleTrans.LocalRotation = turn;
        mAngleTrans.LocalPosition = Vector3.Transform(new Vector3(0, 0, -distance * (1 + growth)), turn);
    }
}
