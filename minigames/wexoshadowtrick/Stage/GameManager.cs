using Engine;

namespace WexoShadowTrick;

/// <summary>Tells the host how the level ended.</summary>
public sealed class GameManager : TollinSceneSingleton<GameManager>
{
    public Camera mainCamera = null!;

    /// <summary>Hears whether the level was won, after the host.</summary>
    public Action<bool>? OnGameOver { get; set; }

    public void GameOver(bool success)
    {
        if (success)
            WexoShadowTrickEnter.Instance.Success();
        else
            WexoShadowTrickEnter.Instance.Fail();
    }

    public bool IsGameOver() => WexoShadowTrickEnter.Instance.State() == Vesk.GAME_STATE.FINISH;
}
