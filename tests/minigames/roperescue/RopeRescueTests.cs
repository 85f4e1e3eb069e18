using System.Numerics;
using Engine;
using RopeRescue;

namespace MiniGames.Tests.RopeRescue;

public sealed class RopeRescueTests : GameTest
{
    /// <summary>Which posts are tied to which.</summary>
    [Theory]
    [InlineData(1, "1-2", true)]
    [InlineData(2, "1-2 3-4", true)]
    [InlineData(3, "1-4 2-3", true)]
    [InlineData(4, "1-2 3-4", true)]
    [InlineData(5, "1-2 2-3", true)]
    [InlineData(6, "3-4 5-6", true)]
    [InlineData(7, "1-4", true)]
    [InlineData(8, "1-4 2-3 3-4", true)]
    [InlineData(9, "1-4 2-3", true)]
    [InlineData(10, "1-4 2-3", true)]
    [InlineData(11, "1-4 2-3", true)]
    [InlineData(12, "1-4 2-3 3-4", true)]
    [InlineData(13, "1-2 3-4", true)]
    [InlineData(14, "1-2 3-4", true)]
    [InlineData(15, "1-6 2-5", true)]
    [InlineData(16, "1-2 1-3", true)]
    [InlineData(7, "2-3", true)] // the car runs into the truck
    [InlineData(10, "3-4 2-3", true)]
    [InlineData(2, "1-2", false)]
    [InlineData(3, "1-2 3-4", false)]
    [InlineData(7, "1-2", false)]
    [InlineData(11, "1-2", false)]
    [InlineData(12, "1-2", false)]
    [InlineData(13, "1-2", false)]
    [InlineData(14, "1-2", false)]
    [InlineData(15, "1-2 5-6", false)]
    [InlineData(16, "1-2", false)]
    public void Ropes_stop_what_has_no_brakes(int level, string ropes, bool holds)
    {
        using var game = Play<RopeRescueEnter>(level);
        game.Tap(new Vector2(360, 640));
        game.Run(seconds: 1.5f);
        foreach (var rope in ropes.Split(' '))
        {
            game.Draw(PointOf(rope[0]), PointOf(rope[2]));
            game.Run(seconds: 0.2f);
        }

        game.Tap(RopeRescueEnter.Instance.gameObj!.GetChild("UIGame/Start").Path);
        game.RunToEnd(seconds: 20);
        Assert.Equal(holds, game.Won);
        game.Run(seconds: 1.5f);
        Assert.DoesNotContain(Scene.FindAll<SoundSource>(), static sound => sound.Loop && sound.IsPlaying);
    }

    [Fact]
    public void The_finger_takes_the_post_before_not_the_one_behind_it()
    {
        using var game = Play<RopeRescueEnter>(level: 2);
        game.Tap(new Vector2(360, 640));
        game.Run(seconds: 1.5f);
        var level = LevelGameController.Instance;
        game.Draw(HeadOf(3), HeadOf(4));
        game.Run(seconds: 0.2f);
        Assert.Contains(4, level.Get(3).connectRopeList);

        // On the side where the other one looks out.
        Vector2 HeadOf(int post)
        {
            var place = level.Get(post).connectPoint.Position;
            return PlayedLevel.PointOf(new Vector3(place.X * 0.9f, place.Y + 0.6f, place.Z));
        }
    }

    [Fact]
    public void Who_presses_right_after_another_finger_has_left_begins_another_rope()
    {
        using var game = Play<RopeRescueEnter>(level: 2);
        game.Tap(new Vector2(360, 640));
        game.Run(seconds: 1.5f);
        game.Draw(PointOf('1'), PointOf('2'));
        game.Draw(PointOf('3'), PointOf('4'));
        game.Run(seconds: 0.2f);
        Assert.Equal(2, LevelGameController.Instance.ropeCount);
    }

    [Fact]
    public void A_script_can_end_the_level_at_any_time()
    {
        using var game = Play<RopeRescueEnter>(level: 1);
        var step = Time.FixedStep;
        LevelGameController.Instance.GameFail();
        Assert.Equal(step, Time.FixedStep); // or the physics would take all time
        game.RunToEnd(seconds: 2);
        Assert.False(game.Won);
    }

    [Fact]
    public void The_table_of_ropes_may_have_other_columns()
    {
        var table = new CSVDataLoader();
        table.LoadCSVData(new TextAsset("LevelID,Name,TotalRopeLength\r\n1,Street,5\r\n"u8.ToArray()));
        Assert.Equal([new CSVABData(1, 5)], table.CSVDataList);
    }

    private static Vector2 PointOf(char post) => PlayedLevel.PointOf(LevelGameController.Instance.Get(post - '0').connectPoint.Position);
}
