using System.Numerics;
using Engine;

namespace RopeRescue;

/// <summary>Chevrons on the road, one after the other, where a vehicle will come from that isn't seen yet.</summary>
public sealed class Warning : Component
{
    private const float Pace = 5;

    protected override void OnStart() => LevelGameController.Instance.startGameEvent += () => Object.Active = false;

    protected override void OnUpdate()
    {
        for (var i = 0; i < Object.Children.Count; i++)
        {
            var beat = MathF.Max(0, MathF.Sin((Time.Now * Pace) - i));
            Object.Children[i].Transform.LocalScale = new Vector3(1 + (0.35f * beat));
        }
    }
}
