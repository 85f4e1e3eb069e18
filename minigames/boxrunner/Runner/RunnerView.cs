using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>
/// The camera behind the runner. Among bricks it stands still and shows all of them, so that one can plan, and him on his stack; over
/// bridges and strips it goes along.
/// </summary>
public sealed class RunnerView : Component
{
    private const float HighStack = 26 * DimianItem.Height;
    private const float HeadRoom = 1.7f; // of the figure on the stack

    // How much of the picture's half one may use: the header lies above, and a button in the corner below.
    private const float Above = 0.66f;
    private const float Below = 0.8f;
    private const float Beside = 0.97f;

    public Transform Target = null!;
    public GroundInfo course = null!;

    /// <summary>So near it comes, however little there is to be seen.</summary>
    public float Nearest = 17;

    public float Pitch = 60;

    /// <summary>So steeply it looks down at a high stack among bricks, which would hide what lies behind it.</summary>
    public float PitchOfHighStack = 87;

    /// <summary>Over water, one may see how high the stack is.</summary>
    public float PitchOverWater = 52;

    public float Damping = 0.25f;

    /// <summary>Where it stands while the runner tries on looks: he is large then, in the lower part of the picture.</summary>
    public Vector3 OffsetOfFitting = new(0, 7, -6.6f);

    public float PitchOfFitting = 30;

    private Vector3 velocity;
    private float pitchVelocity;
    private float pitch;
    private float carried; // how much of the runner's way it goes along with at once: over water all, or a high stack would run out of the picture
    private float carriedVelocity;
    private float lastZ;

    /// <summary>That of the stack.</summary>
    [NotStored]
    public float Height;

    [NotStored]
    public bool IsFitting;

    /// <summary>Goes there at once.</summary>
    public void Jump()
    {
        velocity = default;
        (pitch, carried, carriedVelocity, lastZ) = (Pitch, 0, 0, Target.Position.Z);
        Transform.Position = Goal();
    }

    protected override void OnLateUpdate()
    {
        var steepest = course.HasBricks(Target.Position.Z) ? PitchOfHighStack : PitchOverWater;
        var wanted = IsFitting ? PitchOfFitting : float.Lerp(Pitch, steepest, MathF.Min(Height / HighStack, 1));
        pitch = Smooth.Step(pitch, wanted, ref pitchVelocity, Damping * 2, Time.Step);
        var runner = Target.Position.Z;
        carried = Smooth.Step(carried, course.IsFarFromBricks(runner) ? 1 : 0, ref carriedVelocity, Damping, Time.Step);
        var (place, goal) = (Transform.Position + (Vector3.UnitZ * (carried * (runner - lastZ))), Goal());
        lastZ = runner;
        Transform.Position = new Vector3(
            Smooth.Step(place.X, goal.X, ref velocity.X, Damping, Time.Step),
            Smooth.Step(place.Y, goal.Y, ref velocity.Y, Damping, Time.Step),
            Smooth.Step(place.Z, goal.Z, ref velocity.Z, Damping, Time.Step));
        Transform.LocalAngles = new Vector3(pitch, 0, 0);
    }

    private Vector3 Goal()
    {
        var runner = Target.Position with { Y = 0 }; // though he may be sinking into a teleporter
        if (IsFitting)
            return runner + OffsetOfFitting;

        var (near, far) = course.PieceAt(runner);
        var top = runner + new Vector3(0, Height + HeadRoom, 0);
        return Fit([near, far, near with { X = far.X }, far with { X = near.X }, runner - (Vector3.UnitZ * 0.5f), top - (Vector3.UnitX * 0.6f), top + (Vector3.UnitX * 0.6f)], runner);
    }

    /// <summary>As near as all of the points can be seen from.</summary>
    private Vector3 Fit(ReadOnlySpan<Vector3> points, Vector3 runner)
    {
        var (sin, cos) = MathF.SinCos(pitch * MathF.PI / 180);
        var (up, ahead) = (new Vector3(0, cos, sin), new Vector3(0, -sin, cos));
        var slope = MathF.Tan(Get<Camera>().FieldOfView * MathF.PI / 360);
        var (above, below, beside) = (slope * Above, slope * Below, slope * Beside * Get<Camera>().UsualAspect);

        // Each point sets a limit to how high, how low and how far to the sides the camera may be; the nearer it is, the closer they are.
        var (lowest, highest, leftmost, rightmost) = (float.MinValue, float.MaxValue, float.MinValue, float.MaxValue);
        foreach (var point in points)
        {
            var (height, depth) = (Vector3.Dot(point, up), Vector3.Dot(point, ahead));
            lowest = MathF.Max(lowest, height - (above * depth));
            highest = MathF.Min(highest, height + (below * depth));
            leftmost = MathF.Max(leftmost, point.X - (beside * depth));
            rightmost = MathF.Min(rightmost, point.X + (beside * depth));
        }

        var place = MathF.Min((highest - lowest) / (above + below), (rightmost - leftmost) / (2 * beside));
        place = MathF.Min(place, Vector3.Dot(runner + new Vector3(0, Height / 2, 0), ahead) - Nearest);
        var side = (leftmost + rightmost) / 2;
        var level = (lowest + (above * place) + highest - (below * place)) / 2;
        return new Vector3(side, 0, 0) + (up * level) + (ahead * place);
    }
}
