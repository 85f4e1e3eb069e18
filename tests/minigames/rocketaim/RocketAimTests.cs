using System.Numerics;
using Engine;
using RocketAim;

namespace MiniGames.Tests.RocketAim;

public sealed class RocketAimTests : GameTest
{
    private static readonly Vector2 away = new(20, 700);

    /// <summary>Where the finger is lifted, shot by shot.</summary>
    public static TheoryData<int, Vector2[]> Solutions => new()
    {
        { 1, [new(460, 325)] },
        { 2, [new(560, 625)] },
        { 2, [new(400, 580)] }, // as slow as can be
        { 3, [new(510, 475)] },
        { 4, [new(310, 325)] },
        { 5, [new(410, 1000)] },
        { 6, [new(400, 440), new(400, 440)] },
        { 7, [new(610, 550)] },
        { 8, [new(500, 520)] },
        { 9, [new(500, 300)] },
        { 10, [new(525, 600), new(400, 300)] },
        { 10, [new(341, 280), new(318, 370), new(484, 570)] }, // the last foe falls two seconds after the last shell
        { 11, [new(340, 850)] }, // the rope
        { 11, [new(450, 500), new(340, 850)] }, // the bolt, then the rope
    };

    [Theory]
    [MemberData(nameof(Solutions))]
    public void Each_level_is_won_by_aiming_well_and_lost_by_shooting_away(int level, Vector2[] shots)
    {
        Assert.True(Finish(level, shots));
        Assert.False(Finish(level, away, away, away));
    }

    [Theory]
    [Levels(3, 48, Every = 8)]
    public void The_shots_that_the_hand_shows_to_those_who_are_stuck_win(int level)
    {
        Vector2[] shots;
        using (Play<RocketAimEnter>(level))
            shots = [.. RocketAimLevel.Instance.player.solution];
        Assert.True(Shooter.Play(level, shots).Won);
    }

    [Fact]
    public void Whoever_does_not_know_where_to_shoot_is_shown()
    {
        using var game = Play<RocketAimEnter>(level: 8);
        game.Run(16);
        var way = RocketAimLevel.Instance.player.finger.Way;
        Assert.All(way, static place => Assert.True(place.Object.Active));
        game.Draw(PlayedLevel.PointOf(way[0].Position), PlayedLevel.PointOf(way[1].Position));
        game.RunToEnd(6);
        Assert.True(game.Won);
    }

    [Fact]
    public void Whoever_misses_in_the_first_level_is_shown_again()
    {
        using var game = Play<RocketAimEnter>();
        game.Run(0.5f);
        Shooter.Shoot(game, away);
        var hand = RocketAimLevel.Instance.player.finger;
        for (var frame = 0; frame < 60 * 5 && !hand.IsPressing; frame++)
            game.RunFrames();
        Assert.True(hand.IsPressing);
    }

    [Fact]
    public void Nobody_has_lost_while_a_shell_is_in_the_air()
    {
        using var game = Play<RocketAimEnter>(level: 5);
        game.Run(0.5f);
        foreach (var shot in new[] { away, away, new(280, 1100) })
        {
            Shooter.Shoot(game, shot);
            game.Run(0.1f);
        }

        game.RunToEnd(10);
        Assert.True(game.Won);
    }

    /// <summary>What tips over is slow at first.</summary>
    [Fact]
    public void Nobody_has_lost_while_anything_moves()
    {
        using var game = Play<RocketAimEnter>();
        game.Run(0.5f);
        var body = Scene.Create("Slow", RocketAimLevel.Instance.explosionRoot).Add<Body2D>();
        (body.GravityScale, body.Velocity) = (0, new(0.1f, 0));
        foreach (var shot in new[] { away, away, away })
            Shooter.Shoot(game, shot);
        game.Run(4.5f);
        Assert.Null(game.Won);

        body.Velocity = Vector2.Zero;
        game.Run(0.5f);
        Assert.False(game.Won);
    }

    [Fact]
    public void The_dots_show_where_the_shell_flies()
    {
        using var game = Play<RocketAimEnter>();
        game.Run(0.5f);
        game.Press(new(300, 400));
        game.MoveTo(new(500, 700));
        game.RunFrames(2);
        var dots = Scene.Find("Dots")!.Children.Select(static dot => dot.Transform.Position).ToList();
        game.Release();

        var nearest = dots.Select(static _ => float.MaxValue).ToArray();
        for (var frame = 0; frame < 90; frame++)
        {
            game.RunFrames();
            if (Scene.Find<Bullet>() is var shell && shell != null)
                for (var i = 0; i < dots.Count; i++)
                    nearest[i] = MathF.Min(nearest[i], Vector3.Distance(shell.Transform.Position, dots[i]));
        }

        Assert.All(nearest, static distance => Assert.InRange(distance, 0, 0.2f));
    }

    [Fact]
    public void A_shot_straight_up_falls_on_his_own_head()
    {
        using var game = Play<RocketAimEnter>();
        game.Run(0.5f);
        Shooter.Shoot(game, PlayedLevel.PointOf(RocketAimLevel.Instance.player.Transform.Position) + new Vector2(0, 500));
        game.RunToEnd(5);
        Assert.False(game.Won);
    }

    private static bool? Finish(int level, params Vector2[] shots)
    {
        using var game = Play<RocketAimEnter>(level);
        game.Run(0.5f);
        foreach (var shot in shots)
        {
            if (game.Won == null)
                Shooter.Shoot(game, shot);
            game.RunToEnd(3.5f);
        }

        game.RunToEnd(6);
        game.Run(1);
        Assert.Empty(game.Errors);
        return game.Won;
    }
}
