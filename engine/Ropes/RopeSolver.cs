using System.Numerics;

namespace Engine;

/// <summary>
/// Moves all ropes on its object and below it, together, so that several of them can hold one body. A rope that has none
/// above it gets one of its own.
/// </summary>
public sealed class RopeSolver : Component
{
    public Vector3 Gravity = new(0, -9.81f, 0);

    /// <summary>The share of its speed that a rope loses in a second, more or less.</summary>
    public float Damping = 0.5f;

    /// <summary>Parts of a step. More make ropes stiffer under load.</summary>
    [Stored]
    public int Parts { get; set => field = Limit.Keep(value, 1, MostParts, "RopeSolver.Parts"); } = 4;

    /// <summary>How often the ropes are put right in each part.</summary>
    [Stored]
    public int Iterations { get; set => field = Limit.Keep(value, 0, MostParts, "RopeSolver.Iterations"); } = 2;

    /// <summary>Whether its ropes lie on each other, and don't pass through.</summary>
    public bool RopesCollide;

    private const int MostParts = 100;

    private readonly RopeCrossings crossings = new();
    private readonly List<ParticleRope> ropes = [];
    private readonly List<PulledBody> pulled = [];
    private readonly List<RopeContact> contacts = [];
    private int step;

    /// <summary>Tells that a step is over, and <see cref="Contacts"/> are those of that step.</summary>
    public event Action<RopeSolver>? Stepped;

    /// <summary>What the ropes touched in the last step, or what they came very near to; triggers too.</summary>
    public ListView<RopeContact> Contacts => new(contacts);

    internal void Add(ParticleRope rope) => ropes.Add(rope);

    internal void Remove(ParticleRope rope) => ropes.Remove(rope);

    internal void Report(RopeContact contact) => contacts.Add(contact);

    /// <summary>The body as it is in this step.</summary>
    internal PulledBody Pull(Body3D body)
    {
        var seen = body.Pulled ??= new PulledBody(body);
        if (seen.Step == step && pulled.Contains(seen))
            return seen;

        seen.Begin(step);
        pulled.Add(seen);
        return seen;
    }

    internal void Step(float seconds, int physicsParts)
    {
        step++;
        pulled.Clear();
        contacts.Clear();
        foreach (var rope in ropes)
            rope.BeginStep(seconds);
        if (RopesCollide)
            crossings.Find(ropes, seconds);

        var length = seconds / Parts;
        for (var part = 1; part <= Parts; part++)
        {
            foreach (var body in pulled)
                body.Move(length);
            foreach (var rope in ropes)
                rope.Predict(length, part / (float)Parts);
            for (var i = 1; i <= Iterations; i++)
            {
                foreach (var rope in ropes)
                    rope.Solve(length, isLast: part == Parts && i == Iterations);
                if (RopesCollide)
                    crossings.Solve();
            }

            foreach (var rope in ropes)
                rope.EndPart(length);
        }

        foreach (var body in pulled)
            body.End(seconds, physicsParts);
        foreach (var rope in ropes)
            rope.EndStep(seconds);
    }

    /// <summary>Called when the whole physics has moved.</summary>
    internal void Tell()
    {
        for (var i = ropes.Count - 1; i >= 0; i--)
            if (i < ropes.Count)
                ropes[i].Run(static rope => ((ParticleRope)rope).Tell());
        Stepped?.Invoke(this);
    }

    protected internal override void OnEnable() => Physics3D.Add(this);

    protected internal override void OnDisable() => Physics3D.Remove(this);

    private protected override void DestroyOwn()
    {
        Stepped = null;
        foreach (var rope in ropes)
            if (rope.IsRunning)
                rope.FindSolver();
        ropes.Clear();
    }
}
