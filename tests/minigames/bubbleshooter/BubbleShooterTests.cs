using System.Numerics;
using BubbleShooterEnter;
using Engine;
using Entry = BubbleShooterEnter.BubbleShooterEnter;

namespace MiniGames.Tests.BubbleShooter;

public sealed class BubbleShooterTests : GameTest
{
    public static IEnumerable<TheoryDataRow<int>> Levels => Enumerable.Range(1, 105).Select(level => new TheoryDataRow<int>(level));

    private static Vector2 Mouth
    {
        get
        {
            var place = Scene.Get<BubbleGame>().Mouth.LocalPosition;
            return new Vector2(place.X, place.Y);
        }
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Every_level_can_be_won(int level)
    {
        using var game = Play<Entry>(level);
        var shots = Solver.Solve(new LevelMap(Entry.Instance.GetLevelMapText(level)), Mouth);
        Assert.NotNull(shots);
        foreach (var angle in shots)
        {
            Assert.Null(game.Won);
            Shoot(game, angle);
        }

        game.RunToEnd(5);
        Assert.Equal([0, true, 0], game.Results.Single());
        Assert.Empty(game.Errors);
    }

    /// <summary>Aims with the finger, lets go, and waits until the bubble has landed.</summary>
    private static void Shoot(PlayedLevel game, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var goal = Scene.Get<BubbleGame>().Transform.PointToWorld(new Vector3(Mouth + (new Vector2(sin, cos) * 3), 0));
        game.Press(PlayedLevel.PointOf(goal));
        game.RunFrames(3);
        game.Release();
        game.Run(1.6f);
    }
}
