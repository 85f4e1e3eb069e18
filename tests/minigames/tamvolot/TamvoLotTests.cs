using System.Numerics;
using Engine;
using TamvoLot;

namespace MiniGames.Tests.TamvoLot;

public sealed class TamvoLotTests : GameTest
{
    // From the fourth on they ask for more drives than there are cars: somebody has to make room first.
    [Theory]
    [InlineData(2, 7)]
    [InlineData(3, 9)]
    [InlineData(4, 14)]
    [InlineData(5, 14)]
    [InlineData(6, 16)]
    [InlineData(7, 17)]
    [InlineData(8, 18)]
    [InlineData(9, 19)]
    [InlineData(10, 21)]
    public void All_cars_can_leave(int level, int fewestDrives)
    {
        using var game = Start(level);
        var lot = Lot.Read();
        Assert.True(lot.IsSound());
        Assert.Equal(fewestDrives, lot.Solve()!.Count);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(8)] // a bollard lets cars pass from time to time
    [InlineData(10)]
    public void A_level_is_won_by_finger(int level)
    {
        using var game = Start(level);
        var cars = LevelObjectsSpawner.movables.ToArray();
        foreach (var drive in Lot.Read().Solve()!)
        {
            var (car, place) = (cars[drive.Car], cars[drive.Car].Transform.Position);
            for (var tries = 0; tries < 10 && (drive.Leaves ? car.Object.Active && !car.IsFinishing : car.Transform.Position == place); tries++)
            {
                Swipe(game, car, drive.Way);
                game.Run(0.8f);
            }
        }

        game.RunToEnd(10);
        Assert.True(game.Won);
        Assert.Equal([true, true, 100], game.Results.Single());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_first_level_shows_which_cars_to_swipe()
    {
        using var game = Play<TamvoLotEnter>(level: 1);
        game.Run(0.3f);
        game.Save("start");
        game.Run(2.7f);
        game.Save("hand");
        var cars = LevelObjectsSpawner.movables.ToArray();
        Assert.True(Lot.Read().IsSound());

        Swipe(game, cars[2], -1);
        Swipe(game, cars[0], 1);
        Assert.DoesNotContain(cars, car => car.isMoving);

        Swipe(game, cars[0], -1);
        Assert.True(cars[0].isMoving);
        game.Run(2);
        Swipe(game, cars[1], -1);
        game.Run(2);
        Assert.False(TutorialController.Active);

        Swipe(game, cars[2], 1);
        game.RunToEnd(10);
        Assert.True(game.Won);
        game.Run(1.5f);
        game.Save("won");
        Assert.Empty(game.Errors);
    }

    /// <summary>By chance. Among some hundred seeds, these got cars into each other.</summary>
    [Theory]
    [InlineData(2, 2902)]
    [InlineData(3, 2603)]
    [InlineData(5, 2305)]
    public void Cars_that_are_sent_off_in_a_hurry_never_end_in_each_other(int level, int seed)
    {
        var chance = new Random(seed);
        using var game = Start(level);
        for (var round = 0; round < 12 && game.Won == null; round++)
        {
            for (var drive = 0; drive < 2 + chance.Next(3) && game.Won == null; drive++)
            {
                var car = LevelObjectsSpawner.GetCar(chance.Next(LevelObjectsSpawner.MovablesCount));
                if (car.IsFinishing)
                    continue;

                var way = chance.Next(2) == 0 ? 1 : -1;
                var pause = 0.12f + (0.3f * chance.NextSingle());
                car.TryMove(car.Data.angle % 180 != 0 ? new Vector2(-way, 0) : new Vector2(0, way));
                game.Run(pause);
            }

            game.Run(4);
            Assert.True(Lot.Read().IsSound());
        }
    }

    [Fact]
    public void Whoever_knows_the_first_lesson_neednt_wait_for_the_hand()
    {
        using var game = Play<TamvoLotEnter>(level: 1);
        game.Run(3);
        var cars = LevelObjectsSpawner.movables.ToArray();
        Swipe(game, cars[0], -1);
        Swipe(game, cars[1], -1);
        Swipe(game, cars[2], 1);
        Assert.All(cars, static car => Assert.True(car.isMoving));
    }

    [Fact]
    public void The_first_lesson_can_be_begun_again_from_the_header()
    {
        using var game = Play<TamvoLotEnter>(level: 1);
        game.Run(3);
        Swipe(game, LevelObjectsSpawner.GetCar(0), -1);
        game.Run(2);
        Assert.Equal(2, LevelObjectsSpawner.MovablesCount);

        Assert.True(Vesk.MiniGameBase.GameHeader.PressAgain());
        game.Run(3);
        Assert.Equal((3, 0), (LevelObjectsSpawner.MovablesCount, TutorialController.CurrentStepId));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_taps_a_car_sees_how_to_push_it_for_a_moment(bool isSuspended)
    {
        using var game = Start(level: 3);
        var hand = Scene.Find("TamvoLot(Clone)/Tutorial")!.Get<Canvas>();
        game.Tap(PlayedLevel.PointOf(LevelObjectsSpawner.movables[0].Transform.Position));
        game.Run(0.3f);
        game.Save("pushed");
        Assert.True(hand.Enabled);
        Assert.DoesNotContain(LevelObjectsSpawner.movables, car => car.isMoving);

        if (isSuspended)
            TamvoLotEnter.Instance.Suspend();
        game.Game.Resume();
        game.Run(2);
        Assert.False(hand.Enabled);
    }

    [Fact]
    public void A_swipe_over_a_car_that_is_gone_meanwhile_does_nothing()
    {
        using var game = Start(level: 2);
        var drive = Lot.Read().Solve()!.First(static drive => drive.Leaves);
        var car = LevelObjectsSpawner.movables[drive.Car];
        Swipe(game, car, drive.Way);
        game.Press(PlayedLevel.PointOf(car.Transform.Position));
        game.Run(5);
        Assert.False(car.Object.Active);
        game.MoveTo(new(360, 640));
        game.Release();
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Whoever_is_sure_skips_a_level_and_loses_it()
    {
        const string screen = "TamvoLot(Clone)/Screen";
        using var game = Start(level: 2);
        game.Tap($"{screen}/Safe/Left/Skip");
        game.Save("asked");
        game.Tap($"{screen}/Question/Panel/No");
        Assert.Empty(game.Results);

        game.Tap($"{screen}/Safe/Left/Skip");
        game.Game.Reset();
        Assert.Null(Scene.Find($"{screen}/Question")); // it is closed
        game.Run(2);

        game.Tap($"{screen}/Safe/Left/Skip");
        game.Tap($"{screen}/Question/Panel/Yes");
        Assert.Equal([false, false, 0], game.Results.Single());
        game.Run(1.5f);
        game.Save("lost");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_level_can_end_while_its_cars_are_still_coming()
    {
        using var game = Play<TamvoLotEnter>(level: 1);
        game.Run(0.2f);
        GameController.SkipLevel();
        game.Run(2);
        Assert.False(UITouchHandler.Enabled);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Cars_that_are_called_back_at_once_stay_until_they_have_come_again()
    {
        using var game = Play<TamvoLotEnter>(level: 1);
        game.Run(0.9f);
        game.Game.Reset();
        game.Run(0.3f);
        Assert.False(UITouchHandler.Enabled);
        game.Run(2);
        Assert.True(UITouchHandler.Enabled);
        Assert.True(TutorialController.Active);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Cars_come_back_when_the_level_is_reset()
    {
        using var game = Start(level: 4);
        var places = Places();
        var drive = Lot.Read().Solve()![0];

        Swipe(game, LevelObjectsSpawner.GetCar(drive.Car), drive.Way);
        game.Run(0.3f);
        game.Save("driving");
        game.Game.Pause();
        var paused = Places();
        game.Run(1);
        TamvoLotEnter.Instance.Suspend();
        game.Run(1);
        Assert.Equal(paused, Places());

        game.Game.Resume();
        game.Run(2);
        Assert.Equal(places.Length - 1, LevelObjectsSpawner.MovablesCount);
        game.Game.Reset();
        game.Run(3);
        Assert.Equal(places, Places());
        Assert.Null(game.Won);

        static Vector3[] Places() => [.. LevelObjectsSpawner.movables.Select(car => car.Transform.Position)];
    }

    [Theory]
    [InlineData(50, false)]
    [InlineData(51, true)]
    public void Only_a_real_swipe_starts_a_car(float length, bool drives)
    {
        using var game = Start(level: 3);
        var car = LevelObjectsSpawner.GetCar(Lot.Read().Solve()![0].Car);

        Swipe(game, car, 1, length);
        Assert.Equal(drives, car.isMoving);
        Assert.Equal(drives, UITouchHandler.CanReplay);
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
