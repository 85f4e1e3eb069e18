using Engine;

namespace ThiefBoard;

/// <summary>What happens when a level is decided.</summary>
public class GameManager : SingletonNode<GameManager>
{
    private const int LastWithTip = 5;

    public SceneObject FX_Success = null!;
    public LevelEnter levelEnter = null!;
    public Canvas Canvas = null!;

    public Action? failCallBack { get; set; }

    public Action? successCallBack { get; set; }

    /// <summary>The last thing that anybody does: the host may close the game before this returns.</summary>
    public virtual void GameOver(bool success)
    {
        if (success)
            MusicManager.Instance.PlayMusic(2);
        (success ? successCallBack : failCallBack)?.Invoke();
    }

    /// <summary>The thief is away. In the first levels, players are told what that means.</summary>
    public virtual void ReportEscape()
    {
        if (LevelController.Instance.CurrentLevelNum > LastWithTip)
        {
            levelEnter.OnFail();
            return;
        }

        GamePanel.Instance.ShowFailTip();
        Tweens.CallLater(1.5f, levelEnter.OnFail).For(this);
    }

    protected override void OnStart() => failCallBack += ChessManager.Instance.Escape;
}
