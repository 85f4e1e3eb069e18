using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>Gives bulbs once a day, more from day to day for a week.</summary>
public sealed class SignInPanel : BasePanel
{
    private const int Days = 7;

    private int shownSeconds = -1;

    /// <summary>How long the player has to wait; 0 if he may sign in.</summary>
    public static int SecondsToNext
    {
        get
        {
            var now = DateTime.Now;
            return GameDataMgr.Instance.SignTime.Date == now.Date ? (int)Math.Ceiling((now.Date.AddDays(1) - now).TotalSeconds) : 0;
        }
    }

    internal override string WayOut => "Btn_Return";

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
        ReFresh();
    }

    public override void ReFresh()
    {
        var data = GameDataMgr.Instance;
        var wait = SecondsToNext;
        if (data.SignCount >= Days && wait == 0)
            data.SignCount = 0;
        for (var day = 1; day <= Days; day++)
        {
            Switch($"Img_check{day}", day <= data.SignCount);
            Switch($"Img_now{day}", day == data.SignCount + 1 && wait == 0);
        }

        Switch("Btn_Get", wait == 0);
        Switch("Btn_GetDouble", wait == 0 && Adverts.AreThere);
        Switch("Img_Time", wait > 0);
        shownSeconds = wait;
        Write("Txt_Time", TimeSpan.FromSeconds(wait).ToString(@"hh\:mm\:ss"));
    }

    public void RefreshI18n(LanguageType language)
    {
        for (var day = 1; day <= Days; day++)
        {
            Write($"Txt_Day{day}", $"{I18nUtil.Get("Day")} {day}");
            Write($"Txt_Count{day}", $"x{StaticPool.Get<SignStatic>().GetByKey(day)?.Count}");
        }

        Write("Txt_Get", I18nUtil.Get("Get Reward"));
        Write("Txt_DGet", I18nUtil.Get("Reward") + " x2");
        Write("Txt_NextDay", I18nUtil.Get("NextDay"));
    }

    public override void OnButtonClick(string name)
    {
        GameMgr.Instance.PlaySound(false, "Click", 0);
        switch (name)
        {
            case "Btn_Return":
                Adverts.Count();
                UIManager.Instance.Hide(UIDefine.SignInPanel);
                UIManager.Instance.OpenSafe<MainPanel>(UIDefine.MainPanel, UILayer.mid);
                break;
            case "Btn_Get":
                Take(1);
                break;
            case "Btn_GetDouble":
                Adverts.Reward(error =>
                {
                    if (error == null)
                        Take(2);
                });
                break;
        }
    }

    public override void Hide(object? info) => GameMgr.Instance.RecoverFly();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (shownSeconds > 0 && SecondsToNext != shownSeconds)
            ReFresh();
    }

    protected override void OnDestroy() => EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);

    private void Take(int times)
    {
        if (SecondsToNext > 0)
            return;

        var data = GameDataMgr.Instance;
        data.SignTime = DateTime.Now;
        data.SignCount++;
        var count = times * (StaticPool.Get<SignStatic>().GetByKey(data.SignCount)?.Count ?? 0);
        data.Bulb += count;
        ReFresh();
        UIManager.Instance.ReFresh(UIDefine.TopBarPanel);
        GameMgr.Instance.FlyToBulbs(GetUIComponent<Image>($"img_Bulb{data.SignCount}"), count, Object);
    }
}
