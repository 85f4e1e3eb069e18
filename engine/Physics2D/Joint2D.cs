using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;

namespace Engine;

/// <summary>Ties the body of its object to another one, or to the world. Anchors stretch along with their objects.</summary>
[Needs(typeof(Body2D))]
public abstract class Joint2D : AnyJoint
{
    private Joint? joint;
    private Body? ground; // if it hangs on the world
    private Vector2 pull; // force times time, summed up over the parts of a step
    private float twist;
    private float measured;
    private Matrix4x4 seen; // where the two objects were when it was made
    private Matrix4x4 seenConnected;
    private Vector2 seat;
    private bool isChanged;
    private bool keepsConnectedAnchor;
    private Body2D? connectedBody;
    private Vector2 anchor;
    private Vector2 connectedAnchor;
    private bool findsConnectedAnchor;
    private bool connectedCollide;

    private protected Joint2D(bool findsConnectedAnchor) => this.findsConnectedAnchor = findsConnectedAnchor;

    /// <summary>Without one, it hangs on a point of the world.</summary>
    [Stored]
    public Body2D? ConnectedBody
    {
        get => connectedBody;
        set
        {
            connectedBody = value;
            Change();
        }
    }

    /// <summary>Where it sits on its object.</summary>
    [Stored]
    public Vector2 Anchor
    {
        get => anchor;
        set => Set(ref anchor, value);
    }

    /// <summary>Where it sits on the other object or, without one, in the world. Setting it ends <see cref="FindsConnectedAnchor"/>.</summary>
    [Stored]
    public Vector2 ConnectedAnchor
    {
        get => connectedAnchor;
        set
        {
            connectedAnchor = value;
            findsConnectedAnchor = false;
            Change();
        }
    }

    /// <summary>Whether it joins the two as they lie when they are connected.</summary>
    [Stored]
    public bool FindsConnectedAnchor
    {
        get => findsConnectedAnchor;
        set => Set(ref findsConnectedAnchor, value);
    }

    /// <summary>Whether the two still bump into each other.</summary>
    [Stored]
    public bool ConnectedCollide
    {
        get => connectedCollide;
        set => Set(ref connectedCollide, value);
    }

    /// <summary>The force that it bore in the last step; while its bodies sleep, the last before.</summary>
    public Vector2 ReactionForce { get; private set; }

    public float ReactionTorque { get; private set; }

    internal override bool IsOverloaded =>
        joint != null && (ReactionForce.Length() > BreakForce || MathF.Abs(ReactionTorque) > BreakTorque);

    /// <summary>Whether something keeps it from what it wants: that is more than the library leaves by itself.</summary>
    internal bool IsStrained => joint != null && (joint.BodyA.Awake || joint.BodyB.Awake) && StrainOf(joint) > 0.01f;

    private protected Joint? Native => joint;

    /// <summary>Whether it is only made anew, and goes on measuring from where the two were when they were connected.</summary>
    private protected bool GoesOn => keepsConnectedAnchor;

    private Body2D Own => Get<Body2D>();

    private bool AreBothStill => !Own.Solid.IsDynamic && (connectedBody == null || !connectedBody.Solid.IsDynamic);

    /// <summary>Whether the other body was destroyed: then it holds nothing, until it gets another one.</summary>
    private bool HasLostBody => connectedBody == null && !ReferenceEquals(connectedBody, null);

    private protected abstract Joint Create(Body connected, Body own, Vector2 connectedAnchor, Vector2 anchor);

    /// <summary>Hands over what can be changed while it holds.</summary>
    private protected abstract void Tune(Joint joint);

    /// <summary>How far the two points are from the distance that they should have.</summary>
    private protected virtual float StrainOf(Joint joint) => 0;

    private protected void Adjust<T>(ref T field, T value)
    {
        field = value;
        if (joint == null)
            return;

        Tune(joint);
        joint.BodyA.Awake = true;
        joint.BodyB.Awake = true;
    }

