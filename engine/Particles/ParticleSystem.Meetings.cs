using System.Numerics;

namespace Engine;

/// <summary>What particles run into.</summary>
public sealed partial class ParticleSystem
{
    /// <summary>On these layers, colliders stop them, and both objects are told.</summary>
    public LayerSet Meets;

    private readonly List<SceneObject> met = [];
    private bool isInside;

    /// <returns>Whether the particle has come to its end.</returns>
    private bool HasMet(Vector3 from, Vector3 to)
    {
        if (!InWorld)
            (from, to) = (Transform.PointToWorld(from), Transform.PointToWorld(to));

        var (thing, isTrigger) = IsFlat ? Find2D(from, to) : Find3D(from, to);
        if (thing == null)
            return false;

        isInside |= isTrigger;
        if (!isTrigger && !met.Contains(thing))
            met.Add(thing);
        return !isTrigger;
    }

    private (SceneObject?, bool) Find2D(Vector3 from, Vector3 to) =>
        Physics2D.CastLine(new Vector2(from.X, from.Y), new Vector2(to.X, to.Y), Meets) is { } hit ? (hit.Collider.Object, hit.Collider.IsTrigger) : default;

    private (SceneObject?, bool) Find3D(Vector3 from, Vector3 to) =>
        Physics3D.CastLine(from, to, Meets) is { } hit ? (hit.Collider.Object, hit.Collider.IsTrigger) : default;

    /// <summary>Afterwards, since who is told may change the system.</summary>
    private void TellMeetings()
    {
        if (isInside)
            Tell(Object, static (component, _) => component.OnParticleInside(), Object);
        foreach (var thing in met)
        {
            Tell(Object, static (component, other) => component.OnParticleHit(other), thing);
            Tell(thing, static (component, other) => component.OnParticleHit(other), Object);
        }

        met.Clear();
        isInside = false;
    }

    private static void Tell(SceneObject who, Action<Component, SceneObject> message, SceneObject about)
    {
        foreach (var component in who.Audience)
            component.Run(message, about);
    }
}

public abstract partial class Component
{
    /// <summary>A particle has hit its object, or one of its own particles another one.</summary>
    protected internal virtual void OnParticleHit(SceneObject other)
    {
    }

    /// <summary>Some of its particles are in a trigger.</summary>
    protected internal virtual void OnParticleInside()
    {
    }
}
