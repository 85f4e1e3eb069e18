using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>Sounds and languages of the riddles. What is on has a mark.</summary>
public sealed class SettingPanel : BasePanel
{
    private static readonly (string Button, LanguageType Language)[] languages =
        [("Btn_Chinese", LanguageType.zh_cn), ("Btn_English", LanguageType.en_us), ("Btn_Spanish", LanguageType.es_es), ("Btn_Portuguese", LanguageType.pt_pt)];

    internal override string WayOut => "Btn_Close";

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Text>();
    }

    public override void Show(object? info) => ReFresh();

    public override void ReFresh()
    {
        Write("Txt_Music", I18nUtil.Get("Music"));
        Write("Txt_Sound", I18nUtil.Get("Sound"));
        Write("Txt_Shake", I18nUtil.Get("Effects"));
        var data = GameDataMgr.Instance;
        Mark("Btn_Music", data.MuteMusic);
        Mark("Btn_Sound", data.MuteSound);
        Mark("Btn_Shake", data.Shake);
        foreach (var (button, language) in languages)
            Mark(button, ResourceLoad.CurLang == language);
    }

    public override void OnButtonClick(string name)
    {
        if (GameMgr.IsThere)
            GameMgr.Instance.PlaySound(false, "Click", 0);
        else
            LevelManager.PlayClick();
        var data = GameDataMgr.Instance;
        switch (name)
        {
            case "Btn_Music":
                data.MuteMusic = !data.MuteMusic;
                EventManager.Instance.TriggerEvent(EventDefine.CHANGE_MUSIC);
                break;
            case "Btn_Sound":
                data.MuteSound = !data.MuteSound;
                EventManager.Instance.TriggerEvent(EventDefine.CHANGE_SOUND);
                break;
            case "Btn_Shake":
                data.Shake = !data.Shake;
                EventManager.Instance.TriggerEvent(EventDefine.CHANGE_SHAKE);
                break;
            case "Btn_Close":
                UIManager.Instance.Hide(UIDefine.SettingPanel);
                break;
        }

        var chosen = Array.Find(languages, language => language.Button == name).Language;
        if (chosen != LanguageType.None)
        {
            ResourceLoad.CurLang = chosen;
            EventManager.Instance.TriggerEvent(EventDefine.CHANGE_LANGUAGE, chosen);
        }

        ReFresh();
    }

    private void Mark(string button, bool isOn)
    {
        var found = GetUIComponent<Button>(button);
        if (found != null)
            found.Object.GetChild("Img_Done").Active = isOn;
    }
}
