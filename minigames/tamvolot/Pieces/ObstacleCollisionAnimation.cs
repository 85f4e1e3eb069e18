using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>Has an obstacle move in its own way when it is hit, by the side from which that happens.</summary>
public sealed class ObstacleCollisionAnimation : Component
{
    public Animator animator = null!;

    /// <param name="side">Where the blow comes from, as the obstacle sees it.</param>
    public void Play(Vector3 side)
    {
        var trigger = (MathF.Round(side.X, 2), MathF.Round(side.Z, 2)) switch
        {
            (0, -1) => "Collided 180 Degrees Trigger",
            (0, 1) => "Collided Trigger",
            (-1, 0) => "Collided 90 Degrees Trigger",
            (1, 0) => "Collided 270 Degrees Trigger",
            _ => null,
        };
        if (trigger != null)
            animator.SetTrigger(trigger);
    }
}

/// <summary>What flies off an obstacle when it is hit.</summary>
public sealed class ObstacleCollisionParticle : Component
{
    public ParticleSystem particle = null!;

    /// <summary>Whether it flies on in the direction of the blow.</summary>
    public bool changeRotation;

    private Vector3 initialRotation;

    public void Play(float heading)
    {
        if (changeRotation)
            particle.Transform.Angles = new Vector3(0, heading, 0) + initialRotation;
        particle.Play();
    }

    protected override void OnCreate() => initialRotation = particle.Transform.LocalAngles;
}
