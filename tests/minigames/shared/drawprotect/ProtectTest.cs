using System.Numerics;
using Engine;
using Vesk;

namespace MiniGames.Tests.DrawProtect;

/// <summary>What both games on walls are tested with. Points lie on the ground.</summary>
public abstract class ProtectTest<T> : GameTest where T : IFGame
{
    protected static void Check(int level, Vector2[] good, Vector2[]? then, Vector2[]? bad)
    {
        Assert.Equal([true, 51], Guard(level, good, then));
        if (bad != null)
            Assert.Equal([false, 51], Guard(level, bad, null));
    }

    /// <summary>Later levels tell their own walls.</summary>
    protected static void CheckHint(int level)
    {
        var walls = new List<Vector2[]>();
        using (Play<T>(level))
            foreach (var wall in Scene.Find("Hint")!.Children)
                walls.Add([.. wall.Children.Select(static point => new Vector2(point.Transform.Position.X, point.Transform.Position.Z))]);

        Check(level, walls[0], walls.ElementAtOrDefault(1), [new(1.2f, -0.9f), new(1.2f, -1.2f)]);
    }

    protected static void CheckQuiet()
    {
        using var game = Play<T>(level: 4);
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    protected static void DrawWall(PlayedLevel game, Vector2[] wall) => game.Draw([.. wall.Select(Seen)]);

    protected static Vector2 Seen(Vector2 place) => PlayedLevel.PointOf(new Vector3(place.X, 0, place.Y));

    private static object[] Guard(int level, Vector2[] wall, Vector2[]? then)
    {
        using var game = Play<T>(level);
        DrawWall(game, wall);
        game.Run(1);
        if (then != null)
            DrawWall(game, then);
        game.RunToEnd(10);
        Assert.True(game.Errors.Count == 0, string.Concat(game.Errors));
        return game.Results.SingleOrDefault() ?? [];
    }
}
