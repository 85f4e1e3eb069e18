using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;

namespace Engine;

/// <summary>Ties the body of its object to another one, or to the world. Anchors stretch along with their objects.</summary>
[Needs(typeof(Body3D))]
public abstract class Joint3D : AnyJoint
{
    private readonly List<Constraint> constraints = [];
    private Vector3 pull; // force times time, summed up over the parts of a step
    private Vector3 twist;
    private Matrix4x4 seen; // where the two objects were when it was made
    private Matrix4x4 seenConnected;
    private Vector3 seat;
    private Quaternion rest; // of this body, seen from the other, when they were connected
    private (int, int)? joined; // two bodies that it lets pass through each other
    private bool isChanged;
    private bool keepsConnectedAnchor;
    private Body3D? connectedBody;
    private Vector3 anchor;
    private Vector3 connectedAnchor;
    private bool findsConnectedAnchor = true;
    private bool connectedCollide;

    /// <summary>Without one, it hangs on a point of the world.</summary>
    [Stored]
    public Body3D? ConnectedBody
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
    public Vector3 Anchor
    {
        get => anchor;
        set => Set(ref anchor, value);
    }

    /// <summary>Where it sits on the other object or, without one, in the world. Setting it ends <see cref="FindsConnectedAnchor"/>.</summary>
    [Stored]
    public Vector3 ConnectedAnchor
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
    public Vector3 ReactionForce { get; private set; }

    public Vector3 ReactionTorque { get; private set; }

    internal override bool IsOverloaded =>
        IsHolding && (ReactionForce.Length() > BreakForce || ReactionTorque.Length() > BreakTorque);

    /// <summary>Whether it keeps the two from turning, which takes more work to solve.</summary>
    internal virtual bool IsStiff => false;

    private protected bool IsHolding => constraints.Count > 0;

    private Body3D Own => Get<Body3D>();

    private bool AreBothStill => !Own.Solid.IsDynamic && (connectedBody == null || !connectedBody.Solid.IsDynamic);

    /// <summary>Whether the other body was destroyed: then it holds nothing, until it gets another one.</summary>
    private bool HasLostBody => connectedBody == null && !ReferenceEquals(connectedBody, null);

    /// <summary>How easily the two are pushed apart: softness that suits grams would break up tons.</summary>
    private float Lightness => Sum(static body => body.MotionType == MotionType.Dynamic ? 1 / body.Mass : 0);

    private float AngularLightness => Sum(static body => body.MotionType == MotionType.Dynamic ? (body.InverseInertia.M11 + body.InverseInertia.M22 + body.InverseInertia.M33) / 3 : 0);

    private bool IsAwake => Own.IsAwake || (connectedBody != null && connectedBody.IsAwake);

    /// <summary>Holds the two together.</summary>
    /// <param name="connectedAnchor">In the world, as all that goes to the library.</param>
    private protected abstract void Create(Vector3 connectedAnchor, Vector3 anchor);

    /// <summary>Hands over what can be changed while it holds, and what depends on the length of a step.</summary>
    private protected virtual void Tune(float seconds, int parts)
    {
    }

    /// <summary>What it bore in the last part of a step.</summary>
    private protected abstract void Measure(out Vector3 impulse, out Vector3 angularImpulse);

    /// <summary>Makes a part of the joint, from the connected body to this one.</summary>
    private protected T Hold<T>() where T : Constraint, new()
    {
        var constraint = Physics3D.World.CreateConstraint<T>(connectedBody != null ? connectedBody.Solid.Body : Physics3D.World.NullBody, Own.Solid.Body);
        constraints.Add(constraint);
        return constraint;
    }

    private protected BallSocket HoldPoint(Vector3 connectedAnchor, Vector3 anchor)
    {
        var socket = Hold<BallSocket>();
        socket.Initialize(anchor);
        socket.Anchor1 = connectedAnchor;
        socket.Softness = 1e-5f * Lightness;
        return socket;
    }

    private protected FixedAngle HoldRotation()
    {
        var angle = Hold<FixedAngle>();
        MeasureFromRest(_ => angle.Initialize());
        angle.Softness = 1.3e-6f * AngularLightness; // with less, chains explode; with more, they sag
        return angle;
    }

    /// <summary>Has constraints measure their angles from how the two lay when they were connected. When it is only made anew, they may have turned since.</summary>
    /// <param name="initialize">Gets the rotation that this body had then.</param>
    private protected void MeasureFromRest(Action<Quaternion> initialize)
    {
        ref var own = ref Own.Solid.Body.Data;
        Quaternion other = connectedBody != null ? connectedBody.Solid.Body.Orientation : Quaternion.Identity;
        if (!keepsConnectedAnchor)
        {
            rest = Quaternion.Inverse(other) * own.Orientation;
            initialize(Transform.Rotation);
            return;
        }

        var now = own.Orientation;
        own.Orientation = Quaternion.Normalize(other * rest);
        initialize(own.Orientation);
        own.Orientation = now;
    }

