using BraskG;
using Engine;

namespace Diva;

/// <summary>The place of a ramp, from which the ball may fly.</summary>
public sealed class DivaLevel_Up : BraskNode<BraskGame>
{
    protected override void OnTriggerBegin3D(Collider3D other) => Lift(other, isOnRamp: true);

    protected override void OnTriggerEnd3D(Collider3D other) => Lift(other, isOnRamp: false);

    private static void Lift(Collider3D other, bool isOnRamp)
    {
        var ball = other.Object.Find<DivaLevel_Ball>();
        if (ball != null)
            ball.Lift(isOnRamp);
    }
}
