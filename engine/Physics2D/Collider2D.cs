using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;

namespace Engine;

/// <summary>
/// A shape that others bump into or, as a trigger, that tells when something is inside. It belongs to the nearest
/// <see cref="Body2D"/> on its object or above; without one it stands still. It follows its object's scale.
/// </summary>
public abstract class Collider2D : AnyCollider
{
    private readonly List<Fixture> fixtures = [];
    private Solid2D? own; // without a body
    private Solid2D? solid;
    private Matrix4x4 seen;
    private Matrix3x2 fit;
    private bool isChanged;
    private bool keepsShapes; // though changed, since only some of them are others now
    private Vector2 offset;
    private SurfaceMaterial? material;

    /// <summary>The middle of the shape, from the object's position.</summary>
    [Stored]
    public Vector2 Offset
    {
        get => offset;
        set => Set(ref offset, value);
    }

    [Stored]
    public SurfaceMaterial? Material
    {
        get => material;
        set => Set(ref material, value);
    }

    /// <summary>The body that it belongs to, if any.</summary>
    public Body2D? Body { get; private set; }

    internal override Component? Carrier => Body;

    /// <summary>The upright rectangle around it, in the world; without a size while it is out of the physics.</summary>
    public Rect Bounds
    {
        get
        {
            Physics2D.Sync();
            if (fixtures.Count == 0)
                return new Rect(new Vector2(Transform.Position.X, Transform.Position.Y), Vector2.Zero);

            var min = new Vector2(float.PositiveInfinity);
            var max = -min;
            foreach (var fixture in fixtures)
            {
                var box = Physics2D.BoxOf(fixture);
                var skin = new Vector2(fixture.Shape is PolygonShape ? fixture.Shape.Radius : 0);
                min = Vector2.Min(min, box.LowerBound.ToEngine() + skin);
                max = Vector2.Max(max, box.UpperBound.ToEngine() - skin);
            }

            return new Rect(min, max - min);
        }
    }

    internal ListView<Fixture> Fixtures => new(fixtures);

    internal bool IsInPhysics => fixtures.Count > 0 && solid!.Body.Enabled;

    /// <summary>Whether a point of the world lies in it.</summary>
    public bool Contains(Vector2 point)
    {
        Physics2D.Sync();
        return IsInPhysics && Physics2D.Contains(this, point);
    }

    /// <summary>The point of it that is nearest to a point of the world; that point itself, if it lies inside.</summary>
    public Vector2 ClosestPoint(Vector2 point)
    {
        Physics2D.Sync();
        return Physics2D.ClosestPoint(this, point);
    }

    /// <summary>Lists the colliders that overlap it, triggers too.</summary>
    public void FindOverlaps(List<Collider2D> found, LayerSet? layers = null) => Physics2D.FindOverlaps(this, found, layers);

    /// <summary>Adds the shapes that make it up.</summary>
    private protected virtual void Describe(ShapeBuilder2D shapes)
    {
    }

    /// <summary>Makes its shapes. Who can tell which have changed keeps the others.</summary>
    private protected virtual void Fill(List<NativeShape> shapes)
    {
        Describe(Physics2D.Shapes);
        foreach (var shape in shapes)
            Add(shape);
    }

    internal override void Change()
    {
        keepsShapes = false;
        Enlist();
    }

    /// <summary>Has only those of its shapes made anew that have changed.</summary>
    private protected void ChangeSome()
    {
        if (!isChanged)
            keepsShapes = solid != null;
        Enlist();
    }

    internal void CheckBody()
    {
        if (Object.Find<Body2D>(In.Parents) != Body)
            Change();
    }

    internal void Rebuild()
    {
        isChanged = false;
        if (!keepsShapes || !IsRunning)
        {
            Leave();
            if (!IsRunning)
                return;

            Body = Object.Find<Body2D>(In.Parents);
            if (Body != null && !Body.IsInWorld)
                return; // it is about to wake, and will see to this again

            solid = Body != null ? Body.Solid : own ??= Physics2D.AddStatic(this);
            solid.Follow();
            seen = Transform.ToWorld;
            fit = solid.ToBody(seen);
            NoteLayer();
        }

        keepsShapes = false;
        Fill(Physics2D.Shapes.Begin(fit));
        if (Body != null)
            Physics2D.Weigh(Body);
    }

    /// <summary>Goes where its object has been moved; if that has changed its shape, it is made anew.</summary>
    internal void Follow()
    {
        if (own != null)
            own.Follow();
        if (solid == null || Transform.ToWorld == seen)
            return;

        seen = Transform.ToWorld;
        if (!IsNear(solid.ToBody(seen), fit))
            Change();
    }

    internal override void MeetAnew()
    {
        foreach (var fixture in fixtures)
        {
            fixture.CollisionGroup++; // the library asks its filter again for fixtures that change their group
            fixture.CollisionGroup--;
            fixture.Body.Awake = true;
        }
    }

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

    private static bool IsNear(in Matrix3x2 a, in Matrix3x2 b)
    {
        var size = MathF.Abs(b.M11) + MathF.Abs(b.M12) + MathF.Abs(b.M21) + MathF.Abs(b.M22);
        var change = a - b;
        var turned = MathF.Abs(change.M11) + MathF.Abs(change.M12) + MathF.Abs(change.M21) + MathF.Abs(change.M22);
        return turned <= size * 0.0001f && change.Translation.Length() <= (size + b.Translation.Length()) * 0.001f;
    }

    private protected Fixture Add(NativeShape shape)
    {
        if (Body == null)
            shape.Density = 0; // else the library weighs the whole after each shape
        var surface = material != null ? material : SurfaceMaterial.Default;
        var fixture = new Fixture(shape)
        {
            Tag = this,
            IsSensor = IsTrigger,
            Friction = surface.Friction,
            Restitution = surface.Bounciness,
        };
        solid!.Body.Add(fixture);
        fixtures.Add(fixture);
        return fixture;
    }

    private protected void Remove(HashSet<Fixture> gone)
    {
        foreach (var fixture in gone)
            fixture.Body.Remove(fixture);
        fixtures.RemoveAll(gone.Contains);
    }

    private void Enlist()
    {
        if (isChanged || (!IsRunning && solid == null))
            return;

        isChanged = true;
        Physics2D.Rebuild(this);
    }

    private void Leave()
    {
        foreach (var fixture in fixtures)
            if (fixture.Body?.World != null) // else the body has gone, with all that was on it
                fixture.Body.Remove(fixture);
        fixtures.Clear();

        if (Body != null)
            Physics2D.Weigh(Body);
        if (own != null)
            Physics2D.RemoveStatic(own);
        Body = null;
        own = solid = null;
    }
}
