using System.Numerics;
using Engine;
using RezaVuRorYVEX;

namespace MiniGames.Tests.RezaVuRorYVEX;

public sealed class RezaVuRorYVEXTests : GameTest
{
    /// <summary>Two lines that save the man, and one that doesn't. From level 3 on that is a roof: each asks for an idea of its own.</summary>
    public static TheoryData<int, Vector2[], Vector2[], Vector2[]> Lines => new()
    {
        { 1, [new(-1.3f, 2.3f), new(1.3f, 2.3f)], [new(-0.8f, 2.1f), new(0, 2.6f), new(0.8f, 2.1f)], [new(0, 3), new(0, 1.7f)] },
        { 2, [new(-1, 2.7f), new(2, 2.7f)], [new(-1.4f, 2.3f), new(-0.7f, 2.8f), new(0.9f, 2.5f), new(1.4f, 1.3f)], [new(0.1f, 3), new(0.1f, 1.7f)] },
        { 3, [new(-2.4f, 2), new(0.7f, 2)], [new(-2.4f, 2), new(0.7f, 2), new(2, 2.3f)], [new(-2.4f, 1.9f), new(-2.3f, 3), new(0.6f, 3), new(0.7f, 1.9f)] },
        { 4, [new(-0.35f, 2.4f), new(0.3f, 0.2f)], [new(-1.2f, 2.9f), new(-0.35f, 2.9f), new(-0.35f, 0.2f)], [new(-3, 2.8f), new(-2, 3.3f), new(-0.7f, 2.8f)] },
        { 5, [new(-1.1f, 3.7f), new(0, 4.7f), new(1.1f, 3.7f)], [new(-1.2f, 3.6f), new(-0.9f, 4.5f), new(0, 4.8f), new(0.9f, 4.5f), new(1.2f, 3.6f)], [new(-0.8f, 0.6f), new(-0.8f, 3.2f), new(0.8f, 3.2f), new(0.8f, 0.6f)] },
        { 6, [new(1.5f, 0.2f), new(1.5f, 2)], [new(1, 0.2f), new(1.9f, 0.2f), new(1.5f, 1.35f), new(1.1f, 0.4f)], [new(-2.8f, 0.2f), new(-2.8f, 2.6f), new(2.6f, 2.6f), new(2.6f, 0.2f)] },
        { 7, [new(-2.2f, 3.6f), new(-0.8f, 3.6f)], [new(-2, 3.6f), new(-1.2f, 3.6f), new(-1.2f, 4), new(-2, 4), new(-2, 4.4f), new(-1.2f, 4.4f)], [new(0.1f, 1.3f), new(0.2f, 2.5f), new(1.8f, 2.5f), new(1.9f, 1.3f)] },
        { 8, [new(-1.6f, 1), new(-1.6f, 3)], [new(-3.3f, 2.2f), new(-2, 2.4f), new(-1.7f, 1)], [new(1.1f, 0.6f), new(1.1f, 3.6f), new(2.5f, 3.6f), new(2.5f, 0.6f)] },
        { 9, [new(-2.2f, 2.5f), new(0.7f, 2.5f), new(0.7f, 0.2f)], [new(-2.2f, 2.6f), new(0.4f, 2.6f), new(1.5f, 0.2f)], [new(-2.2f, 2.5f), new(-1, 3), new(0.2f, 2.5f)] },
        { 10, [new(-1.4f, 2), new(-1.2f, 4.7f), new(0, 5), new(1.2f, 4.7f), new(1.4f, 2)], [new(-1.5f, 2), new(0, 5.2f), new(1.5f, 2)], [new(-1.1f, 4), new(0, 5), new(1.1f, 4)] },
    };

    [Theory]
    [MemberData(nameof(Lines))]
    public void A_good_line_saves_the_man(int level, Vector2[] good, Vector2[] other, Vector2[] bad)
    {
        Assert.Equal([true, 51], Save(level, good));
        Assert.Equal([true, 51], Save(level, other));
        Assert.Equal([false, 51], Save(level, bad));
    }

