using Engine;

namespace ShapePuncher;

public enum GameState
{
    None,
    Loading,
    Main,
    Battle,
    GameOver,
}

/// <summary>Switches between the window before the fight and that of the fight. The client shows how it ended.</summary>
public sealed class GameStateMgr : Component
{
    public MainWindow Main = null!;
    public BattleWindow Battle = null!;

    public GameState curState { get; private set; }

    public void SwitchState(GameState next)
    {
        if (next == curState)
            Log.Error("The Same State, Please Check Code");
        curState = next;
        Main.Object.Active = next == GameState.Main;
        Battle.Object.Active = next == GameState.Battle;
        if (next == GameState.Battle)
            BattleMgr.Instance.StartBattle();
    }
}
