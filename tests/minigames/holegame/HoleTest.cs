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
    protected static bool? PlayWell<T>(int level) where T : IFGame
    {
        using var game = Play<T>(level);
        game.Run(0.5f);
        game.Press(finger);
        while (Manager.countDown.fcountime > 0)
        {
            game.MoveTo(finger + Steer(FindTarget()));
            game.Run(0.1f);
        }

        game.Release();
        game.Save("swallowed");
        Fight(game);
        Assert.Empty(game.Errors);
        return game.Won;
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

    private static Vector3? FindTarget()
    {
        var place = Manager.playerMove.Transform.Position;
        Vector3? best = null;
        var most = 0f;
        foreach (var thing in Manager.levelManager.Object.Children[1].Children)
        {
            var kind = Weapons.KindOf(thing.Tag);
            if (!thing.Active || Manager.playerMove.fSizeLevel < Weapons.SizeFor(kind))
                continue;

            var worth = Weapons.PointsOf(kind) / (0.1f + Vector3.Distance(place, thing.Transform.Position));
            if (worth > most)
                (best, most) = (thing.Transform.Position, worth);
        }

        return best;
    }

    private static Vector2 Steer(Vector3? target)
    {
        if (target is not { } goal)
            return new Vector2(0, 60);

        var way = goal - Manager.playerMove.Transform.Position;
        return new Vector2(way.X, way.Z) is var pull && pull.Length() > 0.004f ? Vector2.Normalize(pull) * 60 : Vector2.Zero;
    }
}
