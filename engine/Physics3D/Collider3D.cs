using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Engine;

/// <summary>
/// A shape that others bump into or, as a trigger, that tells when something is inside. It belongs to the nearest
/// <see cref="Body3D"/> on its object or above; without one it stands still. It follows its object's scale.
/// </summary>
public abstract class Collider3D : AnyCollider
{
    public SurfaceMaterial? Material;

    private readonly List<RigidBodyShape> parts = [];
    private Solid3D? own; // without a body
    private Solid3D? solid;
    private Matrix4x4 seen;
    private Matrix4x4 fit;
    private bool isChanged;
    private Vector3 offset;

    /// <summary>The middle of the shape, from the object's position.</summary>
    [Stored]
    public Vector3 Offset
    {
        get => offset;
        set => Set(ref offset, value);
    }

    /// <summary>The body that it belongs to, if any.</summary>
    public Body3D? Body { get; private set; }

    internal override Component? Carrier => Body;

    /// <summary>The upright box around it, in the world; without a size while it is out of the physics.</summary>
    public Box Bounds
    {
        get
        {
            Physics3D.Sync();
            var bounds = Box.Empty;
            foreach (var part in parts)
                bounds = bounds.With(new Box(part.WorldBoundingBox.Min, part.WorldBoundingBox.Max));
            return parts.Count > 0 ? bounds : new Box(Transform.Position, Transform.Position);
        }
    }

    internal ListView<RigidBodyShape> Parts => new(parts);

    private protected Matrix4x4 Fit => fit;

    internal SurfaceMaterial Surface => Material != null ? Material : SurfaceMaterial.Default;

    /// <summary>Whether a point of the world lies in it. Nothing lies in a hollow mesh.</summary>
    public bool Contains(Vector3 point)
    {
        Physics3D.Sync();
        return Physics3D.Contains(this, point);
    }

    /// <summary>The point of it that is nearest to a point of the world; that point itself, if it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        Physics3D.Sync();
        return Physics3D.ClosestPoint(this, point);
    }

    /// <summary>Lists the colliders that overlap it, triggers too.</summary>
    public void FindOverlaps(List<Collider3D> found, LayerSet? layers = null) => Physics3D.FindOverlaps(this, found, layers);

    /// <summary>Adds the shapes that make it up.</summary>
    private protected abstract void Describe(ShapeBuilder3D shapes);

    /// <summary>Changes only what must change, if it can. If not, it is made anew.</summary>
    private protected virtual bool Renew() => false;

    internal override void Change()
    {
        if (isChanged || (!IsRunning && solid == null))
            return;

        isChanged = true;
        Physics3D.Rebuild(this);
    }

    internal void CheckBody()
    {
        if (Object.Find<Body3D>(In.Parents) != Body)
            Change();
    }

    internal void Rebuild()
    {
        isChanged = false;
        if (IsRunning && solid != null && Renew())
            return;

        Leave();
        if (!IsRunning)
            return;

        Body = Object.Find<Body3D>(In.Parents);
        if (Body != null && !(Body.IsOn && Body.Collides))
            return; // it will see to this when it takes part

        solid = Body != null ? Body.Solid : own ??= new Solid3D(this);
        solid.Follow();
        seen = Transform.ToWorld;
        fit = solid.ToBody(seen);
        NoteLayer();
        Physics3D.Shapes.Begin(fit);
        Describe(Physics3D.Shapes);
        foreach (var shape in Physics3D.Shapes.Made)
            Add(shape);
        if (Body != null)
            Physics3D.Weigh(Body);
    }

    /// <summary>Goes where its object has been moved; if that has changed its shape, it is made anew.</summary>
    internal void Follow()
    {
        if (own != null)
            own.Follow();
        if (solid == null || isChanged || Transform.ToWorld == seen)
            return; // one that is made anew may have lost its body

        seen = Transform.ToWorld;
        if (!IsNear(solid.ToBody(seen), fit))
            Change();
    }

    internal override void MeetAnew()
    {
        if (solid != null)
            Physics3D.MeetAnew(solid);
    }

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

    private protected void Add(RigidBodyShape shape)
    {
        Physics3D.SetOwner(shape, this);
        parts.Add(shape);
        solid!.Add(shape);
    }

    private protected void Remove(HashSet<RigidBodyShape> gone)
    {
        solid!.WakeOn(gone);
        solid.Body.RemoveShapes(gone, MassInertiaUpdateMode.Preserve);
        parts.RemoveAll(gone.Contains);
        foreach (var part in gone)
            Physics3D.ForgetOwner(part);
    }

    private static bool IsNear(in Matrix4x4 a, in Matrix4x4 b)
    {
        var size = SizeOf(b);
        return SizeOf(a - b) <= size * 0.0001f && (a.Translation - b.Translation).Length() <= (size + b.Translation.Length()) * 0.001f;

        static float SizeOf(in Matrix4x4 m) =>
            new Vector3(m.M11, m.M12, m.M13).Length() + new Vector3(m.M21, m.M22, m.M23).Length() + new Vector3(m.M31, m.M32, m.M33).Length();
    }

    private void Leave()
    {
        if (solid != null && parts.Count > 0 && solid.Body.IsValid) // else the body has gone, with all that was on it
        {
            solid.WakeAround();
            solid.Body.RemoveShapes(parts, MassInertiaUpdateMode.Preserve);
        }

        foreach (var part in parts)
            Physics3D.ForgetOwner(part);
        parts.Clear();

        if (Body != null)
            Physics3D.Weigh(Body);
        if (own != null)
            Physics3D.World.Remove(own.Body);
        Body = null;
        own = solid = null;
    }
}
