using System.Numerics;
using Engine;

namespace BalloonRocket;

/// <summary>A balloon that pulls upwards, or a rocket that pushes aside. One object has the looks of all three.</summary>
public sealed class ToolScript : Component
{
    private const float Reach = 5; // from the thread's end into the picture
    private const float Nearby = 0.35f; // what the finger misses by so much still counts
    private const float SpringStrength = 1000;
    private const float SpringDamper = 20;
    private const float BurnOut = 1; // until the last spark is gone
    private const float Aside = 3.1f; // farther out, the picture's edge would hide a rocket's middle

    private static readonly Color loose = new(0.62f, 0.67f, 0.78f);

    public SceneObject mBalloon = null!;

    /// <summary>Of the balloon and both rockets, where a tap bursts them.</summary>
    public List<Transform> Middles = [];

    /// <summary>Blown up, once it is tied.</summary>
    public SceneObject mBalloonSkin = null!;

    /// <summary>Limp, in the finger's hand.</summary>
    public SceneObject mBalloonSkin1 = null!;

    // These are pale until they are tied.
    public SceneObject mLRocket = null!;
    public SceneObject mRRocket = null!;
    public SceneObject mLRocketFire = null!;
    public SceneObject mRRocketFire = null!;
    public SceneObject mBallonEffect = null!;
    public SceneObject mRocketEffect = null!;
    public LineRenderer mLineRenderer = null!;
    public float mForce = 120;
    public float mRocketForce = 150;

    /// <summary>Of the thread, while the finger has it.</summary>
    public float mLineLength = 0.7f;

    private Vector3 mBindPoint;
    private SceneObject? mBindObj;
    private Body3D mRigidbody = null!;

    public ToolState mState { get; private set; } = ToolState.Show;

    public ToolType mToolType { get; private set; }

    public Transform Middle => Middles[(int)mToolType - 1];

    /// <summary>The end of the thread.</summary>
    public Vector3 mContactPoint => Transform.Position - (Way * mLineLength);

    /// <summary>Where it pulls.</summary>
    private Vector3 Way => mToolType switch
    {
        ToolType.LeftRocket => -Vector3.UnitX,
        ToolType.RightRocket => Vector3.UnitX,
        _ => Vector3.UnitY,
    };

    public void SetTool(ToolType type)
    {
        mToolType = type;
        mState = ToolState.Show;
        mBalloon.Active = type == ToolType.Ballon;
        mLRocket.Active = type == ToolType.LeftRocket;
        mRRocket.Active = type == ToolType.RightRocket;
        mBalloonSkin.Active = false;
        mBalloonSkin1.Active = true;
    }

    /// <summary>Puts the end of its thread somewhere.</summary>
    public void HoldAt(Vector3 place) => Transform.Position = place + (Way * mLineLength);

    /// <returns>What the end of the thread is seen in front of, if that can be tied.</returns>
    public SceneObject? CheckContactPoint()
    {
        var from = mContactPoint;
        var way = Vector3.Normalize(from - Camera.Main!.Transform.Position);
        var found = Physics3D.CastRay(from, way, Reach, GameLayer.ToTieTo, triggers: false) ?? Physics3D.Sweep(Area3D.Sphere(from, Nearby), way, Reach, GameLayer.ToTieTo, triggers: false);
        if (found is not { } hit)
            return null;

        mBindPoint = hit.Point;
        return hit.Collider.Body != null ? hit.Collider.Body.Object : null;
    }

    public void BindPlayer(SceneObject obj)
    {
        mBindObj = Scene.Create("Tag", obj);
        mBindObj.Transform.Position = mBindPoint;
        Transform.Position = mBindPoint + (Way * (mToolType == ToolType.Ballon ? GameConst.BallonLine : GameConst.RocketLine));
        mLRocketFire.Active = mRRocketFire.Active = true;
        mLineRenderer.SetColors(Color.White, Color.White);
        Wake();

        mRigidbody.Type = BodyType.Dynamic;
        var knot = Transform.PointToLocal(mBindPoint);
        if (obj.Tag == GameTag.Player)
        {
            var hinge = Object.Add<HingeJoint3D>();
            (hinge.Axis, hinge.Anchor, hinge.ConnectedBody) = (Vector3.UnitZ, knot, obj.Get<Body3D>());
        }
        else
        {
            var spring = Object.Add<SpringJoint3D>();
            (spring.Spring, spring.Damper, spring.Anchor, spring.ConnectedBody) = (SpringStrength, SpringDamper, knot, obj.Get<Body3D>());
        }

        mState = ToolState.Bind;
        foreach (var collider in FindAll<Collider3D>(In.AllChildren))
            collider.Enabled = true;
        SoundManager.Instance.PlayBindEvent();
    }

    /// <summary>The balloon pops, the rocket burns out.</summary>
    public void PlayDestroyEffect()
    {
        if (mState != ToolState.Bind)
            return;

        mState = ToolState.None;
        var isBalloon = mToolType == ToolType.Ballon;
        mBalloon.Active = mLRocket.Active = mRRocket.Active = mLineRenderer.Enabled = false;
        mRocketEffect.Transform.Position = mRocketEffect.Transform.Position with { X = Middle.Position.X };
        (isBalloon ? mBallonEffect : mRocketEffect).Active = true;
        if (mBindObj != null)
            mBindObj.Destroy();
        foreach (var joint in FindAll<Joint3D>())
            joint.Destroy();
        mRigidbody.Simulated = false;
        if (isBalloon)
            SoundManager.Instance.PlayBalloonExplode();
        else
            SoundManager.Instance.PlayRocketExplode();
        Object.Destroy(BurnOut);
    }

    /// <summary>It gets its full look.</summary>
    private void Wake()
    {
        mBalloonSkin1.Active = false;
        mBalloonSkin.Active = true;
        mBalloonSkin.Transform.LocalScale = mBalloonSkin1.Transform.LocalScale;
        mBalloonSkin.Transform.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
        foreach (var rocket in (ReadOnlySpan<SceneObject>)[mLRocket, mRRocket])
        {
            rocket.Get<Dyed>().Colors.Clear();
            rocket.Get<Dyed>().Apply();
        }
    }

    protected override void OnCreate()
    {
        mRigidbody = Get<Body3D>();
        mLineRenderer.SetColors(loose, loose);
        mLRocketFire.Active = mRRocketFire.Active = false;
        foreach (var collider in FindAll<Collider3D>(In.AllChildren))
            collider.Enabled = false;
    }

    protected override void OnFixedUpdate()
    {
        if (mState == ToolState.Bind)
            mRigidbody.AddForce(Way * (mToolType == ToolType.Ballon ? mForce : mRocketForce));
    }

    protected override void OnLateUpdate()
    {
        if (mState == ToolState.None)
            return;

        var puller = mToolType switch { ToolType.LeftRocket => mLRocket.Transform, ToolType.RightRocket => mRRocket.Transform, _ => Transform };
        if (mState == ToolState.Bind && puller != Transform)
            KeepSeen(puller);
        mLineRenderer.Points[0] = puller.Position;
        mLineRenderer.Points[1] = mState == ToolState.Bind && mBindObj != null ? mBindObj.Transform.Position : mContactPoint;
    }

    /// <summary>Where it pushes a man against the wall, it slips back before him: a tap can still burst it.</summary>
    private void KeepSeen(Transform rocket)
    {
        var middle = Transform.PointToWorld(Way / 2).X;
        rocket.Position = Transform.Position + new Vector3(Math.Clamp(middle, -Aside, Aside) - middle, 0, 0);
    }
}
