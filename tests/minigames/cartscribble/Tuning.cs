using System.Numerics;
using CartScribble;

namespace MiniGames.Tests.CartScribble;

public sealed class Tuning : GameTest
{
    public static IEnumerable<TheoryDataRow<int, string>> Rows()
    {
        foreach (var level in (Environment.GetEnvironmentVariable("LV") ?? "1").Split(','))
            foreach (var way in (Environment.GetEnvironmentVariable("WAYS") ?? "ring 0.7").Split(','))
                yield return new(int.Parse(level), way);
    }

    [Theory]
    [MemberData(nameof(Rows))]
    public void Tune(int level, string way)
    {
        var shots = Environment.GetEnvironmentVariable("SHOT") != null;
        using var game = Play<CartScribbleEnter>(level);
        game.Run(1.2f);
        if (shots)
            game.Save("a0");
        var player = GameManager.instance.charactor;
        foreach (var axis in new[] { player.Front, player.Back })
        {
            if (axis.IsConnected)
                continue;
            var points = KnownWheels.Make(way).Select(bar => bar.To).Prepend(Vector2.Zero).Select(p => PlayedLevel.PointOf(axis.Transform.Position + new Vector3(0.98f, p.Y, p.X))).ToArray();
            game.Draw(points);
            game.Run(0.2f);
        }

        if (shots)
            game.Save("a1");
        var ink = GameManager.instance.CarCount;
        game.Tap("/Game(Clone)/Screen/Page/Go");
        game.Press(new Vector2(360, 300));
        var time = 0f;
        for (; time < 60 && game.Won == null; time += 0.25f)
        {
            game.Run(0.25f);
            if (shots && time % 1.5f == 0)
                game.Save($"b{time * 10:000}");
        }

        Console.WriteLine($"{level,2} {way,-12} {(game.Won == null ? "----" : game.Won == true ? "won " : "lost")} {time,4:F0}s at {player.Z:F0} y {player.Car.Transform.Position.Y:F1} rival {GameManager.instance.enemy.Z:F0} of {GameManager.instance.Course.End:F0} ink {ink} bars {player.Front.Reach:F2} {player.Back.Reach:F2} {string.Join(" ", game.Errors.Take(4))}");
    }
}
