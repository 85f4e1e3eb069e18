using System.Numerics;
using Diva;

namespace MiniGames.Tests.Diva;

/// <summary>Plays Sky Golf by finger. Knows a good shot for each part; where something moves, he may need a second one.</summary>
internal sealed class Golfer(PlayedLevel game)
{
    private const float Longest = 12; // seconds that a shot takes

    private static readonly Vector2 finger = new(360, 640);

    /// <summary>By the numbers of the parts: degrees to the left from where the right side is, strength, and how long to wait.</summary>
    public static readonly Dictionary<int, Shot> Shots = new()
    {
        [1] = new(60, 0.7f), [2] = new(56, 0.7f), [3] = new(116, 0.7f), [4] = new(112, 1), [5] = new(76, 1), [6] = new(92, 0.7f), [7] = new(128, 1),
        [8] = new(88, 1), [9] = new(52, 1), [10] = new(124, 1), [11] = new(56, 0.7f), [12] = new(28, 1), [13] = new(116, 0.7f), [14] = new(92, 0.5f, 0.6f),
        [15] = new(60, 1), [16] = new(52, 0.7f), [17] = new(69.5f, 0.7f), [18] = new(116, 1), [19] = new(75, 1), [20] = new(30, 0.7f), [21] = new(36, 0.7f),
        [22] = new(72, 1), [23] = new(88, 1), [24] = new(120, 0.7f), [25] = new(124, 0.7f), [26] = new(90, 1), [27] = new(120, 0.7f), [28] = new(52, 0.7f), [29] = new(56, 0.7f),
        [30] = new(52, 0.7f), [31] = new(64, 0.7f), [32] = new(132, 1), [33] = new(120, 0.7f), [34] = new(90, 0.7f), [35] = new(54, 0.7f), [36] = new(55.5f, 0.7f), [37] = new(75, 0.7f),
        [38] = new(57, 0.7f), [39] = new(55, 0.7f, 0.3f), [40] = new(79, 0.7f), [41] = new(67, 1), [42] = new(90, 1), [43] = new(96, 0.7f), [44] = new(125, 1), [45] = new(90, 1, 0.2f),
    };

    private static DivaBraskLevel Level => BraskGame.GetMgr<DivaLevelMgr>()!.curLevel!;

    /// <summary>Plays all parts of the level.</summary>
    public void Play()
    {
        var parts = BraskGame.GetMgr<ConfigMgr>()!.levelConfigs[BraskGame.Instance!.levelIndex].fragmentIndex;
        game.Run(1);
        foreach (var part in parts)
            for (var time = 0f; Level.ball.lifeCount > 0 && game.Won == null && !TryHole(Shots[part] with { Wait = Shots[part].Wait + time }); time += 0.35f)
                game.Run(0.5f);
    }

    /// <returns>Whether the ball fell into the hole. Then it lies on the next part.</returns>
    public bool TryHole(Shot shot)
    {
        game.Run(shot.Wait);
        Shoot(shot.Angle, shot.Power);
        RunWhile(() => Level.ball.fired && !Level.IsChanging && game.Won == null);
        var isHoled = Level.IsChanging;
        RunWhile(() => Level.IsChanging && game.Won == null);
        return isHoled;
    }

    public void Shoot(float angle, float power)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        game.Press(finger);
        game.MoveTo(finger - (new Vector2(cos, sin) * power * 192));
        game.Release();
        game.RunFrames(2);
    }

    public void RunWhile(Func<bool> isBusy)
    {
        for (var time = 0f; isBusy() && time < Longest; time += 0.1f)
            game.Run(0.1f);
    }

    public readonly record struct Shot(float Angle, float Power, float Wait = 0);
}
