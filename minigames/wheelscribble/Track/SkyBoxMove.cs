using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>Sea and clouds, which go along with the player, and a sky that drifts.</summary>
public sealed class SkyBoxMove : Component
{
    private const float Distance = 160; // after which the islands come again

    public Color Sky;

    protected override void OnStart() => Camera.Main!.Background = Sky;

    protected override void OnLateUpdate()
    {
        var player = MyGameManager.Instance.changjcaozuo;
        var goal = MathF.Floor((player.Z + 40) / Distance) * Distance;
        if (Transform.Position.Z != goal)
            Transform.Position = new Vector3(0, 0, goal);
    }
}
