using System.Globalization;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>
/// What the player gets for a solved puzzle: a higher IQ, and coins. They have been his since he solved it; here they are seen
/// to fly. The client asks him where to go next; where there is none, the panel does.
/// </summary>
public sealed class ResultPanel : BasePanel
{
    private const string Confetti = "PS_CaiDai";
    private const int ConfigOfDouble = 2;
    private const int Icons = 10;
    private const float CountTime = 1;

    private float timer;
    private double iq;
    private bool isDoubled;

    internal override string WayOut => "Btn_ReturnToHome";

    /// <summary>By how many ten-thousandths an advert multiplies the coins.</summary>
    private static int Factor => StaticPool.Get<GlobalConfigStatic>().GetByKey(ConfigOfDouble)?.Param1 ?? 0;

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, Translate);
    }

    public override void Show(object? info)
    {
        var level = GameDataMgr.Instance.LevelIndex;
        (timer, isDoubled, iq) = (0, false, 60 + (3 * level));
        GameMgr.Instance.HideWords(); // which stand on the card now
        Translate(ResourceLoad.CurLang);
        Write("Txt_Money", $"+{GameMgr.Instance.Earned}");
        GameMgr.Instance.PlaySound(false, "Endlihua", 0);
        var card = (UiRect)GetUIComponent<Image>("Card")!.Transform;
        ParticleMgr.Instance.Play(Confetti, Camera.Main!.CanvasToWorld(card.Rect.Center, card, 10)); // it flies out behind the card
        if (GameMgr.Instance.Earned > 0)
        {
            AnalysisCenter.Instance.OnLevelGetReward(level, false);
            Fly(500);
        }

        Switch("Buttons", BrainTeaserEnter.Instance.IsAlone);
        Switch("Btn_GetDouble", GameMgr.Instance.Earned > 0 && Adverts.AreThere);
        if (!BrainTeaserEnter.Instance.IsAlone)
            BrainTeaserEnter.Instance.Success();
    }

    public override void Hide(object? info)
    {
        GameMgr.Instance.RecoverFly();
        ParticleMgr.Instance.Stop(Confetti);
    }

    public override void OnButtonClick(string name)
    {
        GameMgr.Instance.PlaySound(false, "Click", 0);
        switch (name)
        {
            case "Btn_GetDouble":
                Adverts.Reward(GetDouble);
                break;
            case "Btn_Next":
                LevelMgr.Instance.ContinueNext();
                UIManager.Instance.Hide(UIDefine.ResultPanel);
                EventManager.Instance.TriggerEvent(EventDefine.START_NEXT_LEVEL);
                break;
            case "Btn_Replay":
                UIManager.Instance.Hide(UIDefine.ResultPanel);
                EventManager.Instance.TriggerEvent(EventDefine.START_GAME);
                Adverts.Show();
                break;
            case "Btn_ReturnToHome":
                Adverts.Count();
                goto case "Btn_Com";
            case "Btn_Com":
                UIManager.Instance.Hide(UIDefine.ResultPanel);
                BrainTeaserEnter.Instance.Success();
                BrainTeaserEnter.Instance.Close();
                break;
        }
    }

    /// <summary>Adds what an advert multiplies the coins by, once.</summary>
    public void GetDouble(Error? error)
    {
        if (error != null || isDoubled)
            return;

        isDoubled = true;
        var earned = GameMgr.Instance.Earned;
        var all = Math.Max(earned, earned * Factor / 10_000);
        GameDataMgr.Instance.Money += all - earned;
        Write("Txt_Money", $"+{all}");
        Switch("Btn_GetDouble", false);
        AnalysisCenter.Instance.OnLevelGetReward(GameDataMgr.Instance.LevelIndex, true);
        Fly(800);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (timer > CountTime)
            return;

        timer += Time.Step;
        Write("Txt_IQ", "IQ: " + Math.Round(iq * Math.Min(1, timer / CountTime)).ToString(CultureInfo.InvariantCulture));
    }

    protected override void OnDestroy() => EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, Translate);

    private void Translate(LanguageType language)
    {
        Write("Text_Main", GameDataMgr.LevelInfo.TAG);
        Write("Txt_Double", string.Create(CultureInfo.InvariantCulture, $"{I18nUtil.Get("Reward")} x{Factor / 10_000f}"));
        Write("Txt_Next", I18nUtil.Get("Next"));
    }

    private void Fly(float speed)
    {
        var (icon, target) = (GetUIComponent<Image>("Img_Icon"), GetUIComponent<Image>("Target01"));
        if (icon != null && target != null)
            GameMgr.Instance.PlayFlyAni(icon.Object, target.Transform.LocalPosition, Icons, speed, _ => Arrive(), Object, Object);
    }

    private void Arrive()
    {
        GameMgr.Instance.PlaySound(false, "Coins", 1);
        Jump(GetUIComponent<Image>("Img_Money")!);
        EventManager.Instance.TriggerEvent(EventDefine.MONEY_GET);
    }
}
