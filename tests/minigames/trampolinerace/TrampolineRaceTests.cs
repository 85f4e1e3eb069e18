using System.Numerics;
using Engine;
using TrampolineRace;
using Vesk;

namespace MiniGames.Tests.TrampolineRace;

public sealed class TrampolineRaceTests : GameTest
{
    private static readonly Vector2 anywhere = new(360, 500);

    private static LevelEnter Race => TrampolineRaceEnter.Instance.curLevelEnter;

    /// <summary>Whoever lets go at the right heights wins, also those who let go a little late. Whoever only watches has lost.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, true)]
    [InlineData(2, false)]
    [InlineData(3, true)]
    [InlineData(4, true)]
    [InlineData(5, true)]
    [InlineData(6, true)]
    [InlineData(7, true)]
    [InlineData(7, false)]
    [InlineData(8, true)]
    [InlineData(9, true)]
    [InlineData(10, true)]
    [InlineData(10, false)]
    public void Good_throws_win(int level, bool throws)
    {
        using var game = Play<TrampolineRaceEnter>(level);
        game.Tap(anywhere);
        for (var frame = 0; frame < 60 * 150 && game.Won == null; frame++)
        {
            if (throws && IsGoodMoment(Race.mPlayer))
                game.Tap(anywhere);
            game.RunFrames();
        }

        game.Run(1.5f);
        game.Save(throws ? "won" : "lost");
        Assert.Equal([throws, throws ? 100 : 51], game.Results[^1]);
        Assert.Equal([], game.Errors);
    }

    [Fact]
    public void A_touch_before_the_course_is_there_starts_nothing()
    {
        using var game = new PlayedLevel("trampolinerace", level: 5);
        while (game.Game.State() == GAME_STATE.LOADING)
            game.Tap(anywhere);
        Assert.Equal(GameState.Ready, Race.mGameState);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_level_without_a_layout_is_lost()
    {
        using var game = Play<TrampolineRaceEnter>();
        var host = new GameHost(new TrampolineRaceEnter()); // which doesn't know how many levels there are
        host.Open(99);
        game.Run(1);
        Assert.Equal([false, 51], Assert.Single(host.Results));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_camera_comes_nearer_to_the_podium(bool isLost)
    {
        using var game = Play<TrampolineRaceEnter>();
        game.Tap(anywhere);
        Race.Settlement(isAI: isLost, isZhuDong: false);
        game.RunToEnd(seconds: 3);
        var camera = Camera.Main!.Transform;
        var place = camera.Position;
        game.Run(seconds: 0.5f);
        Assert.NotEqual(place, camera.Position);
    }

    [Fact]
    public void Who_scores_his_last_goal_first_has_won()
    {
        using var game = Play<TrampolineRaceEnter>();
        game.Tap(anywhere);
        for (var part = 0; part < Race.mPlayer.BaseParts.Count; part++)
            Race.MoveToNext(isAI: false, part);
        game.Run(0.2f); // he isn't on the podium yet
        for (var part = 0; part < Race.mAi.BaseParts.Count; part++)
            Race.MoveToNext(isAI: true, part);
        game.RunToEnd(seconds: 5);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_has_scored_his_last_goal_still_bounces_until_he_flies_to_the_podium()
    {
        using var game = Play<TrampolineRaceEnter>();
        game.Tap(anywhere);
        for (var part = 0; part < Race.mPlayer.BaseParts.Count; part++)
        {
            game.Run(4.3f); // he has flown there, and is about to land on the mat again
            Race.MoveToNext(isAI: false, part);
        }

        var height = Race.mPlayer.Transform.Position.Y;
        game.Run(0.4f);
        Assert.NotEqual(height, Race.mPlayer.Transform.Position.Y);
        Assert.Equal(GameState.Playing, Race.mGameState);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_goal_is_told_to_whoever_listens()
    {
        using var game = Play<TrampolineRaceEnter>();
        var goals = new List<GoalTrigger>();
        EventManager.Instance.AddListener(EventDefine.GoalTrigger, goals.Add);
        game.Tap(anywhere);
        while (Race.mAi.getCompNum() == 0)
            game.RunFrames();
        Assert.True(Assert.Single(goals).isTriggered);
    }

    [Fact]
    public void A_pane_has_no_cracks_before_a_ball_hits_it()
    {
        using var game = Play<TrampolineRaceEnter>(level: 6);
        Assert.Equal([false, false], Scene.FindAll<GlassBarrier>().Select(static pane => pane.Crack_01.Active));
    }

    [Fact]
    public void A_box_that_a_ball_has_knocked_away_is_gone()
    {
        using var game = Play<TrampolineRaceEnter>(level: 5);
        var box = Scene.FindAll<StackBox>()[0];
        var ball = Scene.Create(Race.mPlayer.BallTemplate, Race.Object);
        ball.Transform.Position = box.Transform.Position + new Vector3(0, 0, 1.5f);
        ball.Get<global::TrampolineRace.Ball>().Throw(new Vector3(0, 0, -8));
        game.Run(2);
        Assert.False(box.IsDestroyed);
        game.Run(1);
        Assert.True(box.IsDestroyed);
    }

    /// <summary>The rival's race, told by when he scores.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(8)]
    public void A_race_is_the_same_at_any_frame_rate(int level)
    {
        var times = new[] { 30, 60, 144 }.Select(rate =>
        {
            using var game = Play<TrampolineRaceEnter>(level);
            game.Tap(anywhere);
            var frame = 0;
            while (Race.mAi.getCompNum() < 3 && frame < rate * 60)
            {
                Game.RunFrame(1f / rate);
                frame++;
            }

            return (float)frame / rate;
        }).ToList();
        Assert.InRange(times.Max() - times.Min(), 0, 0.5f);
    }

    /// <summary>Before a pile that is too high, a lower throw knocks boxes away.</summary>
    private static bool IsGoodMoment(Player man) =>
        man.WouldScore || (man.mPlayerState == PlayerState.Jump_Up && man.BaseParts[man.mTrampoIndex].HasBoxes && man.Transform.Position.Y is > 6.2f and < 7);
}