    /// <summary>For what the next step takes over by itself.</summary>
    private protected void Adjust<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        WakeBoth();
    }

    internal override void Change()
    {
        if (isChanged || !(IsRunning || IsHolding))
            return;

        isChanged = true;
        Physics3D.Rebuild(this);
    }

    internal void Rebuild()
    {
        isChanged = false;
        Release();
        ReactionForce = ReactionTorque = Vector3.Zero; // else one that is used again could break by its former load
        var body = Find<Body3D>(); // which somebody may have destroyed alone
        if (!IsRunning || HasLostBody || body == null || !body.IsInWorld || (connectedBody != null && !connectedBody.IsInWorld))
            return;

        Own.Solid.Follow();
        seen = Transform.ToWorld;
        seat = FindSeat();
        if (findsConnectedAnchor && !keepsConnectedAnchor)
            connectedAnchor = FindConnectedAnchor();

        var otherPoint = connectedAnchor;
        if (connectedBody != null)
        {
            connectedBody.Solid.Follow();
            seenConnected = connectedBody.Transform.ToWorld;
            otherPoint = Vector3.Transform(connectedAnchor, seenConnected);
            if (!connectedCollide)
                Physics3D.Join((joined = Meeting.PairOf(Own, connectedBody)).Value, 1);
        }

        Create(otherPoint, Vector3.Transform(anchor, seen));
        keepsConnectedAnchor = false;
        Physics3D.MeetAnew(Own.Solid);
    }

    /// <summary>Tries again, when a body has come into the world.</summary>
    internal void Retry()
    {
        if (!IsHolding)
            Change();
    }

    internal bool Holds(Solid3D solid) =>
        IsHolding && (constraints[0].Body1 == solid.Body || constraints[0].Body2 == solid.Body);

    /// <summary>Has it made anew without looking where the other anchor is.</summary>
    internal void ChangeInPlace()
    {
        keepsConnectedAnchor = true;
        Change();
    }

    /// <summary>Takes it out of the physics.</summary>
    internal void Release()
    {
        if (joined is { } pair)
            Physics3D.Join(pair, -1);
        joined = null;
        if (!IsHolding)
            return;

        if (constraints[0].IsValid) // else a body has gone, and the joint with it
        {
            constraints[0].Body1.SetActivationState(true);
            constraints[0].Body2.SetActivationState(true);
            foreach (var constraint in constraints)
                Physics3D.World.Remove(constraint);
        }

        constraints.Clear();
    }

    /// <summary>
    /// While nothing moves the two, code may still arrange them. Later it can only stretch them, and the anchor with them.
    /// </summary>
    internal void Follow()
    {
        if (!IsHolding)
            return;

        if (AreBothStill)
        {
            if (Transform.ToWorld != seen || (connectedBody != null && connectedBody.Transform.ToWorld != seenConnected))
                Change();
        }
        else if (Vector3.Distance(FindSeat(), seat) > 0.001f * (1 + seat.Length()))
        {
            ChangeInPlace();
        }
    }

    internal void BeginStep(float seconds, int parts)
    {
        if (!IsHolding)
            return;

        pull = twist = Vector3.Zero;
        Tune(seconds, parts);
    }

    /// <summary>Adds up what it bears in one part of a step.</summary>
    internal void EndPart()
    {
        if (!IsHolding)
            return;

        Measure(out var impulse, out var angularImpulse);
        pull += impulse;
        twist += angularImpulse;
    }

    internal void EndStep(float seconds)
    {
        if (IsHolding && IsAwake)
            (ReactionForce, ReactionTorque) = (pull / seconds, twist / seconds);
    }

    private protected override void TellBreak(Component component) => component.OnJointBreak3D(this);

    protected internal sealed override void OnEnable()
    {
        Physics3D.Add(this);
        Change();
    }

    protected internal sealed override void OnDisable()
    {
        Physics3D.Remove(this);
        Change();
    }

    private float Sum(Func<RigidBody, float> ofBody)
    {
        var sum = ofBody(Own.Solid.Body) + (connectedBody != null ? ofBody(connectedBody.Solid.Body) : 0);
        return sum > 0 ? sum : 1;
    }

    private void WakeBoth()
    {
        if (!IsHolding)
            return;

        constraints[0].Body1.SetActivationState(true);
        constraints[0].Body2.SetActivationState(true);
    }

    private Vector3 FindSeat() => Vector3.Transform(anchor, Own.Solid.ToBody(Transform.ToWorld));

    private Vector3 FindConnectedAnchor()
    {
        var point = Transform.PointToWorld(anchor);
        return connectedBody != null ? connectedBody.Transform.PointToLocal(point) : point;
    }
}
