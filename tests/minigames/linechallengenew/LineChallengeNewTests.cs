using System.Numerics;
using LineChallengeNew;

namespace MiniGames.Tests.LineChallengeNew;

public sealed class LineChallengeNewTests : GameTest
{
    private static readonly Vector2 crowd = new(0, -450);
    private static readonly Vector2 enemies = new(0, 397);

    /// <summary>A way through the gates that wins each level.</summary>
    public static TheoryData<int, Vector2[]> Solutions => new()
    {
        { 1, [new(-170, -250), new(-170, 100)] },
        { 2, [new(170, -250), new(170, 100)] },
        { 3, [new(170, -100), new(170, 160), new(-10, 160), new(-10, -330), new(-170, -330), new(-170, 0)] },
        { 4, [new(-170, -340), new(-170, -150), new(0, -150), new(0, -340), new(170, -340), new(170, -150), new(236, -100), new(236, 150)] },
        { 5, [new(-170, -390), new(-170, -200), new(0, -200), new(0, -390), new(170, -390), new(170, -200), new(-236, -190), new(-236, 20), new(0, 20), new(170, 20), new(170, 220), new(0, 220), new(0, 20), new(-170, 20), new(-170, 220)] },
        { 6, [new(0, -270), new(-236, -270), new(-236, -110), new(0, -110), new(170, -110), new(170, 70), new(0, 70), new(0, -110), new(-170, -110), new(-170, 70), new(0, 70), new(0, 230)] },
    };

    [Theory]
    [MemberData(nameof(Solutions))]
    public void Every_level_can_be_won(int level, Vector2[] way)
    {
        using var game = Play<LineChallengeNewEnter>(level);
        DrawPath(game, way);
        game.Run(1);
        game.Save("walk");
        for (var i = 0; i < 600 && Engine.Scene.Find("Players")!.Transform.LocalPosition.Y < 396; i++) game.RunFrames();
        game.Save("arrived");
        game.Run(0.5f);
        game.Save("fight");
        game.RunToEnd(20);
        game.Save("won");

        Assert.True(game.Won);
        Assert.Equal([true, level], game.Results.Single());
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    public void The_straight_way_is_lost(int level)
    {
        using var game = Play<LineChallengeNewEnter>(level);
        DrawPath(game);
        game.RunToEnd(20);
        game.Save("lost");

        Assert.Equal([false, level], game.Results.Single());
        Assert.Empty(game.Errors);
    }

    private static void DrawPath(PlayedLevel game, params Vector2[] way) =>
        game.Draw([.. new[] { crowd }.Concat(way).Append(enemies).Select(point => point + new Vector2(360, 640))]);
}
