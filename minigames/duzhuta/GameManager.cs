using Engine;
using ThiefBoard;

namespace DuZhuTa;

/// <summary>Tells the host at once how a level has ended, while the pieces still celebrate.</summary>
public sealed class GameManager : ThiefBoard.GameManager
{
    private const int LastWithTip = 5;

    /// <summary>From the thief's first jump for joy until the loss is reported.</summary>
    public bool isFail { get; set; }

    protected override void OnStart()
    {
    }

    public override void GameOver(bool success)
    {
        if (success)
        {
            base.GameOver(true);
            levelEnter.OnWin();
            return;
        }

        if (LevelController.Instance.CurrentLevelNum > LastWithTip)
        {
            FailVoid();
            return;
        }

        ThiefBoard.GamePanel.Instance.ShowFailTip();
        Tweens.CallLater(1.5f, FailVoid).For(this);
    }

    /// <summary>By then the loss has long been told.</summary>
    public override void ReportEscape()
    {
    }

    public void FailVoid()
    {
        isFail = true;
        Log.Info("失败");
        ChessManager.Instance.Escape();
        Tweens.CallLater(1, FailMessage).For(this);
    }

    public void FailMessage()
    {
        isFail = false;
        failCallBack?.Invoke();
        levelEnter.OnFail();
    }
}
