using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>A hand or a foot. It hangs, clings to a hold, or follows the finger.</summary>
public sealed class LimbsCtrl : Component
{
    private const float Grown = 1.3f; // while it is dragged
    private const float Fastest = 10;
    private const float Arrived = 0.05f;
    private const float Grip = 0.3f; // so far the finger has to pull before a hold lets go
    private const float Rate = 10; // how soon it reaches its speed
    private const float ClingingRate = 2;
    private const float ReachOnceUsed = 0.5f; // makes it easier to take again
    private const float Parting = 1; // before what it has put down collides with the frog

    /// <summary>Doesn't mind what hurts others.</summary>
    public bool isExtendZhuanzi;

    /// <summary>When it can be dragged, and when it can't.</summary>
    public Color oriLimb;

    public Color lockLimb;

    /// <summary>What is seen of it, turned away from the body.</summary>
    public Transform look = null!;

    /// <summary>What it hangs on.</summary>
    public Transform Root = null!;

    private SphereCollider3D collider = null!;
    private LimbsTrigger trigger = null!;
    private RopeAttachment ropeAttachment = null!;
    private Dyed skin = null!;
    private Vector3 oriScale;
    private float colRadius;
    private Vector3 movePos;
    private float timer;

    public Body3D rig { get; private set; } = null!;

    public bool isDraging { get; private set; }

    /// <summary>What it carries.</summary>
    public Prop? prop { get; internal set; }

    /// <summary>The last one that clings can't be dragged, nor can one that waits for its button.</summary>
    public bool CanDrag
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            skin.Set("paint", value ? oriLimb : lockLimb);
        }
    }
    = true;

    public void OnPointerDown(Vector3 point)
    {
        if (!CanDrag)
        {
            Refusal.Show(look.Object);
            Refusal.Show(PlayerCtrl.Instance.face.Object, reach: 0.06f);
            return;
        }

        collider.Radius = colRadius;
        Transform.LocalScale = oriScale * Grown;
        isDraging = true;
        timer = 0;
        ropeAttachment.Pulls = false;
        movePos = point;
        AudioManager.Instance.PlayEffectAC("Take");
    }

    public void OnDrag(Vector3 point)
    {
        if (!isDraging || !CanDrag)
            return;

        rig.Type = BodyType.Dynamic;
        rig.GravityScale = 0;
        movePos = point;
    }

    public void OnPointerUp()
    {
        if (!isDraging)
            return;

        LetGo();
        trigger.CheckBoundary();
        collider.Radius = ReachOnceUsed;
        if (rig.Type != BodyType.Kinematic && prop != null && !Input.IsCanceled)
            PutDown();
        UIManager.Instance.fingerGuide.Understand();
    }

    /// <summary>Drops what it carries.</summary>
    public void PutDown()
    {
        if (prop == null)
            return;

        prop.StartRoutine(prop.IgnoreCollision(PlayerCtrl.Instance.head.Get<Collider3D>(), Parting));
        foreach (var limb in PlayerCtrl.Instance.limbs)
            prop.StartRoutine(prop.IgnoreCollision(limb.collider, Parting));
        prop.PutDown();
        prop = null;
    }

    /// <summary>The finger has left it, or the level is over.</summary>
    internal void LetGo()
    {
        Transform.LocalScale = oriScale;
        ropeAttachment.Pulls = true;
        isDraging = false;
        rig.Velocity = default;
        rig.GravityScale = 1;
        trigger.Forget();
    }

    internal void Fall()
    {
        trigger.Forget();
        rig.Type = BodyType.Dynamic;
    }

    protected override void OnCreate()
    {
        rig = Get<Body3D>();
        collider = Get<SphereCollider3D>();
        trigger = Get<LimbsTrigger>(In.Children);
        skin = look.Get<Dyed>();
        (oriScale, colRadius) = (Transform.LocalScale, collider.Radius);
        ropeAttachment = Object.Parent!.GetChild(Object.Name + "Rope").FindAll<RopeAttachment>().Find(end => end.Target == Transform)!;
        ropeAttachment.Pulls = true;
    }

    /// <summary>It starts slowly, the more so while it still clings, and stops where the finger is.</summary>
    protected override void OnFixedUpdate()
    {
        if (!isDraging || rig.Type != BodyType.Dynamic)
            return;

        var way = movePos - Transform.Position;
        way.Z = 0;
        var distance = way.Length();
        var clings = trigger.catchBoundary != null;
        if (distance < Arrived || (clings && distance <= Grip))
        {
            rig.Velocity = default;
            timer = distance < Arrived ? 0 : timer;
            return;
        }

        timer += Time.Step * (clings ? ClingingRate : Rate);
        rig.Velocity = way / distance * MathF.Min(Fastest * MathF.Min(timer, 1), distance / Time.Step);
    }

    protected override void OnLateUpdate()
    {
        var way = Transform.Position - Root.Position;
        var angle = MathF.Atan2(-way.X, way.Y);
        look.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
    }
}
