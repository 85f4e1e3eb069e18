using System.Numerics;
using DrawProtect;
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

    /// <summary>Later levels tell their own walls. Nobody comes before the first one.</summary>
    protected static void CheckHint(int level)
    {
        var walls = new List<Vector2[]>();
        using (var game = Play<T>(level))
        {
            foreach (var wall in Scene.Find("Hint")!.Children)
                walls.Add([.. wall.Children.Select(static point => new Vector2(point.Transform.Position.X, point.Transform.Position.Z))]);
            var monsters = Scene.FindAll<MonsterMove>();
            var places = monsters.Select(static monster => monster.Transform.Position).ToArray();
            game.Run(1);
            Assert.All(monsters, (monster, i) => Assert.Equal(0, Vector3.Distance(places[i], monster.Transform.Position), 0.02f));
        }

        Check(level, walls[0], walls.ElementAtOrDefault(1), [new(1.4f, 2.5f), new(1.4f, 3.1f)]);
    }

    /// <summary>A line that only brushes against something round goes around it; else it ends there.</summary>
    protected static void CheckEdge(int level, Vector2 middle, float radius)
    {
        Assert.Equal(middle.X + 0.5f, DrawPast(level, middle + new Vector2(0, radius * 0.8f)), 0.06f);
        Assert.InRange(DrawPast(level, middle), middle.X - 0.5f, middle.X - radius);
    }

    protected static void CheckQuiet()
    {
        using var game = Play<T>(level: 4);
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    /// <returns>How far the line reaches to the right.</returns>
    private static float DrawPast(int level, Vector2 place)
    {
        using var game = Play<T>(level);
        WallPlayer.Draw(game, [place - new Vector2(0.9f, 0), place + new Vector2(0.5f, 0)]);
        return Scene.Find("Walls")!.Children[0].Children.Max(static piece => piece.Transform.Position.X);
    }

    private static object[] Guard(int level, Vector2[] wall, Vector2[]? then)
    {
        using var game = Play<T>(level);
        WallPlayer.Guard(game, wall, then ?? []);
        Assert.True(game.Errors.Count == 0, string.Concat(game.Errors));
        return game.Results.SingleOrDefault() ?? [];
    }
}

/// <summary>Draws a wall, a second later perhaps another one, and waits for the end.</summary>
internal static class WallPlayer
{
    public static void Guard(PlayedLevel game, IReadOnlyList<Vector2> wall, IReadOnlyList<Vector2> then)
    {
        if (Scene.FindAll<GuideCanvas>().Count > 0)
        {
            game.Run(1.1f);
            game.Tap(new Vector2(360, 60));
        }

        Draw(game, wall);
        game.Run(1);
        if (then.Count > 0)
            Draw(game, then);
        game.RunToEnd(10);
    }

    public static void Draw(PlayedLevel game, IReadOnlyList<Vector2> wall) =>
        game.Draw([.. wall.Select(static place => PlayedLevel.PointOf(new Vector3(place.X, 0, place.Y)))]);
}
