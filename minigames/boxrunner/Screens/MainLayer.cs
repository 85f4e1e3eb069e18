using Engine;

namespace BoxRunner;

/// <summary>The screen between runs: the merge board, whose merges give bricks for the next run, and the way to all dialogs.</summary>
public sealed class MainLayer : BaseLayer
{
    private const float SlideTime = 0.5f;
    private const float Below = -788;

    /// <summary>The merge board.</summary>
    public UiRect Bottom = null!;

    /// <summary>Starts the run where there is no board.</summary>
    public SceneObject Start1Btn = null!;

    /// <summary>How many bricks the next run begins with.</summary>
    public Text tankCount = null!;

    /// <summary>Shown when on, and when off.</summary>
    public List<SceneObject> soundType = [];

    public List<SceneObject> vibrationType = [];

    public static MainLayer instance => Scene.Get<MainLayer>();

    private static AppData Data => AppData.Instance;

    public override void OnShow(object? param)
    {
        Data.lv_Id_Id = 1;
        if (App.Instance.startsAtOnce && UIManager.Instance.firstBool)
        {
            StartRun();
            return;
        }

        base.OnShow(param);
        UIManager.Instance.topMoney.Object.Active = true;
        SetType();
        ShowTankCount();
        ShowMerge();
    }

    /// <summary>Two pieces have become one: another brick for the next run, up to the best level.</summary>
    public void AddMergeCount()
    {
        if (!App.Instance.isShowMerge || Data.curTankCount >= Data.curMaxTankLevel)
            return;

        Data.curTankCount++;
        Data.SaveData();
        ShowTankCount();
        tankCount.Transform.PunchScale(new(0.4f), 0.3f, swings: 3);
    }

    public void ShowMerge()
    {
        Bottom.Object.Active = App.Instance.isShowMerge;
        Start1Btn.Active = !App.Instance.isShowMerge;
        Bottom.AnchorOffset = new(0, Below);
        Slide(0, SlideTime, Ease.OutCubic);
    }

    /// <summary>Calls back when the board is out of the way.</summary>
    public void HideMerge(Action callback)
    {
        if (App.Instance.isShowMerge)
            Slide(Below, SlideTime / 2, Ease.InCubic).OnComplete(callback);
        else
            callback();
    }

    protected override void OnClick(string button)
    {
        switch (button)
        {
            case "StartBtn" or "Start1Btn":
                HideMerge(StartRun);
                break;
            case "BuyTankBtn":
                Buy();
                break;
            case "SoundBtn":
                Data.isEffectOn = !Data.isEffectOn;
                SetType();
                break;
            case "VibrationBtn":
                Data.isVibration = !Data.isVibration;
                SetType();
                break;
            case "BtnSkin":
                UIManager.Instance.ShowDlg<SkinDlg>();
                break;
            case "SetBtn":
                UIManager.Instance.ShowDlg<SetDlg>();
                break;
            case "SignInBtn":
                Data.isTutialDailyBonus = true;
                UIManager.Instance.ShowDlg<SignInDlg>();
                break;
        }
    }

    /// <summary>Only the last slide counts, however often a button is pressed.</summary>
    private Tween Slide(float to, float seconds, Ease ease)
    {
        Tweens.Kill(Bottom);
        return Bottom.MoveAnchorTo(new(0, to), seconds).Ease(ease);
    }

    private void ShowTankCount() => tankCount.Content = Data.curTankCount > 0 ? $"+{Data.curTankCount}" : "";

    private static void StartRun()
    {
        var (screens, player, bricks) = (UIManager.Instance, PlayerControl.instance, Data.curTankCount);
        screens.firstBool = false;
        screens.HideLayer();
        screens.ShowDlg<RunDlg>();
        player.StartGame();
        player.InitDimian(bricks);
        GroundInfo.instance.FreshEndEntrance(bricks);
        screens.ShowMoveTips();
    }

    private static void Buy()
    {
        var board = AirportManager.Instance;
        if (board.layoutBox.GetEmptyBox() == null)
            UIManager.Instance.ShowDlg<TipDlg>("BoardFull");
        else if (TimeMergeManager.Ins.ReduceCreateCount())
            board.CreatePlane(Data.GetMergeCreateLev());
        else
            UIManager.Instance.ShowDlg<FullTankDlg>();
    }

    private void SetType()
    {
        (soundType[0].Active, soundType[1].Active) = (Data.isEffectOn, !Data.isEffectOn);
        (vibrationType[0].Active, vibrationType[1].Active) = (Data.isVibration, !Data.isVibration);
    }
}
