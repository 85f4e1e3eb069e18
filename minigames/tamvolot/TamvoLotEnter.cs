using Engine;
using Vesk;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>A full car park seen from above: the player sends the cars off, in an order that he has to find.</summary>
public sealed class TamvoLotEnter : MiniGameEntry<TamvoLotEnter>
{
    /// <summary>What the game has reported: whether it is won, and the reward.</summary>
    public object[]? finishArgs { get; private set; }

    public void OnMessage(object[] args)
    {
        finishArgs = args;
        if (args is [true, ..])
            Success();
        else
            Fail();
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        var template = Load<SceneObject>("casualgame/tamvolot/template/tamvolot.template");
        yield return template;

        var levels = template.Asset.Get<GameController>(In.AllChildren).levelDatabase.LevelsCount;
        if (level < 1 || level > levels)
            throw new ArgumentOutOfRangeException(nameof(level), level, $"There are {levels} levels.");

        Time.FixedStep = 1 / 60f; // cars drive in the steps of the physics; one for each frame looks smooth
        finishArgs = null;
        GameController.ActualLevelId = level - 1;
        CreateRoot(template.Asset).Get<GameController>(In.AllChildren).SetMessageAction(OnMessage);
        yield return Wait.Until(static () => LevelController.Environment != null && LevelController.Environment.IsFurnished);
    }

    protected override object[] ResultOf(bool won) => [won, won, won ? 100 : 0];

    protected override void OnPause() => Time.Scale = 0;

    protected override void OnResume()
    {
        Time.Scale = 1;
        if (gameObj != null)
            gameObj.Active = true;
    }

    /// <summary>What stands at the top of the scene stays active, or cars that are driving would forget where to.</summary>
    protected override void OnSuspend()
    {
        Time.Scale = 0;
        if (gameObj != null)
            gameObj.Active = false;
    }

    protected override bool ResetLevel()
    {
        if (State() == GAME_STATE.FINISH)
            return false; // the obstacles have gone too

        GameController.ReplayLevel();
        return true;
    }

    protected override void OnClear()
    {
        LevelObjectsSpawner.Clear();
        LevelPoolHandler.DeleteMovablesPools();
        LevelPoolHandler.DeleteObstaclePools();
    }
}
