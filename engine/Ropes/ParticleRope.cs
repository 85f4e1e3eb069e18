using System.Numerics;

namespace Engine;

/// <summary>
/// A rope of particles (position-based dynamics), held by each <see cref="RopeAttachment"/> on its object. It lies on
/// colliders whose layers meet that of its object, but not on what it is attached to. If there is a
/// <see cref="LineRenderer"/>, that shows it; a <see cref="RopeRenderer"/> shows it in space.
/// </summary>
public sealed partial class ParticleRope : Component
{
    public float Radius = 0.05f;

    /// <summary>Of the whole rope.</summary>
    public float Mass = 0.6f;

    public float Friction = 0.3f;

    /// <summary>How far a force of 1 stretches a piece between two particles.</summary>
    public float Compliance;

    /// <summary>How easily it folds; 0 keeps it in soft bows.</summary>
    public float BendCompliance = 0.001f;

    /// <summary>How far apart its particles are, as near as may be.</summary>
    public float Spacing = 0.1f;

    /// <summary>Where it lies at first, seen from its object. Without points, it lies straight between what holds it.</summary>
    public List<Vector3> Path = [];

    /// <summary>Whether it tears where it has to bear more than <see cref="TearForce"/>.</summary>
    public bool Tears;

    public float TearForce = 1000;

    /// <summary>In how many places at once.</summary>
    public int TearsPerStep = 1;

    private const int MostParticles = 500;

    private RopeSolver? solver;
    private float length;
    private int count;
    private Vector3[] positions = [];
    private Vector3[] velocities = [];
    private Quaternion[] orientations = [];
    private bool[] isCut = []; // after each particle
    private Vector3[] last = []; // the positions before the last step
    private Vector3[] drawn = [];
    private int lastCount;

    /// <summary>Tells that a collider, which may be a trigger, begins to touch the rope.</summary>
    public event Action<Collider3D>? TouchBegun;

    public event Action<Collider3D>? TouchEnded;

    /// <summary>Tells after which particle it has torn.</summary>
    public event Action<int>? Torn;

    /// <summary>How long it is when nothing pulls; at first, as long as its way. It grows and shrinks at once, and gets more particles or fewer if need be.</summary>
    [Stored]
    public float Length
    {
        get => length;
        set
        {
            var before = length;
            length = MathF.Max(value, count > 0 ? 0.001f : 0); // 0 until it lies
            woundIn += MathF.Max(before - length, 0);
            if (count > 0 && (Piece > Spacing * 1.5f || Piece < Spacing * 0.5f))
                Resample(CountFor(length));
        }
    }

    public float PresentLength
    {
        get
        {
            var sum = 0f;
            for (var i = 1; i < count; i++)
                sum += isCut[i - 1] ? 0 : Vector3.Distance(positions[i - 1], positions[i]);
            return sum;
        }
    }

    /// <summary>How many particles it has.</summary>
    public int Count => count;

    /// <summary>Where the particles are, from start to end; to be read and written, as are those below.</summary>
    public Span<Vector3> Positions => positions.AsSpan(0, count);

    public Span<Vector3> Velocities => velocities.AsSpan(0, count);

    /// <summary>Their z axes point along the rope.</summary>
    public Span<Quaternion> Orientations => orientations.AsSpan(0, count);

    public bool IsTorn => isCut.AsSpan(0, count).Contains(true);

    /// <summary>The length of the rope between two particles.</summary>
    private float Piece => length / Math.Max(count - 1, 1);

    /// <summary>Whether the rope is whole between a particle and the next.</summary>
    public bool IsWholeAfter(int particle) => particle < count - 1 && !isCut[particle];

    /// <summary>Cuts it after a particle.</summary>
    public void Tear(int particle)
    {
        if (!IsWholeAfter(particle))
            return;

        isCut[particle] = true;
        Torn?.Invoke(particle);
    }

    /// <summary>Lays it along its way anew, whole and at rest.</summary>
    public void Lay()
    {
        var way = FindWay();
        var whole = 0f;
        for (var i = 1; i < way.Count; i++)
            whole += Vector3.Distance(way[i - 1], way[i]);
        if (length <= 0)
            length = MathF.Max(whole, 0.001f);
        Resize(CountFor(length));
        Array.Clear(velocities);
        Array.Clear(isCut);
        Array.Clear(strain);
        tornNow.Clear();
        for (var i = 0; i < count; i++)
            positions[i] = PointAt(way, whole * i / (count - 1));
        Array.Fill(orientations, Quaternion.Identity);
        Orient();
        lastCount = 0;
    }

    protected internal override void OnStart()
    {
        if (count == 0)
            Lay();
    }

    protected internal override void OnEnable() => FindSolver();

    protected internal override void OnDisable()
    {
        if (solver != null)
            solver.Remove(this);
        solver = null;
        EndTouches();
    }

