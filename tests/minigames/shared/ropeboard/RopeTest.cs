using System.Numerics;
using RopeBoard;
using Vesk;

namespace MiniGames.Tests.RopeBoard;

/// <summary>Plays the rope games by finger.</summary>
public abstract class RopeTest : GameTest
{
    protected static void Win<T>(int level) where T : IFGame
    {
        using var game = Play<T>(level);
        foreach (var (rope, place) in new Untangler().Solve())
            MovePlug(game, rope, place);
        game.RunToEnd(8);
        game.Run(1.5f);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    /// <summary>Spends all moves on nothing.</summary>
    protected static void Lose<T>(int level) where T : IFGame
    {
        using var game = Play<T>(level);
        while (game.Won == null && RopeTangleGame.instance.isPlayable)
        {
            var (rope, place) = new Untangler().FindWaste();
            MovePlug(game, rope, place);
        }

        game.RunToEnd(5);
        game.Run(1.5f);
        Assert.False(game.Won);
        Assert.Empty(game.Errors);
    }

    /// <summary>Lifts a plug, sets it elsewhere, and waits until the ropes hang still.</summary>
    protected static void MovePlug(PlayedLevel game, Rope rope, PlugPlace place, float patience = 2.5f)
    {
        game.Run(0.6f);
        game.Tap(PlayedLevel.PointOf(rope.ropePlugger.Transform.Position));
        game.Run(0.4f);
        game.Tap(PlayedLevel.PointOf(place.Transform.Position - new Vector3(0, 0.4f, 0)));
        game.Run(patience);
    }
}
