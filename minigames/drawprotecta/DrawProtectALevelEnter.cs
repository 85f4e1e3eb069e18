using System.Numerics;
using DrawProtect;
using Engine;

namespace DrawProtectA;

public sealed class DrawProtectALevelEnter : ProtectLevel
{
    private const float PauseBeforeFailure = 1.5f;

    protected override IReadOnlyList<Levels> Table => GameData.CountTimeList;

    /// <summary>Some beaches slope: things roll down from the dunes, or the sea comes up.</summary>
    public override void LoadLevel(SceneObject levelTemplate, SceneObject playerTemplate)
    {
        base.LoadLevel(levelTemplate, playerTemplate);
        foreach (var water in FindAll<InfinityWater>(In.AllChildren))
            water.Ftimes = DrawProtectAEnter.Ftimes;
        Physics3D.Gravity = Row.newlevel switch
        {
            2 => new Vector3(0, 0, -3),
            3 => new Vector3(0, 0, 3),
            _ => new Vector3(0, -9.81f, 0),
        };
    }

    protected override void TellFailure() => Tweens.CallLater(PauseBeforeFailure, base.TellFailure).For(this);
}

public static class GameData
{
    private static readonly int[] fromBelow = [3, 9, 10, 12, 83, 88, 90, 91, 95];

    public static IReadOnlyList<Levels> CountTimeList { get; } =
    [
        .. Enumerable.Range(1, 96).Select(level => new Levels
        {
            levelId = level,
            newlevel = fromBelow.Contains(level) ? 3 : level is 4 or 8 or (>= 19 and <= 80) ? 0 : 2,
        }),
    ];
}
