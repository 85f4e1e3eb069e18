using System.Numerics;
using DrawFlights;
using Engine;
using Flights;
using MiniGames.Tests.Flights;

namespace MiniGames.Tests.DrawFlights;

public sealed class DrawFlightsTests : FlightTest<DrawFlightsEnter>
{
    /// <summary>The seconds to wait, a way that leads there, and one that doesn't.</summary>
    public static TheoryData<int, float, Vector2[], Vector2[]?> Ways => new()
    {
        { 1, 0, [new(-1.9f, 3.4f), new(0, 2.3f), new(1.4f, -1)], null },
        { 2, 0, [new(-2.6f, 2.6f), new(-0.9f, 2.7f), new(0.9f, 1.6f), new(2.2f, -0.9f)], [new(-2.6f, 2.6f), new(-2.4f, -2)] },
        { 3, 0, [new(-2.5f, 2.2f), new(0, 1), new(1.8f, -1)], [new(-2.5f, 2.2f), new(-1.1f, -1.4f)] },
        { 4, 0, [new(-2.6f, 3.6f), new(-1.5f, 3.9f), new(-0.45f, 3)], [new(-2.6f, 3.6f), new(-1.5f, 3.9f), new(0.6f, 3)] },
        { 5, 1.4f, [new(-2.6f, 3.4f), new(0, 4), new(2.4f, 2.2f), new(2.5f, -0.6f), new(0.2f, -1.9f), new(-1.4f, -2.2f)], null },
        { 6, 0, [new(-2.7f, 3.2f), new(-1.2f, 4.6f), new(0.6f, 5.3f), new(3, 4.2f), new(3.1f, 0), new(2.8f, -1.9f)], [new(-2.7f, 3.2f), new(-0.6f, 3), new(1.4f, 2.4f), new(2.8f, -1.9f)] },
        { 7, 0, [new(-2.7f, 3.2f), new(-2.9f, 4.6f), new(-0.6f, 4.9f), new(1.3f, 2.6f), new(1.6f, -0.6f), new(0, -1.9f), new(-1.5f, -2.2f)], [new(-2.7f, 3.2f), new(0.2f, 2), new(1.4f, -0.6f), new(-1.4f, -2.2f)] },
        { 8, 3.8f, [new(-2.8f, 0.6f), new(-1.4f, 1.3f), new(0, 1.3f), new(1.6f, 1.2f), new(2.9f, -1.8f)], null },
        { 9, 0, [new(-2.6f, 4.2f), new(-1.2f, 4.6f), new(0, 3.4f), new(0.1f, 0)], null },
        { 10, 0.3f, [new(-2.4f, 3.8f), new(-1.8f, 3.2f), new(-1.2f, 2), new(-0.7f, 0.6f), new(0.7f, -0.4f)], null },
        { 11, 0, [new(-2.7f, 1.6f), new(-2, 3.6f), new(-0.2f, 4.3f), new(1.6f, 3.6f), new(2.7f, 1.4f), new(2.75f, -1.8f)], [new(-2.7f, 1.6f), new(0, 0), new(2.7f, -1.8f)] },
        { 12, 2.2f, [new(-2.7f, 4.2f), new(-1, 4.2f), new(0, 2.4f), new(0, -1.8f)], null },
    };

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_level_is_won_by_a_good_way(int level, float wait, Vector2[] good, Vector2[]? bad) => Check(level, wait, good, bad);

    [Fact]
    public void Who_presses_at_once_when_a_lost_level_starts_over_draws_as_well()
    {
        using var game = Play<DrawFlightsEnter>();
        game.Game.Fail();
        game.Game.Reset();
        game.Results.Clear();
        game.Press(PlayedLevel.PointOf(new Vector3(-1.9f, 3.4f, 0)));
        game.Run(0.6f);
        game.MoveTo(PlayedLevel.PointOf(new Vector3(0, 2.3f, 0)));
        game.MoveTo(PlayedLevel.PointOf(new Vector3(1.4f, -1, 0)));
        game.Release();
        game.RunToEnd(15);
        Assert.True(game.Won);
    }

    [Fact]
    public void Who_lies_beside_the_goal_has_five_seconds_before_he_has_lost()
    {
        using var game = Play<DrawFlightsEnter>(level: 4);
        Draw(game, new(-2.6f, 3.6f), new(-2.6f, 4.1f));
        while (!Scene.Get<HandleBehaviour>().IsBroken)
            game.RunFrames();
        game.Run(4.9f);
        Assert.Equal(EGameState.Running, WorldManager.Instance.CurGameState);
        Assert.True(Scene.Get<RoleFigure>().IsUp); // he knows

        game.Run(0.2f);
        Assert.Equal(EGameState.Over, WorldManager.Instance.CurGameState);
    }

    [Fact]
    public void Who_has_fallen_holds_on_again_as_at_first()
    {
        using var game = Play<DrawFlightsEnter>(level: 4);
        var (figure, grip) = (Scene.Get<RoleFigure>().Transform, Scene.Get<HandleBehaviour>().Transform);
        var reach = grip.Position.Y - figure.Position.Y;
        Draw(game, new(-2.6f, 3.6f), new(-2.2f, -1.2f)); // into a wall, which turns him about
        game.Run(2.5f);
        game.Game.Reset();
        game.Run(2);
        Assert.Equal(reach, grip.Position.Y - figure.Position.Y, 0.05f);
    }

    [Fact]
    public void Music_that_is_stopped_while_it_changes_stays_silent()
    {
        using var game = Play<DrawFlightsEnter>();
        var sounds = SoundManager.Instance;
        var music = sounds.mBGMSource!;
        sounds.PlayBGMusic(sounds.mVictory!, 0.7f, 0.5f, 0.5f);
        game.Run(1);
        Assert.True(music.IsPlaying);

        sounds.PlayBGMusic(sounds.mDead!, 0.7f, 0.5f, 0.5f);
        game.Run(0.2f);
        sounds.StopBGM(0.1f, 0);
        game.Run(1);
        Assert.False(music.IsPlaying);
    }

    [Fact]
    public void A_quiet_level_allocates_nothing() => CheckQuiet();
}
