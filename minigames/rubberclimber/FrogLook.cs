using System.Numerics;
using Engine;

namespace RubberClimber;

/// <summary>The frog's head: it sways, blinks, and looks at what it is doing, else at the biscuits. It trembles when it is stretched too far.</summary>
public sealed class FrogLook : Component
{
    private const float Roll = 0.05f; // of the pupils

    /// <summary>Its pupils.</summary>
    public Transform looks = null!;

    private Transform goal = null!;
    private Vector3 middle;
    private Vector2 gaze;
    private float nextBlink = 2;

    protected override void OnStart()
    {
        goal = Scene.Get<FinishPoint>().Transform;
        middle = looks.LocalPosition;
    }

    protected override void OnUpdate()
    {
        var player = PlayerCtrl.Instance;
        var wanted = player.ctrlingLimb != null ? player.ctrlingLimb.Transform : goal;
        var way = wanted.Position - Transform.Position;
        var direction = Vector2.Normalize(new Vector2(way.X, way.Y) + new Vector2(0, 0.001f));
        gaze = Vector2.Lerp(gaze, direction * Roll, 1 - MathF.Exp(-10 * Time.Step));
        looks.LocalPosition = middle + new Vector3(-gaze.X, gaze.Y, 0); // it faces the player

        if (Time.Now > nextBlink + 0.12f)
            nextBlink = Time.Now + Chance.Range(1.5f, 4);
        looks.LocalScale = new Vector3(1, Time.Now > nextBlink ? 0.15f : 1, 1);

        var tremble = player.panic.Active ? 3 * MathF.Sin(Time.Now * 60) : 0;
        Transform.LocalRotation = Quaternion.CreateFromYawPitchRoll(MathF.PI, 0, ((4 * MathF.Sin(Time.Now * 1.6f)) + tremble) * MathF.PI / 180);
    }
}
