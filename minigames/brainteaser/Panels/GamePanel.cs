using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>What is around a puzzle: the hint and, for those who are stuck, the way past it.</summary>
public sealed class GamePanel : BasePanel
{
    private const float PatienceForHint = 15;
    private const float PatienceForSkip = 40;

    private Image ready = null!;
    private bool isShowHint;
    private float played;

    internal override string WayOut => "Btn_Return";

    /// <summary>How far the next hint has come. With a bulb it is there at once; without one, it takes a while.</summary>
    private float HintPart => GameDataMgr.Instance.Bulb > 0 ? 1 : MathF.Min(1, played / PatienceForHint);

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
        ready = GetUIComponent<Image>("Img_Ready")!;
        EventManager.Instance.AddListener(EventDefine.LEVEL_PASSED, OnLevelPassed);
        EventManager.Instance.AddListener(EventDefine.HIDE_Hint, HideTxtHint);
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, Translate);
    }

    public override void Show(object? info)
    {
        UIManager.Instance.Hide(UIDefine.TopBarPanel);
        Begin();
    }

    public override void ReFresh()
    {
        var bulbs = GameDataMgr.Instance.Bulb;
        Switch("Img_Title", BrainTeaserEnter.Instance.IsAlone);
        Switch("Btn_Return", BrainTeaserEnter.Instance.IsAlone);
        Switch("Btn_RePlay", BrainTeaserEnter.Instance.IsAlone && Enabled);
        Write("Txt_Title", $"{I18nUtil.Get("Quiz")} {GameDataMgr.Instance.LevelIndex}");
        Switch("Btn_Home", Enabled);
        Switch("Btn_Hint", Enabled && !isShowHint);
        Switch("Img_Bulbs", bulbs > 0);
        Write("Txt_Bulbs", KMBTUtil.FloatToKMBT(bulbs));
        ready.FillAmount = HintPart;
        Switch("Img_Red_Sign", SignInPanel.SecondsToNext == 0);
        Switch("Btn_Skip", Enabled && isShowHint && played >= PatienceForSkip);
        Switch("Plate_Hint", Enabled && isShowHint && GameDataMgr.LevelInfo.hintType != HintType.OTHER);
    }

    public override void OnButtonClick(string name)
    {
        if (!Enabled || GameMgr.Instance.IsJudging)
            return;

        GameMgr.Instance.PlaySound(false, "Click", 0);
        switch (name)
        {
            case "Btn_Return":
                Leave();
                break;
            case "Btn_RePlay":
                BrainTeaserEnter.Instance.Reset();
                break;
            case "Btn_Home":
                GameMgr.Instance.GoHome();
                break;
            case "Btn_Hint" when HintPart < 1:
                Refusal.Show(GetUIComponent<Button>(name)!.Object);
                break;
            case "Btn_Hint":
                ShowHint();
                break;
            case "Btn_Skip":
                Adverts.Reward(SkipLevel);
                break;
        }
    }

    /// <param name="error">Why the player may not skip it.</param>
    public void SkipLevel(Error? error)
    {
        if (error == null)
            GameMgr.Instance.Skip();
    }

    public void HideTxtHint()
    {
        isShowHint = false;
        ReFresh();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        var before = played;
        played += Time.Step;
        if (before < PatienceForSkip && played >= PatienceForSkip)
            ReFresh();
        if (ready.FillAmount < 1)
            ready.FillAmount = HintPart;
    }

    private static void Leave()
    {
        EventManager.Instance.TriggerEvent(EventDefine.CANCEL_LEVEL);
        BrainTeaserEnter.Instance.Close();
    }

    private void Begin()
    {
        (Enabled, isShowHint, played) = (true, false, 0);
        ReFresh();
    }

    private void OnLevelPassed()
    {
        Enabled = false;
        ReFresh();
    }

    /// <summary>Costs a bulb, if there is one.</summary>
    private void ShowHint()
    {
        var data = GameDataMgr.Instance;
        AnalysisCenter.Instance.OnLevelTip(data.LevelIndex, GameMgr.Instance.GetTimeCost());
        GameMgr.Instance.PlaySound(false, "Tips", 0);
        data.Bulb = Math.Max(0, data.Bulb - 1);
        isShowHint = true;
        Translate(ResourceLoad.CurLang);
        ReFresh();
        if (GameDataMgr.LevelInfo.hintType != HintType.OTHER)
            return;

        EventManager.Instance.TriggerEvent(EventDefine.SHOW_HINT);
        if (played < PatienceForSkip) // else the way past the level stays
            Tweens.CallLater(3, HideTxtHint).For(this);
    }

    private void Translate(LanguageType language)
    {
        var info = GameDataMgr.LevelInfo;
        Write("Txt_Title", $"{I18nUtil.Get("Quiz")} {GameDataMgr.Instance.LevelIndex}");
        Switch("Img_Hint", info.hintType == HintType.IMAGE);
        Switch("Txt_Hint", info.hintType != HintType.IMAGE);
        Write("Txt_Hint", info.Hint);
        if (info.hintType == HintType.IMAGE && GetUIComponent<Image>("Img_Hint") is var picture && picture != null)
            ResMgr.Instance.LoadAsync<Sprite>(info.Hint, sprite => picture.Sprite = sprite);
    }
}
