using System.Numerics;
using Engine;
using TamvoLot;

namespace MiniGames.Tests.TamvoLot;

public sealed class TamvoLotTests : GameTest
{
    // The last ones ask for more drives than there are cars: somebody has to make room first.
    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 7)]
    [InlineData(3, 9)]
    [InlineData(4, 11)]
    [InlineData(5, 11)]
    [InlineData(6, 14)]
    [InlineData(7, 15)]
    [InlineData(8, 17)]
    public void All_cars_can_leave(int level, int fewestDrives)
    {
        using var game = Start(level);
        var lot = Lot.Read();
        Assert.True(lot.IsSound());
        var drives = lot.Solve();
        Assert.Equal(fewestDrives, drives!.Count);

        var cars = LevelObjectsSpawner.movables.ToArray();
        foreach (var drive in drives)
        {
            Swipe(game, cars[drive.Car], drive.Way);
            game.Run(1.2f);
        }

        game.RunToEnd(10);
        Assert.True(game.Won);
        Assert.Equal([true, true, 100], game.Results[0]);
        Assert.Empty(game.Errors);
    }

    /// <summary>Opens a level, and waits until cars can be moved.</summary>
    private static PlayedLevel Start(int level)
    {
        var game = Play<TamvoLotEnter>(level);
        game.Run(2);
        return game;
    }

    private static void Swipe(PlayedLevel game, MovableController car, int way, float length = 60)
    {
        var start = PlayedLevel.PointOf(car.Transform.Position + new Vector3(0, 0.8f, 0));
        var isAcross = car.Data.angle % 180 != 0;
        game.Press(start);
        game.MoveTo(start + (isAcross ? new Vector2(way * length, 0) : new Vector2(0, -way * length)));
        game.Release();
    }
}
