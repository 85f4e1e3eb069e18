using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>The sea with its islands goes along with the player.</summary>
public sealed class SkyBoxMove : Component
{
    private const float Distance = 80; // after which the islands come again

    public Color Sky;

    protected override void OnStart() => Camera.Main!.Background = Sky;

    protected override void OnLateUpdate()
    {
        var player = MyGameManager.Instance.changjcaozuo;
        var goal = MathF.Floor((player.Z - 20) / Distance) * Distance;
        if (Transform.Position.Z != goal)
            Transform.Position = new Vector3(0, 0, goal);
    }
}
