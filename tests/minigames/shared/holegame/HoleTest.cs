using System.Numerics;
using HoleGame;
using Vesk;

namespace MiniGames.Tests.HoleGame;

/// <summary>Plays levels of the games with a hole by finger.</summary>
public abstract class HoleTest : GameTest
{
    private static readonly Vector2 finger = new(360, 260);

    private static GameManager Manager => GameManager.Getinstance;

    /// <summary>Swallows what is worth the way, and throws all of it.</summary>
    /// <param name="plan">How much of the neighbourhood it takes into account.</param>
    protected static bool? PlayWell<T>(int level, float plan = 0.1f) where T : IFGame
    {
        using var game = Play<T>(level);
        Gather(game, plan);
        Fight(game);
        Assert.Empty(game.Errors);
        return game.Won;
    }

    /// <summary>Until the time is up.</summary>
    internal static void Gather(PlayedLevel game, float plan = 0.1f)
    {
        game.Run(0.5f);
        game.Press(finger);
        while (Manager.countDown.fcountime > 0)
        {
            game.MoveTo(finger + Steer(FindTarget(plan)));
            game.Run(0.1f);
        }

        game.Release();
    }

    /// <summary>Only goes straight ahead.</summary>
    protected static bool? PlayBadly<T>(int level) where T : IFGame
    {
        using var game = Play<T>(level);
        game.Press(finger);
        game.MoveTo(finger + new Vector2(0, 60));
        game.Run(Manager.countDown.fMaxtime + 1);
        game.Release();
        Fight(game);
        Assert.Empty(game.Errors);
        return game.Won;
    }

    /// <summary>Holds each button until it has nothing left.</summary>
    private static void Fight(PlayedLevel game)
    {
        for (var wait = 0f; !Manager.monster.batk && wait < 20; wait += 0.1f)
            game.Run(0.1f);
        foreach (var button in Manager.canvasmanager.Buttons.ToArray())
        {
            if (button == null || !button.Object.ActiveInScene)
                break;

            game.Press(game.PointOf(button.Object.Path));
            for (var wait = 0f; button.Left > 0 && wait < 10; wait += 0.1f)
                game.Run(0.1f);
            game.Release();
        }

        game.RunToEnd(20);
    }

    /// <summary>Prefers what has more around it.</summary>
    private static Vector3? FindTarget(float nearby)
    {
        var place = Manager.playerMove.Transform.Position;
        var food = Manager.levelManager.Object.Children[1].Children.ToArray()
            .Where(static thing => thing.Active && Manager.playerMove.fSizeLevel >= Weapons.SizeFor(Weapons.KindOf(thing.Tag)))
            .Select(static thing => (Place: thing.Transform.Position, Points: Weapons.PointsOf(Weapons.KindOf(thing.Tag))))
            .ToList();
        return food.Count == 0 ? null : food.MaxBy(thing => WorthOf(thing.Place) / (nearby + Vector3.Distance(place, thing.Place))).Place;

        float WorthOf(Vector3 center) => food.Where(thing => Vector3.Distance(thing.Place, center) < nearby).Sum(static thing => thing.Points);
    }

    private static Vector2 Steer(Vector3? target)
    {
        if (target is not { } goal)
            return new Vector2(0, 60);

        var way = goal - Manager.playerMove.Transform.Position;
        return new Vector2(way.X, way.Z) is var pull && pull.Length() > 0.004f ? Vector2.Normalize(pull) * 60 : Vector2.Zero;
    }
}
