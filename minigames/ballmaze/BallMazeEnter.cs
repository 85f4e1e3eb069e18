using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>The player turns a wheel, and marbles fall through its rings into a jar. Doors on their way make them more, or fewer.</summary>
public sealed class BallMazeEnter : MiniGameEntry<BallMazeEnter>
{
    private const string Game = "casualgame/ballmaze/template/gamemgr.template";

    protected override IEnumerator<Wait> Build(int level)
    {
        var game = Load<SceneObject>(Game);
        yield return game;
        PhysicsSetting.Init();
        Input.MultiTouch = true; // hand over hand
        CreateRoot(game.Asset).Get<SaveData>().Level = level;
        GameMgr.Instance.SetInitStatus(false);
        yield return Wait.Until(static () => GameMgr.Instance.IsBorn);
    }

    protected override bool ResetLevel()
    {
        GameMgr.Instance.SetInitStatus(true);
        return true;
    }
}