    protected internal override void OnLateUpdate()
    {
        var line = Find<LineRenderer>();
        if (line == null)
            return;

        line.Points.Clear();
        line.Points.AddRange(FindDrawn());
    }

    internal void FindSolver()
    {
        solver = FindAll<RopeSolver>(In.Parents).Find(static solver => !solver.HasEnded);
        if (solver == null)
            solver = Add<RopeSolver>();
        solver.Add(this);
    }

    /// <summary>Where the particles are seen: between the last two steps, as the bodies that hold them are.</summary>
    internal ReadOnlySpan<Vector3> FindDrawn()
    {
        if (lastCount != count || !Physics3D.StepsItself)
            return Positions;

        var part = Time.PartOfFixedStep;
        for (var i = 0; i < count; i++)
            drawn[i] = Vector3.Lerp(last[i], positions[i], part);
        return drawn.AsSpan(0, count);
    }

    private protected override void DestroyOwn() => (TouchBegun, TouchEnded, Torn) = (null, null, null);

    private static Vector3 PointAt(List<Vector3> way, float distance)
    {
        for (var i = 1; i < way.Count; i++)
        {
            var part = Vector3.Distance(way[i - 1], way[i]);
            if (distance <= part && part > 0)
                return Vector3.Lerp(way[i - 1], way[i], distance / part);
            distance -= part;
        }

        return way[^1];
    }

    private int CountFor(float ofLength) => Math.Clamp((int)MathF.Round(ofLength / MathF.Max(Spacing, 0.001f)) + 1, 3, MostParticles);

    private List<Vector3> FindWay()
    {
        var way = Path.ConvertAll(Transform.PointToWorld);
        if (way.Count == 0)
            way.AddRange(FindAll<RopeAttachment>().Where(static held => held.Holds).OrderBy(static held => held.Place).Select(static held => held.Point));
        if (way.Count == 0)
            way.Add(Transform.Position);
        if (way.Count == 1)
            way.Add(way[0] - new Vector3(0, MathF.Max(length, Spacing), 0)); // hangs down
        return way;
    }

    /// <summary>Gives it another number of particles, which move as the rope did there.</summary>
    private void Resample(int newCount)
    {
        if (newCount == count)
            return;

        var (oldPositions, oldVelocities, oldTurns, oldCuts, last) = (Positions.ToArray(), Velocities.ToArray(), Orientations.ToArray(), isCut.AsSpan(0, count).ToArray(), count - 1);
        Resize(newCount);
        Array.Clear(isCut);
        for (var i = 0; i < count; i++)
        {
            var place = (float)last * i / (count - 1);
            var before = Math.Min((int)place, last - 1);
            positions[i] = Vector3.Lerp(oldPositions[before], oldPositions[before + 1], place - before);
            velocities[i] = Vector3.Lerp(oldVelocities[before], oldVelocities[before + 1], place - before);
            orientations[i] = oldTurns[before];
        }

        for (var i = 0; i < last; i++)
            if (oldCuts[i])
                isCut[Math.Min(i * (count - 1) / last, count - 2)] = true;
    }

    private void Resize(int newCount)
    {
        count = newCount;
        lastCount = 0;
        if (positions.Length >= count)
            return;

        positions = new Vector3[count];
        velocities = new Vector3[count];
        orientations = new Quaternion[count];
        isCut = new bool[count];
        last = new Vector3[count];
        drawn = new Vector3[count];
        ResizeSolving();
    }

    /// <summary>Turns each particle along the rope by the shortest way. What twist is left between neighbours then fades.</summary>
    private void Orient()
    {
        const float untwisting = 0.2f; // of it, in a step
        for (var i = 0; i < count; i++)
        {
            var (from, to) = (Math.Max(i - 1, 0), Math.Min(i + 1, count - 1));
            var along = positions[to] - positions[from];
            if (along.LengthSquared() < 1e-12f)
                continue;

            along = Vector3.Normalize(along);
            orientations[i] = TurnTo(orientations[i], along);
            if (i > 0 && !isCut[i - 1])
                orientations[i] = Quaternion.Slerp(orientations[i], TurnTo(orientations[i - 1], along), untwisting);
        }
    }

    /// <summary>Turns an orientation by the shortest way, so that it looks along.</summary>
    private static Quaternion TurnTo(Quaternion orientation, Vector3 along)
    {
        var before = Vector3.Transform(Vector3.UnitZ, orientation);
        var turn = new Quaternion(Vector3.Cross(before, along), 1 + Vector3.Dot(before, along));
        return turn.LengthSquared() < 1e-6f ? Euler.Look(along, Vector3.UnitY) : Quaternion.Normalize(Quaternion.Normalize(turn) * orientation);
    }
}
