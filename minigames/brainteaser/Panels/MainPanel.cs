using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>The home screen of the riddles.</summary>
public sealed class MainPanel : BasePanel
{
    private const int FirstForCoins = 2;

    internal override string WayOut => "Btn_Level";

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);
    }

    public override void Show(object? info)
    {
        UIManager.Instance.OpenSafe<TopBarPanel>(UIDefine.TopBarPanel, UILayer.top);
        RefreshI18n(ResourceLoad.CurLang);
        Switch("Img_Red_Sign", SignInPanel.SecondsToNext == 0);
        Switch("Img_Red_Shop", GameDataMgr.Instance.Money >= (StaticPool.Get<StoreStatic>().GetByKey(FirstForCoins)?.CostCount ?? int.MaxValue));
        if (GameDataMgr.Instance.SignTipFirstOpenEvent())
            GoTo<SignInPanel>(UIDefine.SignInPanel);
    }

    public void RefreshI18n(LanguageType language)
    {
        Write("Text_Start", I18nUtil.Get("Start"));
        Write("Text_Quiz", $"{I18nUtil.Get("Quiz")} {GameDataMgr.Instance.LevelIndex}");
    }

    public override void OnButtonClick(string name)
    {
        if (!Enabled)
            return;

        if (name == "SKL_Relax")
        {
            Hop();
            return;
        }

        GameMgr.Instance.PlaySound(false, "Click", 0);
        switch (name)
        {
            case "Btn_Start":
                Adverts.Count();
                EventManager.Instance.TriggerEvent(EventDefine.START_GAME);
                break;
            case "Btn_Level" when BrainTeaserEnter.Instance.IsAlone: // there is a list around the game
                BrainTeaserEnter.Instance.Close();
                break;
            case "Btn_Level":
                Adverts.Count();
                GoTo<LevelPanel>(UIDefine.LevelPanel);
                break;
            case "Btn_SignIn":
                GoTo<SignInPanel>(UIDefine.SignInPanel);
                break;
            case "Btn_Shop":
                GoTo<ShopPanel>(UIDefine.ShopPanel);
                break;
            case "Btn_Setting":
                UIManager.Instance.Open<SettingPanel>(UIDefine.SettingPanel, UILayer.top); // anew, so that it lies above the top bar
                break;
        }
    }

    protected override void OnDestroy() => EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);

    /// <summary>The duck likes to be tapped.</summary>
    private void Hop()
    {
        GameMgr.Instance.PlaySound(false, "Quack", 1);
        var duck = GetUIComponent<Button>("SKL_Relax")!.Transform;
        if (!Tweens.IsRunning(duck))
            duck.PunchScale(new System.Numerics.Vector3(0.15f, -0.15f, 0), 0.5f, 3).Id(duck);
    }

    private static void GoTo<T>(string name) where T : BasePanel
    {
        UIManager.Instance.Hide(UIDefine.MainPanel);
        UIManager.Instance.OpenSafe<T>(name, UILayer.mid);
    }
}

/// <summary>What the player owns.</summary>
public sealed class TopBarPanel : BasePanel
{
    public Image Img_Bulb => GetUIComponent<Image>("Img_Bulb")!;

    public Image Img_Money => GetUIComponent<Image>("Img_Money")!;

    public override void InitComponents()
    {
        FindComponent<Image>();
        FindComponent<Text>();
        EventManager.Instance.AddListener(EventDefine.MONEY_GET, GetMoneyAni);
    }

    public override void Show(object? info) => ReFresh();

    public override void ReFresh()
    {
        Write("Txt_Bulb", "x" + KMBTUtil.FloatToKMBT(GameDataMgr.Instance.Bulb));
        Write("Txt_Money", "x" + KMBTUtil.FloatToKMBT(GameDataMgr.Instance.Money));
    }

    public void GetMoneyAni() => Jump(Img_Money);

    protected override void OnDestroy() => EventManager.Instance.RemoveListener(EventDefine.MONEY_GET, GetMoneyAni);
}
