using System.Numerics;
using WheelScribble;

namespace MiniGames.Tests.WheelScribble;

public sealed class WheelScribbleTests : GameTest
{
    private static readonly Vector2 Slate = new(360, 236); // its middle on the screen

    private static Vector2[] Ring { get; } = [.. Enumerable.Range(0, 25).Select(i => OnSlate(MathF.Sin(i * MathF.Tau / 24) * 220, MathF.Cos(i * MathF.Tau / 24) * 220))];

    private static Vector2[] Zigzag { get; } = [OnSlate(-240, -86), OnSlate(-125, 106), OnSlate(0, -86), OnSlate(125, 106), OnSlate(240, -86)];

    private static Vector2 OnSlate(float x, float y) => Slate + (new Vector2(x, y) * 0.8f);

    [Theory]
    [InlineData(1)]
    public void Tune(int level)
    {
        using var game = Play<WheelScribbleEnter>(level);
        game.Save("start");
        game.Draw(Ring);
        var race = MyGameManager.Instance;
        for (var i = 0; i < 40 && game.Won == null; i++)
        {
            game.Run(1);
            Console.WriteLine($"{i} z {race.changjcaozuo.Z:F1} y {race.changjcaozuo.Car.Transform.Position.Y:F2} {race.changjcaozuo.Land} class {race.changjcaozuo.fspeed} | {(race.aicaozuo == null ? 0 : race.aicaozuo.Z):F1} {(race.aicaozuo == null ? 0 : race.aicaozuo.Land)} {(race.aicaozuo == null ? 0 : race.aicaozuo.fspeed)}");
            if (i is 1 or 4 or 8)
                game.Save($"t{i}");
        }
        Console.WriteLine($"{level}: won {game.Won} {string.Join('\n', game.Errors.Take(5))}");
    }
}
