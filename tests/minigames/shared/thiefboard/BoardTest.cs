using System.Numerics;
using Engine;
using ThiefBoard;
using Vesk;

namespace MiniGames.Tests.ThiefBoard;

/// <summary>Plays the board games by finger, as well as can be or as badly.</summary>
public abstract class BoardTest : GameTest
{
    /// <summary>Opens a board that no level has.</summary>
    internal static PlayedLevel PlayBoard(params List<string> rows)
    {
        var game = new PlayedLevel("catchthief", 2, opens: false);
        Assets.Get<SceneObject>("casualgame/catchthief/template/levelcomponents/part0.template").Children[1].Get<BoardPlan>().rows = rows;
        game.Open();
        return game.Load();
    }

    /// <summary>How many turns the police need at most, with a finger that knows.</summary>
    protected static int? TurnsToWin<T>(int level) where T : IFGame
    {
        using var game = Play<T>(level);
        var search = new Search();
        PlayOn(game, search, well: true);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
        return search.Turns;
    }

    protected static void PlayOn(PlayedLevel game, Search search, bool well, int turns = 40, bool ends = true)
    {
        for (; turns > 0 && !ChessManager.Instance.isGameOver; turns--)
        {
            if (TipPanel.Instance != null && TipPanel.Instance.Object.Active)
                game.Tap(new Vector2(360, 100));
            var guide = Guide.Instance;
            if (guide != null && guide.id == 1 && guide.index < 3)
                Move(game, guide.canChoosePlayer[guide.index], guide.canMovePoint[guide.index]);
            else
                Move(game, search.Advise(well));
            game.Run(0.6f);
        }

        if (ends && ChessManager.Instance.isGameOver)
            game.RunToEnd(10);
    }

    /// <summary>Moves any piece to any free place next to it, as somebody does who understands how to move, but not why.</summary>
    /// <returns>Whether the level was won; null if it wasn't decided in time.</returns>
    internal static bool? PlayAtRandom(PlayedLevel game, int seed, float seconds)
    {
        var chance = new Random(seed);
        for (var end = Time.Now + seconds; !ChessManager.Instance.isGameOver && Time.Now < end; game.Run(0.6f))
        {
            if (TipPanel.Instance != null && TipPanel.Instance.Object.Active)
                game.Tap(new Vector2(360, 100));
            var moves = (from police in PoliceManager.Instance.polices
                         from place in police.NowPoint.connectPointList
                         where place.isEnpty
                         select (police, place)).ToList();
            if (moves.Count > 0)
                Move(game, moves[chance.Next(moves.Count)]);
        }

        game.RunToEnd(ChessManager.Instance.isGameOver ? 10 : 0);
        return game.Won;
    }

    protected static void Move(PlayedLevel game, (PlayerController Police, MovePoint To) move) => Move(game, move.Police, move.To);

    protected static void Move(PlayedLevel game, PlayerController police, MovePoint to) => game.Draw(PointOf(police), PointOf(to));

    protected static Vector2 PointOf(Component seen) => PlayedLevel.PointOf(seen.Transform.Position);
}
