using System.Numerics;

namespace Engine;

/// <summary>
/// Tells the <see cref="Animator"/> how fast its object really moves over the ground, whoever moves it, so that feet follow
/// by themselves.
/// </summary>
[Needs(typeof(Animator))]
public sealed class Pace : Component
{
    // Bodies move in steps, not in frames.
    private const float Smoothing = 12;

    /// <summary>The controller's number of units a second.</summary>
    public string Parameter = "Pace";

    private Animator animator = null!;
    private Vector3 last;
    private float pace;

    protected internal override void OnStart() => animator = Get<Animator>();

    protected internal override void OnEnable() => (last, pace) = (Transform.Position, 0);

    protected internal override void OnUpdate()
    {
        if (Time.Step <= 0)
            return;

        var way = Transform.Position - last;
        last += way;
        var up = Transform.Up;
        way -= up * Vector3.Dot(way, up);
        var now = way.Length() / Time.Step / MathF.Max(Transform.Scale.Y, 0.001f);
        pace += (now - pace) * MathF.Min(Smoothing * Time.Step, 1);
        animator.SetFloat(Parameter, pace);
    }
}
