using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>Has a part lean away from a blow, and swing back in the stages of the settings.</summary>
/// <param name="part">It stands at a right angle to its thing.</param>
internal sealed class Rocking(Transform part)
{
    private readonly Quaternion rest = part.LocalRotation;

    public bool IsOn { get; private set; }

    public IEnumerator<Wait> Begin(int angle, Vector3 direction)
    {
        IsOn = true;
        var isAcross = angle % 180 != 0;
        var lean = new Vector3(direction.Z * (isAcross ? 1 : -1), 0, direction.X * (isAcross ? -1 : 1));
        lean = Vector3.Transform(lean, Euler.ToRotation(new Vector3(0, angle + 90, 0)));

        var from = rest;
        foreach (var stage in GameController.instance.gameConfigurations.collisionData)
        {
            var to = Euler.ToRotation((lean * stage.offset) + new Vector3(0, 90, 0));
            for (var time = 0f; time < stage.duration; time += Time.Step)
            {
                part.LocalRotation = Quaternion.Slerp(from, to, Easing.At(stage.easeFunction, time / stage.duration));
                yield return Wait.Frame;
            }

            from = to;
        }

        End();
    }

    public void End() => (part.LocalRotation, IsOn) = (rest, false);
}
