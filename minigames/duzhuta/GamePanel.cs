using Engine;
using ThiefBoard;
using Vesk.MiniGameBase;

namespace DuZhuTa;

/// <summary>The buttons around the board, and the pictures at the end.</summary>
public sealed class GamePanel : ThiefBoard.GamePanel
{
    private const int LastWithFinger = 5; // later, the first move may decide

    public Button btnRestart = null!;
    public Button btnBack = null!;
    public Image imgSuccess = null!;
    public Image imgFail = null!;

    /// <summary>The help that stands there until the thief has escaped.</summary>
    public SceneObject tipsText = null!;

    /// <summary>A finger on the piece that could begin.</summary>
    public SceneObject shouzhi = null!;

    public override void ShowFailTip()
    {
        base.ShowFailTip();
        tipsText.Active = false;
    }

    public void HideFinger() => shouzhi.Active = false;

    protected override void OnStart()
    {
        var entry = DuZhuTaEnter.Instance;
        txtLevel.Content = $"{entry.strLevel}{LevelController.Instance.CurrentLevelNum}";
        txtTitle.Content = entry.strstr;

        var game = ThiefBoard.GameManager.Instance;
        btnRestart.Clicked.Add(game.levelEnter.OnClickRestBtn);
        btnBack.Clicked.Add(game.levelEnter.OnClose);
        game.successCallBack += () => ShowEnd(imgSuccess);
        game.failCallBack += () => ShowEnd(imgFail);

        if (LevelController.Instance.CurrentLevelNum <= LastWithFinger)
            shouzhi.Get<PointingHand>().Show(PoliceManager.Instance.polices[0].NowPoint.Transform); // on the left, where the whole hand is seen
    }

    private void ShowEnd(Image picture)
    {
        btnRestart.Object.Active = btnBack.Object.Active = false;
        picture.Object.Active = true;
        picture.Get<CanvasGroup>().FadeTo(1, 1).Delay(0.5f);
    }
}
