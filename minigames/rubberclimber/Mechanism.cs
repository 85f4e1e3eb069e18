using System.Numerics;
using Engine;

namespace RubberClimber;

public enum MoveWay
{
    /// <summary>To a point.</summary>
    Move,

    /// <summary>About a point.</summary>
    Rotate,
}

/// <summary>Moves a part to "point2" or turns it there about "point1", as long as all its buttons are down.</summary>
public class Mechanism : Component
{
    private const float TurnSpeed = 30; // degrees a second

    public List<MButton> mbts = [];
    public float moveTime = 1;
    public Transform moveGo = null!;
    public MoveWay moveWay;

    private Vector3 point1;
    private Vector3 point2;
    private Vector3 oriPoint;
    private float angle; // the way round: 1 or -1
    private bool moved; // the part is on its way back
    private bool rotating;

    public virtual void PutDownCheck() => Move(mbts.TrueForAll(static button => button.PutDown));

    /// <param name="putDown">Else it returns.</param>
    public void Move(bool putDown)
    {
        moved = !putDown;
        Tweens.Kill(moveGo);
        if (moveWay == MoveWay.Rotate)
            rotating = true;
        else
            moveGo.MoveTo(putDown ? point2 : oriPoint, moveTime).InFixedStep();
    }

    /// <summary>From one direction to another, clockwise as the player sees it.</summary>
    public static float VectorAngle(Vector3 from, Vector3 to) =>
        MathF.Atan2((from.Y * to.X) - (from.X * to.Y), (from.X * to.X) + (from.Y * to.Y)) * 180 / MathF.PI;

    protected override void OnCreate()
    {
        point1 = Object.GetChild("point1").Transform.Position;
        point2 = Object.GetChild("point2").Transform.Position;
        oriPoint = moveGo.Position;
        foreach (var button in mbts)
            button.mechanism = this;
    }

    protected override void OnStart() => angle = VectorAngle(moveGo.Position - point1, point2 - point1) >= 0 ? 1 : -1;

    protected override void OnFixedUpdate()
    {
        if (!rotating)
            return;

        var left = VectorAngle(moveGo.Position - point1, (moved ? oriPoint : point2) - point1);
        var turn = MathF.Min(TurnSpeed * Time.Step, MathF.Abs(left)) * (moved ? angle : -angle) * MathF.PI / 180;
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turn);
        moveGo.Position = point1 + Vector3.Transform(moveGo.Position - point1, rotation);
        moveGo.Rotation = rotation * moveGo.Rotation;
        rotating = MathF.Abs(left) >= 1;
    }
}

/// <summary>Opens for good when a key touches it.</summary>
public sealed class Lock : Mechanism
{
    public SceneObject closeLock = null!;
    public SceneObject openLock = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        closeLock.Active = true;
        openLock.Active = false;
    }

    protected override void OnTriggerBegin3D(Collider3D other) => Open(other.Object);

    protected override void OnContactBegin3D(Contact3D contact) => Open(contact.Other.Object);

    private void Open(SceneObject key)
    {
        if (key.Tag != TagManager.Key || closeLock == null)
            return;

        closeLock.Destroy();
        key.Destroy();
        openLock.Active = true;
        AudioManager.Instance.PlayEffectAC("OpenLock");
        FXManager.Instance.PlayFX("Place", Transform.Position, 1);
        Get<Collider3D>().Enabled = false;
        Move(true);
    }
}

public enum PutWay
{
    /// <summary>A lever, which stays down.</summary>
    Trigger,

    /// <summary>Down as long as something rests on it.</summary>
    Press,
}

/// <summary>Limbs and what they carry push it.</summary>
public class MButton : Component
{
    private const float Depth = -0.15f;
    private const float Tilt = 30;
    private const float Time = 0.2f;

    /// <summary>The part that moves.</summary>
    public Transform btn = null!;

    // Its colour, released and pressed.
    public Color oriMat = Color.FromBytes(0xff6042ea);
    public Color triggerMat = Color.FromBytes(0xff5bbf4d);

    public PutWay putWay;

    public Mechanism? mechanism { get; internal set; }

    public bool PutDown
    {
        get;
        set
        {
            field = value;
            Tweens.Kill(btn);
            if (putWay == PutWay.Press)
                btn.MoveLocalYTo(value ? Depth : 0, Time);
            else
                btn.TurnLocalTo(new Vector3(0, 0, value ? Tilt : 0), Time);
            btn.Get<Dyed>().Set("paint", value ? triggerMat : oriMat);
            AudioManager.Instance.PlayEffectAC(value ? "Press" : "Release");
            if (mechanism != null)
                mechanism.PutDownCheck();
        }
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (!PutDown && Counts(other))
            PutDown = true;
    }

