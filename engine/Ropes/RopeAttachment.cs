using System.Numerics;

namespace Engine;

/// <summary>Holds a rope on the same object to something else, as long as it is enabled.</summary>
[Needs(typeof(ParticleRope))]
public sealed class RopeAttachment : Component
{
    public Transform? Target;

    /// <summary>Where on the target.</summary>
    public Vector3 Offset;

    /// <summary>Which part of the rope it holds: 0 is its start, 1 its end.</summary>
    public float Place;

    /// <summary>Whether the rope pulls on the target's body. If not, it only goes along.</summary>
    public bool Pulls;

    /// <summary>How far a force of 1 draws the rope away from the target.</summary>
    public float Compliance;

    private readonly RopeGrip grip = new();

    internal Vector3 Point => Target!.PointToWorld(Offset);

    internal bool Holds => IsRunning && Target != null;

    /// <summary>The particle that it holds, of so many.</summary>
    internal int ParticleOf(int count) => Math.Clamp((int)MathF.Round(Place * (count - 1)), 0, count - 1);

    /// <param name="from">Where the particle is.</param>
    internal RopeGrip BeginStep(RopeSolver solver, Vector3 from)
    {
        var body = Target!.Find<Body3D>(In.Parents);
        grip.Target = Target.Object;
        grip.Body = body != null && body.IsOn ? solver.Pull(body) : null;
        grip.Pulled = Pulls ? grip.Body : null;
        grip.Compliance = Compliance;
        (grip.From, grip.To) = (from, Point);
        grip.Arm = grip.Body != null ? grip.Body.ToLocal(Point) : Vector3.Zero;
        return grip;
    }
}

/// <summary>What holds a particle during one step.</summary>
internal sealed class RopeGrip
{
    public SceneObject Target { get; set; } = null!;

    /// <summary>What the particle goes along with; without one, it moves from one point to another.</summary>
    public PulledBody? Body { get; set; }

    /// <summary>The same, if the rope pulls on it.</summary>
    public PulledBody? Pulled { get; set; }

    /// <summary>On the body, seen from its centre.</summary>
    public Vector3 Arm { get; set; }

    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    public float Compliance { get; set; }
}
