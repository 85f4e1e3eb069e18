using System.Numerics;
using Engine;
using Flights;
using MiniGames.Tests.Flights;
using QeltEscapeAscension;

namespace MiniGames.Tests.QeltEscapeAscension;

public sealed class QeltEscapeAscensionTests : FlightTest<QeltEscapeAscensionEnter>
{
    /// <summary>The seconds to wait, a way that leads there, and one that doesn't.</summary>
    public static TheoryData<int, float, Vector2[], Vector2[]?> Ways => new()
    {
        { 1, 0, [new(-2.3f, -1.8f), new(-1.6f, 0.6f), new(-0.2f, 2.4f), new(1.6f, 2.2f)], [new(-2.3f, -1.8f), new(-2.4f, 3)] },
        { 2, 0, [new(2.3f, -1.8f), new(2.1f, 0.4f), new(1.7f, 2.2f), new(0.4f, 3.7f), new(-1.6f, 3.6f)], [new(2.3f, -1.8f), new(-2.5f, -1.9f)] },
        { 3, 0, [new(-2.7f, 0.4f), new(-1.6f, 1.6f), new(-0.1f, 1.7f), new(1.2f, 0.8f), new(1.9f, -0.7f)], [new(-2.7f, 0.4f), new(-0.9f, -1.6f), new(1.5f, -0.9f)] },
        { 4, 3.7f, [new(-2, -3.2f), new(-1.6f, -1), new(-0.4f, 1.8f), new(0.8f, 4.4f), new(2.2f, 3.95f)], null },
        { 5, 2.1f, [new(0, -3.4f), new(0.1f, -1), new(0.3f, 1.4f), new(1.2f, 3.8f), new(2.4f, 4.15f)], null },
        { 6, 2.4f, [new(-2.6f, -1), new(-1.6f, 0.6f), new(0, 1), new(1.8f, 1), new(2.9f, 0.55f)], null },
        { 7, 0, [new(-2.4f, -3.2f), new(-1, -0.7f), new(0.6f, 0.2f), new(1.6f, 2.3f), new(2.4f, 2.35f)], [new(-2.4f, -3.2f), new(-2.6f, 1.5f), new(-1.2f, 2.6f), new(0.2f, 2.2f), new(2.4f, 2.8f)] },
        { 8, 0, [new(-2.6f, -3.2f), new(-3, 0.5f), new(-2.9f, 4), new(0, 5.3f), new(2.6f, 4.35f)], [new(-2.6f, -3.2f), new(-1, 0.5f), new(0.6f, 2.6f), new(2.6f, 4.8f)] },
        { 9, 0.7f, [new(-2.6f, -3.6f), new(0, -3.2f), new(2.2f, -1.8f), new(2.4f, 0.6f), new(0.6f, 1.7f), new(-1.3f, 2), new(-1.9f, 3.6f), new(-0.6f, 5.1f), new(2.4f, 4.95f)], null },
        { 10, 5.2f, [new(-2.55f, -3.2f), new(-1, -2.9f), new(1.8f, -1.7f), new(2.6f, 0.6f), new(1.2f, 2.2f), new(0.1f, 3.4f), new(0.7f, 5.2f), new(2.4f, 5.15f)], null },
        { 11, 0, [new(-2.6f, 2.2f), new(-2.2f, -0.6f), new(-0.4f, -1.4f), new(1.6f, -0.8f), new(2.9f, 2), new(2.6f, 4.35f)], [new(-2.6f, 2.2f), new(0, 2.6f), new(2.6f, 4.35f)] },
    };

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_level_is_won_by_a_good_way(int level, float wait, Vector2[] good, Vector2[]? bad) => Check(level, wait, good, bad);

    [Fact]
    public void A_wall_stops_the_line_until_the_finger_comes_back()
    {
        using var game = Play<QeltEscapeAscensionEnter>(level: 2);
        var (line, circle) = (Scene.Get<DrawController>().mValidLine, Scene.Get<DrawController>().mInvalidCircleObj);
        game.Press(Seen(1, -2));
        Move(game, new(-2.5f, -2), new(-2.5f, 2));
        Assert.True(circle.Active);
        Assert.True(line.Points[^1].Y < -1);

        Move(game, new(2, 2), new(-2.5f, -1.65f), new(0, -2), new(0, 1));
        Assert.False(circle.Active);
        Assert.Equal(1, line.Points[^1].Y, 0.01f);
    }

    [Fact]
    public void A_touch_starts_nothing_and_a_new_start_takes_everybody_back()
    {
        using var game = Play<QeltEscapeAscensionEnter>(level: 1);
        game.Tap(Seen(-2.3f, -1.7f));
        game.Tap(Seen(1.5f, 1)); // on the goal
        Assert.Equal(EGameState.Drawing, WorldManager.Instance.CurGameState);

        Draw(game, new(-2.3f, -1.8f), new(-2.3f, 1));
        game.Run(2);
        game.Game.Reset();
        game.Run(1);
        Draw(game, new(-2.3f, -1.8f), new(1.7f, 2.4f));
        game.RunToEnd(8);
        Assert.True(game.Won);
    }

    private static Vector2 Seen(float x, float y) => PlayedLevel.PointOf(new Vector3(x, y, 0));

    private static void Move(PlayedLevel game, params Vector2[] way)
    {
        foreach (var place in way)
            game.MoveTo(Seen(place.X, place.Y));
    }

    [Fact]
    public void A_quiet_level_allocates_nothing() => CheckQuiet();
}
