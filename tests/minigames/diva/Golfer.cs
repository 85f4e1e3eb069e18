using System.Numerics;
using Diva;
using Engine;

namespace MiniGames.Tests.Diva;

/// <summary>Plays Sky Golf by finger. Knows a good shot for each part, and when to do it where something moves.</summary>
internal sealed class Golfer(PlayedLevel game)
{
    private const float Longest = 12; // seconds that a shot takes
    private const float Dive = 1.95f; // how long a part has been there when the ball can be shot

    private static readonly Vector2 finger = new(360, 640);

    private float since = Time.Now;

    /// <summary>By the numbers of the parts: degrees to the left from where the right side is, strength, and at which second of the part.</summary>
    public static readonly Dictionary<int, Shot> Shots = new()
    {
        [1] = new(60, 0.7f), [2] = new(56, 0.7f), [3] = new(116, 0.7f), [4] = new(112, 1), [5] = new(84, 1), [6] = new(92, 0.7f), [7] = new(128, 1),
        [8] = new(92, 0.7f, 3.4f), [9] = new(52, 1), [10] = new(124, 1), [11] = new(56, 0.7f, 3), [12] = new(28, 1), [13] = new(116, 0.7f), [14] = new(92, 1, 3),
        [15] = new(60, 1), [16] = new(128, 0.7f, 3), [17] = new(69.5f, 0.7f), [18] = new(116, 1), [19] = new(75, 1), [20] = new(30, 0.7f), [21] = new(36, 0.7f),
        [22] = new(76, 1, 3), [23] = new(84, 0.7f, 2.6f), [24] = new(120, 1, 2.6f), [25] = new(124, 0.7f), [26] = new(80, 1, 4.2f), [27] = new(56, 1, 2.6f),
        [28] = new(52, 0.7f), [29] = new(48, 0.7f, 4.6f), [30] = new(120, 0.7f, 3), [31] = new(56, 0.7f, 3.8f), [32] = new(132, 1), [33] = new(56, 1, 2.6f),
        [34] = new(90, 0.7f), [35] = new(54, 0.7f), [36] = new(55.5f, 0.7f), [37] = new(128, 0.7f), [38] = new(120, 0.7f, 4.6f), [39] = new(56, 1, 2.6f),
        [40] = new(79, 0.7f), [41] = new(67, 1), [42] = new(52, 0.7f, 2.6f), [43] = new(36, 1, 3), [44] = new(60, 1, 3), [45] = new(36, 1, 4.6f),
        [46] = new(92, 1, 4.2f), [47] = new(52, 0.7f, 2.6f), [48] = new(104, 1), [49] = new(60, 0.7f), [50] = new(88, 0.7f, 3.8f), [51] = new(116, 0.7f),
        [52] = new(112, 1, 4.2f), [53] = new(72, 1, 4.2f), [54] = new(128, 0.7f, 4.6f), [55] = new(52, 0.7f), [56] = new(136, 1, 2.6f), [57] = new(88, 0.7f, 3.8f), [58] = new(32, 0.7f),
    };

    private static DivaBraskLevel Level => BraskGame.GetMgr<DivaLevelMgr>()!.curLevel!;

    /// <summary>Plays all parts of the level.</summary>
    public void Play()
    {
        var parts = BraskGame.GetMgr<ConfigMgr>()!.levelConfigs[BraskGame.Instance!.levelIndex].fragmentIndex;
        Begin();
        game.Run(1);
        foreach (var part in parts)
            while (Level.ball.lifeCount > 0 && game.Won == null && !TryHole(Shots[part]))
                game.Run(0.9f);
    }

    /// <summary>A part is there, and begins to move.</summary>
    public void Begin() => since = Time.Now;

    /// <returns>Whether the ball fell into the hole. Then it lies on the next part.</returns>
    public bool TryHole(Shot shot)
    {
        game.Run(MathF.Max(since + shot.At - Time.Now, 0));
        Shoot(shot.Angle, shot.Power);
        RunWhile(() => Level.ball.fired && !Level.IsChanging && game.Won == null);
        var isHoled = Level.IsChanging;
        RunWhile(() => Level.IsChanging && game.Won == null);
        if (isHoled)
            since = Time.Now - Dive;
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

    public readonly record struct Shot(float Angle, float Power, float At = 0);
}
