using System.Numerics;
using DrawProtect;
using Engine;

namespace DrawProtectB;

public sealed class DrawProtectBLevelEnter : ProtectLevel
{
    protected override IReadOnlyList<Levels> Table => GameData.CountTimeList;

    protected override void Place(Transform player)
    {
        player.LocalPosition = new Vector3(0, 0, 0.75f);
        player.LocalScale = new Vector3(10);
        player.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
    }
}

public static class GameData
{
    public static IReadOnlyList<Levels> CountTimeList { get; } = [.. Enumerable.Range(1, 48).Select(level => new Levels { levelId = level })];
}
