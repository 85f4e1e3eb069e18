using System.Numerics;
using Engine;

namespace Flights;

/// <summary>Somebody who hangs, falls and lands: the bodies that feel what happens to him.</summary>
public sealed class RoleBehaviour : Component, IBattleStateListener
{
    private const float Lowest = -8;
    private const float Slow = 0.5f;
    private const float RestBeforeRising = 0.2f;
    private const float Height = 2.5f; // of what a lying body can still stand up on
    private const float Aside = 3; // where he is still seen whole
    private const float LeapSpeed = 11;

    private static readonly Vector3 before = new(0, 0, -0.8f); // what may still pass him

    public ERoleType mRoleType;
    public Body3D mLeftArmRigidbody = null!;
    public Body3D mRightArmRigidbody = null!;
    public RoleFigure mFigure = null!;
    public float mMassRatio = 1;

    private readonly List<(Body3D Body, Vector3 Place, Quaternion Turn)> mBodyList = []; // the trunk first
    private readonly List<(Vector3 Place, Quaternion Turn)> poses = []; // from which they go back
    private bool mIsCheckY;
    private bool isSad; // and gets up as soon as he lies still
    private float restTime; // how long he has been lying still

    public ERoleType RoleType => mRoleType;

    public bool IsDead { get; private set; }

    private Body3D Trunk => mBodyList[0].Body;

    /// <summary>Lets him hang freely.</summary>
    public void StartReady()
    {
        foreach (var (body, _, _) in mBodyList)
            (body.Type, body.Collides) = (BodyType.Dynamic, true);
        mFigure.Wash();
    }

    /// <summary>Takes him back to where he hung.</summary>
    public void ResetTrans(float t)
    {
        IsDead = mIsCheckY = isSad = false;
        Freeze();
        poses.Clear();
        foreach (var (body, _, _) in mBodyList)
            poses.Add((body.Transform.LocalPosition, body.Transform.LocalRotation));
        Tweens.Number(0, 1, t, GoBack).For(this).Ease(Ease.OutQuad);
        mFigure.Hang(t);
    }

    public void ChangeCharring() => mFigure.Blacken();

    public void TriggerDead() => IsDead = mIsCheckY = true;

    /// <summary>It is hot: he shoots up again, towards the middle, and falls back.</summary>
    public void Leap()
    {
        var velocity = new Vector3(-Trunk.Transform.Position.X / 2, LeapSpeed, 0);
        foreach (var (body, _, _) in mBodyList)
            body.Velocity = velocity;
    }

    /// <summary>Nobody holds him any more.</summary>
    public void Drop()
    {
        restTime = 0;
        mFigure.Fall();
    }

    /// <summary>He is safe, and nothing can happen to him any more.</summary>
    public void Land(Transform ground)
    {
        Freeze();
        mFigure.StandOn(ground, ground.Position, isGlad: true);
    }

    public void OnBattleResult(bool isWin) => isSad = !isWin;

    /// <summary>He doesn't expect to get there any more.</summary>
    internal void GiveUp() => isSad = true;

    protected override void OnCreate()
    {
        foreach (var body in FindAll<Body3D>(In.Children))
        {
            body.Type = BodyType.Kinematic;
            body.Mass *= mMassRatio;
            mBodyList.Add((body, body.Transform.LocalPosition, body.Transform.LocalRotation));
        }
    }

    protected override void OnFixedUpdate()
    {
        var isStill = Trunk.Type == BodyType.Dynamic && Trunk.Velocity.Length() < Slow;
        restTime = isStill ? restTime + Time.Step : 0;
        if (isSad && restTime > RestBeforeRising && !mFigure.IsUp)
            Rise();
    }

    protected override void OnLateUpdate()
    {
        if (!mIsCheckY || Trunk.Transform.Position.Y >= Lowest)
            return;

        mIsCheckY = false;
        Freeze();
    }

    private void Rise()
    {
        var layers = ~LayerSet.Of(GameDefine.LAYER_ROLE);
        if (Physics3D.CastRay(Trunk.Transform.Position, -Vector3.UnitY, Height, layers, triggers: false) is not { } hit)
            return;

        var place = hit.Point + before;
        mFigure.StandOn(hit.Collider.Transform, place with { X = Math.Clamp(place.X, -Aside, Aside) }, isGlad: false);
        SoundManager.Instance.PlaySorrow();
    }

    private void Freeze()
    {
        foreach (var (body, _, _) in mBodyList)
            (body.Type, body.Collides) = (BodyType.Kinematic, false);
    }

    private void GoBack(float part)
    {
        for (var i = 0; i < mBodyList.Count; i++)
        {
            var (body, place, turn) = mBodyList[i];
            body.Transform.LocalPosition = Vector3.Lerp(poses[i].Place, place, part);
            body.Transform.LocalRotation = Quaternion.Slerp(poses[i].Turn, turn, part);
        }
    }
}
