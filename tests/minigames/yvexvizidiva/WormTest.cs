using Engine;
using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

/// <summary>Steers the worm with the buttons: <c>Steer(game, "RRUB");</c>, where B takes a move back.</summary>
public abstract class WormTest : GameTest
{
    protected static Worm Worm => Scene.Get<Worm>();

    protected static ProgressMgr Flow => Scene.Get<ProgressMgr>();

    protected static GridMgr Grid => Scene.Get<GridMgr>();

    /// <summary>Opens a level with a map of the test's own, without a tutorial.</summary>
    protected static PlayedLevel PlayMap(params string[] rows)
    {
        _ = Content.Packed;
        var game = Play<YvexViziDivaEnter>(level: 4);
        var levels = Scene.Get<BraskLevelMgr>();
        levels.curLevel!.Object.DestroyNow();
        levels.curLevelTemplate!.Get<LevelMap>().Rows = [.. rows];
        game.RunFrames(Run(levels));
        return game;

        static int Run(BraskLevelMgr levels)
        {
            levels.curLevel = Scene.Create(levels.curLevelTemplate!, BraskGame.Instance!.Object);
            levels.curLevel.Object.Active = true;
            levels.StartRoutine(levels.curLevel.InitLevel());
            return 2;
        }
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
