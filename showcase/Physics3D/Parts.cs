/*
 * Parts for 3D scenes that work independently of each other. Toy, Meadow and BrickWall build
 * colliders, a mesh or joints at the start; the others drop, light or move things as time goes on.
 * Meadow alone also builds its mesh anew in every frame, and Drops never ends its routine.
 */
using System.Numerics;
using Engine;

namespace Showcase.Physics3D;

/// <summary>Makes things as solid as they look.</summary>
public sealed class Toy : Component
{
    protected override void OnCreate()
    {
        foreach (var look in FindAll<MeshRenderer>(In.Children))
        {
            // The collider takes the very mesh that is drawn, so a renderer needs its mesh before
            // OnCreate.
            var collider = look.Add<MeshCollider3D>();
            (collider.Mesh, collider.IsSolid) = (look.Mesh, true);
        }
    }
}

/// <summary>Drops one thing after the other. When there are too many, the oldest go.</summary>
public sealed class Drops : Component
{
    public List<SceneObject> Things = [];
    public int Most = 40;
    public float Pause = 0.4f;
    public float Width = 3;

    private readonly Queue<SceneObject> dropped = [];

    protected override void OnStart() => StartRoutine(Drop());

    private IEnumerator<Wait> Drop()
    {
        for (var count = 0; ; count++)
        {
            // Anywhere in a square around this object, with sides of twice Width: 6 by 6 at first.
            var place = Transform.Position + new Vector3(Chance.Range(-Width, Width), 0, Chance.Range(-Width, Width));
            // The count picks the thing and turns it: number 2 is turned by 40 and 100, so equal
            // things fall differently.
            dropped.Enqueue(Scene.Create(Things[count % Things.Count], place, Euler.ToRotation(new Vector3(count * 20, count * 50, 0))));
            // Checked after adding, so at most Most things stay.
            if (dropped.Count > Most)
                dropped.Dequeue().Destroy();
            yield return Wait.Seconds(Pause);
        }
    }
}

/// <summary>Shines while something is inside its trigger.</summary>
public sealed class Lamp : Component
{
    public Color Light;

    /// <summary>
    /// Several things can be inside at once; only when the last leaves does it go dark.
    /// </summary>
    private int visitors;

    protected override void OnTriggerBegin3D(Collider3D other) => Shine(+1);

    protected override void OnTriggerEnd3D(Collider3D other) => Shine(-1);

    private void Shine(int change)
    {
        visitors += change;
        foreach (var look in FindAll<MeshRenderer>(In.Children))
            look.Values.Set("_EmissionColor", visitors > 0 ? Light : Color.Black);
    }
}

/// <summary>A meadow with a hole that wanders about and swallows what stands there.</summary>
public sealed class Meadow : Component
{
    public Color Grass;
    public Color Earth;
    public float HoleSize = 1.3f;

    private const int Rings = 24;
    private const int Spokes = 48;
    private const float Reach = 28;

    /// <summary>
    /// Renderer and collider hold this same mesh, so Dig changes what is seen and what carries.
    /// </summary>
    private readonly Mesh mesh = new();

    protected override void OnStart()
    {
        // Dug before it is handed over, so that neither component begins with an empty mesh.
        Dig(Vector3.Zero);
        Add<MeshRenderer>().Mesh = mesh;
        Add<MeshCollider3D>().Mesh = mesh;
    }

    /// <summary>
    /// The two paces differ, so the hole does not just run along a line. It stays within 3 of the
    /// middle on each axis, far inside Reach.
    /// </summary>
    protected override void OnUpdate() => Dig(new Vector3(3 * MathF.Sin(Time.Now * 0.8f), 0, 3 * MathF.Sin(Time.Now * 1.1f)));

