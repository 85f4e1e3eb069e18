using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>Moves the point from which the lot is seen. The eye itself hangs behind it, so that tall cars don't lean outwards.</summary>
public sealed class CameraController : Component
{
    private const float GameYaw = -15;
    private const float UsualAspect = 720 / 1280f;

    public Camera eye = null!;

    private float fieldOfView;

    public static void Init(Level level)
    {
        Tweens.Kill(Now.Instance.Transform);
        Now.Instance.Transform.Angles = Now.Instance.AnglesFor(0);
        Now.Instance.Transform.Position = Now.Instance.PositionFor(level, 0, MenuDistance(level));
    }

    public static void ChangeAngleToGamePosition(Level level) => Now.Instance.MoveTo(level, GameYaw, level.size.Length() + 1);

    public static void ChangeAngleToMenuPosition(Level level) => Now.Instance.MoveTo(level, 0, MenuDistance(level));

    protected override void OnCreate()
    {
        Now.Instance = this;
        fieldOfView = eye.FieldOfView;
    }

    /// <summary>A narrow picture shows the whole lot too.</summary>
    protected override void OnUpdate()
    {
        var narrowness = MathF.Max(UsualAspect * Engine.Screen.Height / Engine.Screen.Width, 1);
        eye.FieldOfView = 2 * MathF.Atan(MathF.Tan(fieldOfView * MathF.PI / 360) * narrowness) * 180 / MathF.PI;
    }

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

    private static State Now => Statics<State>.Now;

    private sealed class State { public CameraController Instance = null!; }
}
