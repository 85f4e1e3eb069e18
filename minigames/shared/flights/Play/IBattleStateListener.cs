namespace Flights;

/// <summary>Hears how the attempt goes on, wherever it is below the <see cref="WorldManager"/>.</summary>
public interface IBattleStateListener
{
    /// <param name="t">The seconds within which everything must be back.</param>
    void OnResetBattle(float t)
    {
    }

    void OnStartDraw()
    {
    }

    void OnStartRun()
    {
    }

    void OnBattleResult(bool isWin)
    {
    }
}
