using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>Where things stand on the lot, and how they rock there.</summary>
internal static class Placement
{
    /// <summary>From the corner of its cell to the middle of a thing.</summary>
    public static Vector3 OffsetOf(Vector2 size, int angle) =>
        Vector3.Transform(new Vector3(size.X, 0, -size.Y) / 2, Euler.ToRotation(new Vector3(0, angle, 0)));

    /// <summary>The corner from which that is measured. A turned thing still covers its cell.</summary>
    public static Vector3 CornerOf(Vector2 cell, int angle, Level level)
    {
        var shift = angle switch
        {
            90 or -270 => new Vector3(1, 0, 0),
            180 or -180 => new Vector3(1, 0, -1),
            270 or -90 => new Vector3(0, 0, -1),
            _ => Vector3.Zero,
        };
        return new Vector3(cell.X, 0, level.size.Y - cell.Y) + shift;
    }

    /// <summary>Has a part lean away from a blow, and swing back in the stages of the settings.</summary>
    /// <param name="part">It stands at a right angle to its thing.</param>
    public static IEnumerator<Wait> Tilt(Transform part, int angle, Vector3 direction)
    {
        var rest = part.LocalRotation;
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

        part.LocalRotation = rest;
    }
}
