using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>Moves the point from which the lot is seen. The eye itself hangs behind it, so that tall cars don't lean outwards.</summary>
public sealed class CameraController : OneInLevel<CameraController>
{
    private const float GameYaw = -6;
    private const float Road = 2.2f; // from the lot to the far side of a car that drives round it

    /// <summary>Keeps the lot in the picture, and the cars that drive round it.</summary>
    public KeepInView eye = null!;

    public static void Init(Level level)
    {
        Tweens.Kill(Instance.Transform);
        Instance.Transform.Angles = Instance.AnglesFor(0);
        Instance.Transform.Position = Instance.PositionFor(level, 0, MenuDistance(level));
        Instance.eye.Center = new Vector3(level.size.X / 2, 0, level.size.Y / 2);
        Instance.eye.Size = new Vector3(level.size.X + (2 * Road), 0, level.size.Y);
    }

    public static void ChangeAngleToGamePosition(Level level) => Instance.MoveTo(level, GameYaw, level.size.Length() + 1);

    public static void ChangeAngleToMenuPosition(Level level) => Instance.MoveTo(level, 0, MenuDistance(level));

    private static float MenuDistance(Level level) => level.size.X + 5;

    private Vector3 AnglesFor(float yaw) => new(Transform.Angles.X, yaw, 0);

    private Vector3 PositionFor(Level level, float yaw, float distance) =>
        new Vector3(level.size.X / 2, 0, level.size.Y / 2) - (distance * Vector3.Transform(Vector3.UnitZ, Euler.ToRotation(AnglesFor(yaw))));

    private void MoveTo(Level level, float yaw, float distance)
    {
        Tweens.Kill(Transform);
        Transform.MoveTo(PositionFor(level, yaw, distance), 0.5f).Ease(Ease.InOutSine);
        Transform.TurnTo(AnglesFor(yaw), 0.5f).Ease(Ease.InOutSine);
    }
}
