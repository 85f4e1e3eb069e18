using Engine;
using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

/// <summary>Steers the worm with the buttons: <c>Steer(game, "RRUB");</c>, where B takes a move back.</summary>
public abstract class WormTest : GameTest
{
    protected static Worm Worm => Scene.Get<Worm>();

    protected static ProgressMgr Flow => Scene.Get<ProgressMgr>();

    protected static GridMgr Grid => Scene.Get<GridMgr>();

    /// <summary>Plays a map of the test's own.</summary>
    protected static PlayedLevel PlayMap(params string[] rows)
    {
        var game = new PlayedLevel("yvexvizidiva", level: 4);
        while (Scene.Find<BraskLevelMgr>() == null)
            game.RunFrames();
        foreach (var level in Scene.Get<BraskLevelMgr>().levelParts.Values)
            level.Get<LevelMap>().Rows = [.. rows];
        game.Load();
        game.Run(seconds: 0.5f); // the buttons wait a moment
        return game;
    }

    /// <summary>Presses the buttons one after the other, each when everything has come to rest.</summary>
    protected static void Steer(PlayedLevel game, string way)
    {
        foreach (var letter in way)
        {
            game.Tap(letter switch { 'R' => "Right", 'L' => "Left", 'U' => "Up", 'D' => "Down", _ => "Back" });
            game.Run(seconds: 0.7f);
        }
    }

    /// <summary>The cells of the worm, head first.</summary>
    protected static Cell[] Cells => [.. Worm.partList.Select(part => part.gridIndex)];
}
