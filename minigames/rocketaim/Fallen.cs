using Engine;

namespace RocketAim;

/// <summary>Somebody who has been hit: he flies, lands, and sees stars.</summary>
public sealed class Fallen : Component
{
    private const float Slow = 0.6f;

    public SceneObject stars = null!;

    private float slowFor;

    protected override void OnUpdate()
    {
        slowFor = Get<Body2D>().Velocity.Length() < Slow ? slowFor + Time.Step : 0;
        if (slowFor > 0.2f)
            stars.Active = true;
    }
}