    internal override void Change()
    {
        if (isChanged || !(IsRunning || joint != null))
            return;

        isChanged = true;
        Physics2D.Rebuild(this);
    }

    internal void Rebuild()
    {
        isChanged = false;
        Release();
        ReactionForce = Vector2.Zero; // else one that is used again could break by its former load
        ReactionTorque = 0;
        var body = Find<Body2D>(); // which somebody may have destroyed alone
        if (!IsRunning || HasLostBody || body == null || !body.IsInWorld || (connectedBody != null && !connectedBody.IsInWorld))
            return;
        if (connectedBody == body)
        {
            Physics2D.Failed.Add(this, "it can't hold a body to itself.");
            return;
        }

        var own = body.Solid;
        own.Follow();
        seen = Transform.ToWorld;
        seat = FindSeat();
        if (findsConnectedAnchor && !keepsConnectedAnchor)
            connectedAnchor = FindConnectedAnchor();

        var otherSeat = connectedAnchor;
        if (connectedBody != null)
        {
            connectedBody.Solid.Follow();
            seenConnected = connectedBody.Transform.ToWorld;
            otherSeat = Vector2.Transform(connectedAnchor, connectedBody.Solid.ToBody(seenConnected));
        }
        else
        {
            ground = Physics2D.MakeGround();
        }

        joint = Create(ground ?? connectedBody!.Solid.Body, own.Body, otherSeat, seat);
        keepsConnectedAnchor = false;
        joint.CollideConnected = connectedCollide;
        joint.Tag = this;
        Tune(joint);
        Physics2D.World.Add(joint);
        own.WakeAround();
    }

    /// <summary>Tries again, when a body has come into the world.</summary>
    internal void Retry()
    {
        if (joint == null)
            Change();
    }

    /// <summary>Takes it out of the physics.</summary>
    internal void Release()
    {
        if (joint == null)
            return;

        joint.BodyA.Awake = true;
        joint.BodyB.Awake = true;
        Physics2D.World.Remove(joint);
        if (ground != null)
            Physics2D.World.Remove(ground);
        (joint, ground) = (null, null);
    }

    /// <summary>
    /// While nothing moves the two, code may still arrange them. Later it can only stretch them, and the anchor with them.
    /// </summary>
    internal void Follow()
    {
        if (joint == null)
            return;

        if (AreBothStill)
        {
            if (Transform.ToWorld != seen || (connectedBody != null && connectedBody.Transform.ToWorld != seenConnected))
                Change();
        }
        else if (Vector2.Distance(FindSeat(), seat) > 0.001f * (1 + seat.Length()))
        {
            keepsConnectedAnchor = true;
            Change();
        }
    }

    /// <summary>Adds up what it bears in one part of a step. The bodies may fall asleep in between.</summary>
    internal void Measure(float seconds)
    {
        if (joint == null || !(joint.BodyA.Awake || joint.BodyB.Awake))
            return;

        measured += seconds;
        pull += joint.GetReactionForce(1 / seconds).ToEngine() * seconds;
        twist += joint.GetReactionTorque(1 / seconds) * seconds;
    }

    internal void EndStep()
    {
        if (measured == 0)
            return;

        ReactionForce = pull / measured;
        ReactionTorque = twist / measured;
        pull = Vector2.Zero;
        twist = measured = 0;
    }

    private protected override void TellBreak(Component component) => component.OnJointBreak2D(this);

    protected internal sealed override void OnEnable()
    {
        Physics2D.Add(this);
        Change();
    }

    protected internal sealed override void OnDisable()
    {
        Physics2D.Remove(this);
        Change();
    }

    private Vector2 FindSeat() => Vector2.Transform(anchor, Own.Solid.ToBody(Transform.ToWorld));

    private Vector2 FindConnectedAnchor()
    {
        var point = Transform.PointToWorld(new Vector3(anchor, 0));
        if (connectedBody != null)
            point = connectedBody.Transform.PointToLocal(point with { Z = connectedBody.Transform.Position.Z });
        return new Vector2(point.X, point.Y);
    }
}