    /// <summary>Rings lead from the rim of the hole to that of the meadow; the first ones go down.</summary>
    private void Dig(Vector3 hole)
    {
        mesh.Clear();
        // Ring -1 is the bottom of the hole, ring 0 its rim and ring 23 the edge of the meadow: 25
        // rows of 48 points, 1200 in all.
        for (var ring = -1; ring < Rings; ring++)
        {
            // Ring -1 counts as 0 here, so the bottom lies straight below the rim.
            var part = MathF.Max(ring, 0) / (Rings - 1f);
            for (var spoke = 0; spoke < Spokes; spoke++)
            {
                var angle = spoke * 2 * MathF.PI / Spokes;
                var direction = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
                // Squaring crowds the rings around the hole: ring 12 is only 27% of the way out.
                // At 1 the hole no longer matters, so the outer edge stands still.
                var point = Vector3.Lerp(hole + (direction * HoleSize), direction * Reach, part * part);
                // The wall goes down by 2, and its normals point into the hole.
                mesh.Vertices.Add(ring < 0 ? point - new Vector3(0, 2, 0) : point);
                mesh.Normals.Add(ring < 0 ? -direction : Vector3.UnitY);
                mesh.Colors.Add(ring < 0 ? Earth : Grass);
            }
        }

        // Here 0 is the bottom row, as rows are counted by their place in the list. 24 strips join
        // the 25 rows.
        for (var ring = 0; ring < Rings; ring++)
        {
            for (var spoke = 0; spoke < Spokes; spoke++)
            {
                // The last spoke joins the first again: after 47 comes 0, which closes the ring.
                var (a, b) = ((ring * Spokes) + spoke, (ring * Spokes) + ((spoke + 1) % Spokes));
                // Two triangles for each field, with their corners in the same turning order, so
                // that both face the same way.
                mesh.Triangles.AddRange([a, b, b + Spokes, a, b + Spokes, a + Spokes]);
            }
        }

        mesh.Apply();
    }
}

/// <summary>Builds a wall whose bricks stick together until something hits them hard.</summary>
public sealed class BrickWall : Component
{
    public SceneObject Brick = null!;
    public int Columns = 5;
    public int Rows = 5;
    public Vector2 Size = Vector2.One;
    public float Strength = 400;

    protected override void OnStart()
    {
        // Holds the latest brick of each column. It is empty for the lowest row, whose joints get
        // no connected body.
        var below = new Body3D?[Columns];
        for (var row = 0; row < Rows; row++)
        {
            for (var column = 0; column < Columns; column++)
            {
                // Centres the row on this object: five columns lie at -2 to 2 times the width,
                // four at -1.5 to 1.5.
                var place = new Vector3((column - ((Columns - 1) / 2f)) * Size.X, row * Size.Y, 0);
                var brick = Scene.Create(Brick, Transform.PointToWorld(place), Transform.Rotation);
                var joint = brick.Add<FixedJoint3D>();
                (joint.ConnectedBody, joint.BreakForce) = (below[column], Strength);
                // Only after the joint is set, or the brick would be tied to itself. Bricks are
                // tied to the one below, not to their neighbours.
                below[column] = brick.Get<Body3D>();
            }
        }
    }
}

/// <summary>Walks to one place after the other and goes round what is in the way.</summary>
public sealed class Walks : Component
{
    public List<Vector3> Places = [];
    public float Speed = 2;

    private int next;

    protected override void OnUpdate()
    {
        var way = Places[next] - Transform.Position;
        // Height is left out, or a place above or below could never be reached.
        way.Y = 0;
        // Near enough counts as there. This also keeps a way of zero length from being normalized
        // below.
        if (way.Length() < 0.3f)
        {
            next = (next + 1) % Places.Count;
            return;
        }

        var come = Get<CharacterController>().Move(Vector3.Normalize(way) * Speed * Time.Step);
        // A move of its own presses the walker down; its result is not used, so it does not affect
        // the turning.
        Get<CharacterController>().Move(new Vector3(0, -2 * Time.Step, 0));
        come.Y = 0;
        // Turns to where it really went, not where it wanted to go. When it hardly moves, it keeps
        // its direction.
        if (come.Length() > 0.001f)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Euler.Look(come, Vector3.UnitY), 0.1f);
    }
}

/// <summary>Goes to and fro.</summary>
public sealed class Sways : Component
{
    public Vector3 Way;
    public float Pace = 1;

    private Vector3 start;

    protected override void OnStart() => start = Transform.Position;

    /// <summary>
    /// Reckoned from the start each time, so no error adds up.
    /// </summary>
    protected override void OnFixedUpdate() => Transform.Position = start + (Way * MathF.Sin(Time.Now * Pace));
}
