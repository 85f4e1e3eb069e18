using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>What a kind of bar can bear, and what it costs.</summary>
public sealed class SupportConfig : DataAsset
{
    public string placeSfx = "";
    public string destroySfx = "";
    public float massPerMeter = 1;
    public int moneyCostPerMeter;
    public float maxLength = 5;

    /// <summary>Whether its end connects with the points around, if the player wants that.</summary>
    public bool canConnectNearby;

    /// <summary>The force at which an end tears off.</summary>
    public float breakForce = 500;

    /// <summary>The same for the parts of a rope.</summary>
    public float ropePartBreakForce = 500;

    public Color previewColor = Color.White;
}

/// <summary>A part of the bridge between two points, on which it hangs by joints that may break.</summary>
public abstract class Supports : BraskNode<BraskGame>
{
    /// <summary>The layer of what is broken.</summary>
    protected const int BrokenLayer = 16;

    /// <summary>The ground holds better than another point.</summary>
    private const float HoldOfGround = 1.2f;

    /// <summary>How fast halves turn while they fall, in degrees a second, and how long until they are out of sight.</summary>
    private const float Spin = 80;
    private const float FallTime = 3;

    public string supportType = "";
    public Body2D rb = null!;
    public SupportConfig config = null!;

    /// <summary>What it was made from.</summary>
    [NotStored]
    public BraskReferObject selfTemplateRefer = new();

    [NotStored]
    public Vector2 startPosition;

    [NotStored]
    public Vector2 endPosition;

    [NotStored]
    public HingeJoint2D? startJoint;

    [NotStored]
    public HingeJoint2D? endJoint;

    [NotStored]
    public GridPoint? startPoint;

    [NotStored]
    public GridPoint? endPoint;

    /// <summary>How much it bears, as a part of what would break it.</summary>
    [NotStored]
    public float maxLoadPercent;

    [NotStored]
    public bool isBroken;

    [NotStored]
    public float curLength;

    private bool hasStretched;

    public float moneyCost => curLength * config.moneyCostPerMeter;

    public bool canConnectNearby => config.canConnectNearby;

    public float maxLength => config.maxLength;

    protected static float LoadOf(Joint2D joint) => joint.ReactionForce.Length() / joint.BreakForce;

    /// <summary>Lays it from one place to another.</summary>
    public virtual void UpdateCreatedBar(Vector3 start, Vector3 end)
    {
        (startPosition, endPosition) = (new Vector2(start.X, start.Y), new Vector2(end.X, end.Y));
        curLength = Vector2.Distance(startPosition, endPosition);
    }

    /// <summary>Hangs it on two points.</summary>
    public virtual void SetPoint(GridPoint curStartPoint, GridPoint curEndPoint)
    {
        (startPoint, endPoint) = (curStartPoint, curEndPoint);
        Hang(startJoint!, curStartPoint);
        Hang(endJoint!, curEndPoint);
    }

    public virtual void SetRigidbodyDynamic(bool isDynamic) => rb.Type = isDynamic ? BodyType.Dynamic : BodyType.Static;

    public virtual void SetAsBreak()
    {
        isBroken = true;
        maxLoadPercent = 1;
        Object.Layer = BrokenLayer;
        BraskGame.Vibrate(HapticType.LightImpact);
        BraskGame.PlaySound(config.destroySfx);
        BraskGame.ShowEffect("SupportBreakPuff", Transform.Position with { Z = -3 });
    }

    /// <summary>Gives it a body in space.</summary>
    internal abstract void Shadow(Physic3DWorldMgr space);

    /// <summary>Lets two halves fall where it was. Nothing but water stops them, and they go with the level.</summary>
    protected void FallApart()
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var half = Scene.Create("Half", BraskGame.Levels.curLevel!.Object).Add<Body2D>();
            half.AngularVelocity = side * Spin;
            ShowHalf(half, side);
            half.Object.Destroy(after: FallTime);
        }
    }

    /// <summary>Makes an object look like half of it, and puts it there.</summary>
    /// <param name="side">-1 for the left half, 1 for the right one.</param>
    protected abstract void ShowHalf(Body2D half, int side);

    /// <summary>It is gone for good, by the hand of the level.</summary>
    protected void OnP2DDestro()
    {
        if (!BraskGame.Bridge.RemoveConnection(startPoint!, endPoint!, out _, isRuntime: true))
            return;

        BraskGame.PlaySound(config.destroySfx);
        BraskGame.ShowEffect("SupportBreakPuff", Transform.Position with { Z = -3 });
        FallApart();
        BraskGame.Bridge.DeleteSupport(this);
    }

    /// <summary>Lets the player hear when it is near its end.</summary>
    protected void Groan()
    {
        if (maxLoadPercent > 0.8f && !hasStretched)
            BraskGame.PlaySound("rope-stretch");
        hasStretched = maxLoadPercent > 0.8f || (hasStretched && maxLoadPercent > 0.5f);
    }

    protected override void OnJointBreak2D(Joint2D joint)
    {
        Log.Info($"broken ->{joint.Object.Name}:{joint.ReactionForce.Length()} : {joint.BreakForce}");
        if (!isBroken)
            SetAsBreak();
    }

    private void Hang(HingeJoint2D joint, GridPoint point)
    {
        joint.ConnectedBody = point.rb;
        joint.BreakForce = config.breakForce * (point.notStatic ? 1 : HoldOfGround);
    }
}