    [Fact]
    public void When_the_finger_lifts_the_line_is_a_body_of_its_shape()
    {
        using var game = Play<RezaVuRorYVEXEnter>(level: 3);
        game.Tap(Seen(new(0, 3)));
        Assert.False(Scene.Get<SaveAllMgr>().IsShowing);

        game.Press(Seen(new(-2, 2.5f)));
        foreach (var x in (float[])[-1.9f, -1, 0, 1])
            game.MoveTo(Seen(new(x, 2.5f)));
        game.MoveTo(Seen(new(-0.8f, 0.6f))); // he stands there
        game.Release();

        var line = Scene.Get<Line>();
        var drawn = line.Get<LineRenderer>();
        Assert.Equal(drawn.Points.Select(static point => new Vector2(point.X, point.Y)), line.Get<EdgeCollider2D>().Points);
        Assert.Equal(1, drawn.Points[^1].X, 0.01f);
        Assert.Equal(drawn.Width / 2, line.Get<EdgeCollider2D>().Radius);
        Assert.Equal(2.9f, line.Get<Body2D>().Mass, 0.05f);
        Assert.True(line.Get<Body2D>().Simulated);
    }

    [Fact]
    public void A_new_start_takes_back_the_line_and_the_loss()
    {
        using var game = Play<RezaVuRorYVEXEnter>(level: 2);
        Draw(game, Lines.ElementAt(1).Data.Item4);
        game.Run(0.8f);
        Assert.True(Scene.Get<Player>().IsDead);
        game.Game.Reset();
        game.RunFrames();
        Assert.InRange(Camera.Main!.FieldOfView / Scene.Get<CameraMgr>().initFieldOfView, 0.74f, 0.77f); // from the first picture on
        game.Run(3);
        Assert.Empty(game.Results);
        Assert.Empty(Scene.FindAll<Line>());

        Draw(game, Lines.ElementAt(1).Data.Item2);
        game.Run(8);
        Assert.Equal([true, 51], Assert.Single(game.Results));
    }

    [Fact]
    public void A_level_that_isnt_there_yet_can_be_begun_anew()
    {
        using var game = new PlayedLevel("rezavuroryvex", level: 1);
        while (Scene.Find<SaveAllMgr>() == null)
            game.RunFrames();
        Scene.Get<ProgressMgr>().ResetLua();
        game.Load();
        Assert.Single(Scene.FindAll<Player>());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_falls_through_the_stage_looks_out_of_the_hole()
    {
        using var game = Play<RezaVuRorYVEXEnter>(level: 2);
        Draw(game, new(2.6f, 4.6f), new(3, 4.6f)); // it falls beside him
        game.RunToEnd(4);
        Assert.False(game.Won);
        Assert.InRange(Scene.Get<Player>().Get<Animator>(In.Children).Transform.Position.Y, -0.5f, 0);
    }

    [Fact]
    public void The_host_may_close_the_game_as_soon_as_it_is_lost()
    {
        using var game = Play<RezaVuRorYVEXEnter>(level: 2);
        BraskGame.Instance!.onFail += game.Game.Close;
        Draw(game, Lines.ElementAt(1).Data.Item4);
        game.Run(8);
        Assert.Equal((false, 1), (game.Won, game.Closes));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_quiet_level_allocates_nothing()
    {
        using var game = Play<RezaVuRorYVEXEnter>(level: 10);
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    private static object[] Save(int level, Vector2[] way)
    {
        using var game = Play<RezaVuRorYVEXEnter>(level);
        game.Run(1.2f); // until the picture is calm
        Draw(game, way);
        game.RunToEnd(8);
        Assert.True(game.Errors.Count == 0, string.Concat(game.Errors));
        return game.Results.SingleOrDefault() ?? [];
    }

    private static void Draw(PlayedLevel game, params Vector2[] way) => game.Draw([.. way.Select(Seen)]);

    private static Vector2 Seen(Vector2 place) => PlayedLevel.PointOf(new Vector3(place, 0));
}