    protected override void OnTriggerStay3D(Collider3D other)
    {
        if (putWay == PutWay.Press && !PutDown && Counts(other))
            PutDown = true;
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (putWay == PutWay.Press && Counts(other))
            PutDown = false;
    }

    private static bool Counts(Collider3D other) => other.Object.Layer is LayerManager.Limb or LayerManager.Prop;
}

/// <summary>As long as it is down, the extending hand can be dragged.</summary>
public sealed class MButtonExtend : MButton
{
    public LimbsCtrl extendLimb = null!;

    protected override void OnUpdate() => extendLimb.CanDrag = PutDown;
}

/// <summary>A limb that is dragged round its centre turns it; that moves or turns a part.</summary>
public sealed class Reel : Component
{
    private const float LeastTurn = 0.5f; // degrees
    private const float TurnShare = 0.1f;

    public MoveWay moveWay;
    public MoveAxis moveAxis = MoveAxis.Y;
    public Transform moveGo = null!;

    private Transform center = null!;
    private Vector3 LULimit; // left or above
    private Vector3 RDLimit; // right or below
    private LimbsTrigger? limb;

    public enum MoveAxis
    {
        X,
        Y,
    }

    protected override void OnCreate()
    {
        center = Object.Parent!.Transform;
        LULimit = Object.Parent.GetChild("LULimit").Transform.Position;
        RDLimit = Object.Parent.GetChild("RDLimit").Transform.Position;
    }

    protected override void OnTriggerStay3D(Collider3D other)
    {
        var reach = limb == null ? other.Find<LimbsTrigger>() : null;
        if (reach != null && reach.limb.isDraging)
            limb = reach;
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (limb != null && other.Object == limb.Object)
            limb = null;
    }

    protected override void OnFixedUpdate()
    {
        if (limb == null)
            return;

        var angle = -Mechanism.VectorAngle(Transform.Position - center.Position, limb.Transform.Position - center.Position);
        Turn(center, angle);
        if (MathF.Abs(angle) <= LeastTurn)
            return;

        if (moveWay != MoveWay.Move)
        {
            Turn(moveGo, angle * TurnShare);
            return;
        }

        var (place, way) = (moveGo.Position, -MathF.Sign(angle) * Time.Step);
        moveGo.Position = moveAxis == MoveAxis.Y
            ? place with { Y = Math.Clamp(place.Y + way, RDLimit.Y, LULimit.Y) }
            : place with { X = Math.Clamp(place.X + way, LULimit.X, RDLimit.X) };
    }

    private static void Turn(Transform part, float degrees) =>
        part.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180) * part.Rotation;
}

/// <summary>Carries a part round and round along its children.</summary>
public sealed class SliderWay : Component
{
    private const float Near = 0.1f;

    public Transform moveGo = null!;

    /// <summary>Units a second.</summary>
    public float moveTime = 5;

    private int moveCount; // the child it heads for

    protected override void OnFixedUpdate()
    {
        if (moveGo == null)
            return;

        var points = Object.Children;
        if (Vector3.Distance(moveGo.Position, points[moveCount].Transform.Position) < Near)
            moveCount = (moveCount + 1) % points.Count;
        var way = points[moveCount].Transform.Position - moveGo.Position;
        var place = moveGo.Position + (way * MathF.Min(1, moveTime * Time.Step / MathF.Max(way.Length(), 0.001f)));
        var body = moveGo.Object.Find<Body3D>();
        if (body != null)
            body.MoveTo(place);
        else
            moveGo.Position = place;
    }
}

/// <summary>Pricks limbs, which ends the level.</summary>
public sealed class DamageMechanism : Component
{
    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var reach = other.Find<LimbsTrigger>();
        var limb = other.Find<LimbsCtrl>();
        if ((reach != null && !reach.isExtendZhuanzi) || (reach == null && limb != null && !limb.isExtendZhuanzi))
        {
            AudioManager.Instance.PlayEffectAC("Hurt");
            RubberClimberEnter.Instance.Fail();
        }
        else if (other.Object.Tag == TagManager.Enemy)
        {
            other.Object.Destroy();
        }
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (contact.Other.Object.Tag is TagManager.Enemy or TagManager.Bubble)
            contact.Other.Object.Destroy();
    }
}
