/*
 * Keeps 300 active cones on the ground of a level while the hole is led in circles. Gather loads
 * the template first, because KeepUp copies it, then sets out the things and presses the finger.
 * From then on a call of KeepUp before each frame fills the gaps and moves the finger one sixtieth
 * of a second further.
 */
using System.Numerics;
using Engine;
using HoleGame;

namespace Crowds.Bench;

/// <summary>Things on a ground whose hole a finger leads in circles. Others take the places of those that it has swallowed.</summary>
internal sealed class Things() : Crowd("holeboss", 1)
{
    private const float Field = 1.1f;

    private static readonly Vector2 finger = new(360, 260);

    private SceneObject cone = null!;
    private int placed;
    private float time;

    public override string Name => "things on a ground with a moving hole";
    public override int Promised => 300;

    public override int Count
    {
        get
        {
            // A swallowed thing may stay among the children, so those that are inactive are left
            // out and get replaced.
            var count = 0;
            foreach (var thing in Home.Children)
                count += thing.Active ? 1 : 0;
            return count;
        }
    }

    private static SceneObject Home => GameManager.Getinstance.levelManager.Object.Children[1];

    public override void Gather()
    {
        cone = Assets.Get<SceneObject>("casualgame/holeboss/things/cone.template");
        KeepUp();
        Level.Press(finger);
        Level.Run(seconds: 0.5f);
    }

    public override void KeepUp()
    {
        for (var missing = Promised - Count; missing > 0; missing--)
        {
            // Thing n lies at 1.1 * sqrt(n / 300) from the middle, so that all have equal room:
            // number 75 at 0.55. After 300 the distances repeat but the angle runs on.
            var (sin, cos) = MathF.SinCos(placed * 2.4f);
            Scene.Create(cone, Home).Transform.LocalPosition = new Vector3(cos, 0, sin) * (Field * MathF.Sqrt((placed++ % Promised) / (float)Promised));
        }

        time += 1 / 60f;
        var (up, right) = MathF.SinCos(time);
        Input.Post(new InputEvent(InputKind.Move, finger + (new Vector2(right, up) * 60)));
    }
}
