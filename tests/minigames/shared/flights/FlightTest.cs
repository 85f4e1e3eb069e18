using System.Numerics;
using Flights;
using Vesk;

namespace MiniGames.Tests.Flights;

/// <summary>What both games on drawn flights are tested with. Points lie in the plane of the flight.</summary>
public abstract class FlightTest<T> : GameTest where T : IFGame
{
    /// <param name="wait">Seconds until the good way is drawn.</param>
    protected static void Check(int level, float wait, Vector2[] good, Vector2[]? bad)
    {
        Assert.Equal([true, 51], Fly(level, wait, good));
        if (bad != null)
            Assert.Equal([false, 51], Fly(level, 0, bad));
    }

    protected static void CheckQuiet()
    {
        using var game = Play<T>(level: 10);
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    /// <summary>Draws a curve through the points.</summary>
    protected static void Draw(PlayedLevel game, params Vector2[] way)
    {
        var points = way.Select(point => new Vector3(point, 0)).ToArray();
        var curve = new Vector3[100];
        var count = LineSmoother.SmoothLine(points.Length, points, 0.3f, ref curve);
        game.Draw([.. curve.Take(count).Select(PlayedLevel.PointOf)]);
    }

    private static object[] Fly(int level, float wait, Vector2[] way)
    {
        using var game = Play<T>(level);
        game.Run(wait);
        Draw(game, way);
        game.RunToEnd(15);
        Assert.True(game.Errors.Count == 0, string.Concat(game.Errors));
        return game.Results.SingleOrDefault() ?? [];
    }
}
