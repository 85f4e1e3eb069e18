using System.Numerics;
using TamvoLot;

namespace MiniGames.Tests.TamvoLot;

/// <summary>What happens on lots that were made for it.</summary>
public sealed class RuleTests : GameTest, IDisposable
{
    private const float Near = 0.001f;

    private readonly PlayedLevel game = Play<TamvoLotEnter>(level: 2);

    private static MovableObject Car => GameController.instance.levelDatabase.GetMovableObject(0);

    private static Obstacle Cone => GameController.instance.levelDatabase.GetObstacle(0);

    public void Dispose()
    {
        Assert.Empty(game.Errors);
        game.Dispose();
    }

    [Theory]
    [InlineData(0, 3, 10.5f)]
    [InlineData(90, 1.5f, 11)]
    [InlineData(180, 2, 12.5f)]
    [InlineData(270, 3.5f, 12)]
    [InlineData(-90, 3.5f, 12)]
    public void Turned_cars_still_cover_their_cell(int angle, float x, float z)
    {
        var car = Begin(new Level(), (2, 3, angle))[0];
        Assert.Equal(0, Vector3.Distance(new Vector3(x, 0, z), car.Transform.Position), Near);
    }

    [Fact]
    public void A_blocked_car_bounces_back_and_what_it_hits_rocks()
    {
        var level = new Level { size = new Vector2(10, 14), obstacles = [new ObstacleData { obstacle = Cone, position = new Vector2(0, 1) }] };
        var cars = Begin(level, (0, 4, 0), (0, 9, 0));
        var (cone, place) = (LevelObjectsSpawner.obstacles[0], cars[0].Transform.Position);

        cars[1].TryMove(-Vector2.UnitY);
        game.Run(0.4f);
        Assert.True(cars[0].IsTilting);

        cars[0].TryMove(-Vector2.UnitY);
        game.Run(0.4f);
        Assert.True(cone.IsTilting);
        game.Run(1);

        Assert.Equal(0, Vector3.Distance(place + new Vector3(0, 0, 2), cars[0].Transform.Position), Near);
        Assert.Equal(0, Vector3.Distance(place - new Vector3(0, 0, 3), cars[1].Transform.Position), Near);
        Assert.DoesNotContain(cars, car => car.isMoving || car.isCollisionMovement || car.IsTilting);
    }

    [Theory]
    [InlineData(0.15f)]
    [InlineData(0.2f)]
    [InlineData(0.25f)]
    public void Who_is_run_into_drives_on(float headStart)
    {
        var cars = Begin(new Level { size = new Vector2(10, 14) }, (2, 5, 0), (2, 10, 0));
        cars[1].TryMove(-Vector2.UnitY);
        game.Run(headStart);
        cars[0].TryMove(-Vector2.UnitY);
        game.Run(3);
        Assert.Equal([cars[1]], LevelObjectsSpawner.movables);
        Assert.False(cars[1].isMoving);
    }

    [Fact]
    public void Cars_that_drive_up_together_stop_one_behind_the_other()
    {
        var level = new Level { size = new Vector2(6, 20), obstacles = [new ObstacleData { obstacle = Cone, position = new Vector2(2, 1) }] };
        var cars = Begin(level, (2, 4, 0), (2, 7, 0));
        foreach (var car in cars)
            car.TryMove(-Vector2.UnitY);
        game.Run(1);
        Assert.Equal(3, cars[0].Transform.Position.Z - cars[1].Transform.Position.Z, Near);
    }

    [Fact]
    public void Cars_on_the_same_road_wait_for_each_other()
    {
        var cars = Begin(new Level { size = new Vector2(10, 14) }, (5, 1, 0), (2, 1, 180));

        cars[1].TryMove(-Vector2.UnitY);
        game.Run(0.15f);
        cars[0].TryMove(-Vector2.UnitY);
        game.Run(0.3f);
        Assert.True(cars[0].IsWaitingForOtherCarToPass || cars[1].IsWaitingForOtherCarToPass);

        game.RunToEnd(10);
        Assert.True(game.Won);
    }

    [Fact]
    public void Saved_cars_go_on_where_they_were()
    {
        var cars = Begin(new Level { size = new Vector2(10, 14) }, (2, 1, 0), (5, 5, 90));
        cars[0].TryMove(-Vector2.UnitY);
        game.Run(0.3f);
        Assert.True(cars[0].IsFinishing);
        var place = cars[1].Transform.Position;

        LevelObjectsSpawner.SaveCars();
        Assert.True(LevelObjectsSpawner.IsMovablesEmpty);
        LevelObjectsSpawner.RestoreCarsFromSave();
        game.Run(5);
        Assert.Equal(place, LevelObjectsSpawner.movables.Single().Transform.Position);
    }

    [Fact]
    public void Another_skin_keeps_the_level_in_play()
    {
        game.Run(2);
        GameController.SetCarSkin(GameController.CharacterSkinProduct!);
        GameController.SetEnvironmentSkin(GameController.EnvironmentSkinProduct!);
        game.Run(1);

        Assert.Equal(LevelController.CurrentLevel.MovableObjects.Count, LevelObjectsSpawner.MovablesCount);
        Assert.True(Lot.Read().IsSound());
    }

    [Theory]
    [InlineData(5, 0, 42)]
    [InlineData(5, 1, 45)]
    [InlineData(7, 1, 45)]
    [InlineData(10, 0, 60)]
    [InlineData(13, 0, 72)]
    [InlineData(13, 1, 75)]
    public void Larger_levels_are_worth_more(int cars, int level, int reward)
    {
        Begin(new Level(), [.. Enumerable.Range(0, cars).Select(i => (2 * (i % 7), 4 * (i / 7), 0))]);
        GameController.CurrentLevelId = level;
        GameController.FinishLevel(bSkip: false);

        Assert.Equal([true, reward], TamvoLotEnter.Instance.finishArgs!);
        Assert.Equal(reward, GameController.CoinsCount);
    }

    [Fact]
    public void After_the_last_level_none_comes_twice_in_a_row()
    {
        var count = GameController.instance.levelDatabase.LevelsCount;
        GameController.CurrentLevelId = GameController.ActualLevelId = count - 1;
        for (var i = 0; i < 20; i++)
        {
            var last = GameController.ActualLevelId;
            GameController.NextLevel(withTransition: true);
            Assert.NotEqual(last, GameController.ActualLevelId);
            Assert.Equal(count + i, GameController.CurrentLevelId);
        }

        game.Run(2);
        Assert.True(Lot.Read().IsSound());
    }

    [Theory]
    [InlineData("Bottom/BuildingSign/post")]
    [InlineData("Bottom/ArrowSign/top")]
    [InlineData("Top/TrafficLight/head")]
    public void Signs_answer_a_tap(string path)
    {
        game.Run(2);
        var part = LevelController.Environment.Object.GetChild(path).Transform;
        var rest = part.LocalRotation;

        game.Tap(PlayedLevel.PointOf(part.Position + new Vector3(0, 0.1f, 0)));
        game.Run(0.3f);
        Assert.NotEqual(rest, part.LocalRotation);
    }

    private MovableController[] Begin(Level level, params (int X, int Y, int Angle)[] cars)
    {
        game.Run(2);
        foreach (var (x, y, angle) in cars)
            level.movableObjects.Add(new MovableObjectData { movableObject = Car, position = new Vector2(x, y), angle = angle });
        LevelController.InitLevel(level);
        return [.. LevelObjectsSpawner.movables];
    }
}
