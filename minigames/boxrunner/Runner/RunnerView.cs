using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>
/// The camera behind the runner. It steps back as his stack grows, and keeps the whole width of the course in view, and the
/// far end of the bricks among which he is.
/// </summary>
public sealed class RunnerView : Component
{
    private const float HighStack = 15 * DimianItem.Height; // from there on, one looks down more steeply

    private const float LookAhead = 4;

    private static readonly Vector3 FromMoreAbove = new(0, 0.7f, 0.1f); // for each row that the header would hide

    public Transform Target = null!;
    public GroundInfo course = null!;

    /// <summary>Where it stands, seen from a runner without bricks.</summary>
    public Vector3 Offset;

    /// <summary>As far one sees from there below the header, measured from the runner.</summary>
    public float Sight = 10;

    public float Pitch = 50;
    public float PitchOfHighStack = 55;

    /// <summary>How much of the runner's way to the side it goes.</summary>
    public float ShareOfSide = 0.5f;

    public float Damping = 0.25f;

    /// <summary>Where it stands while the runner tries on looks: he is large then, in the lower part of the picture.</summary>
    public Vector3 OffsetOfFitting = new(0, 7, -6.6f);

    public float PitchOfFitting = 30;

    private Vector3 velocity;
    private float pitchVelocity;
    private float pitch;

    /// <summary>That of the stack.</summary>
    [NotStored]
    public float Height;

    [NotStored]
    public bool IsFitting;

    /// <summary>Goes there at once.</summary>
    public void Jump()
    {
        velocity = default;
        pitch = Pitch;
        Transform.Position = Goal();
    }

    protected override void OnLateUpdate()
    {
        var (place, goal) = (Transform.Position, Goal());
        Transform.Position = new Vector3(
            Smooth.Step(place.X, goal.X, ref velocity.X, Damping * 2, Time.Step),
            Smooth.Step(place.Y, goal.Y, ref velocity.Y, Damping, Time.Step),
            Smooth.Step(place.Z, goal.Z, ref velocity.Z, Damping, Time.Step));
        pitch = Smooth.Step(pitch, IsFitting ? PitchOfFitting : Height > HighStack ? PitchOfHighStack : Pitch, ref pitchVelocity, Damping * 4, Time.Step);
        Transform.LocalAngles = new Vector3(pitch, 0, 0);
    }

    private Vector3 Goal()
    {
        var runner = Target.Position with { Y = 0 }; // though he may be sinking into a teleporter
        if (IsFitting)
            return runner + OffsetOfFitting;

        var middle = course.MiddleAt(runner.Z + LookAhead);
        var reach = course.EndAt(runner.Z + LookAhead) - runner.Z;
        var hidden = MathF.Max(0, reach - Sight - Height); // one sees farther over a stack
        return new Vector3(float.Lerp(middle, runner.X, ShareOfSide), Height * 1.1f, runner.Z - (Height * 0.3f)) + Offset // so both he and the foot of his stack stay in view
            + (hidden * FromMoreAbove);
    }
}
