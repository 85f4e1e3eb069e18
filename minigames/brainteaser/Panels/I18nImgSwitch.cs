using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>An image with another picture for each language, and for each way in which the game is sold.</summary>
[Needs(typeof(Image))]
public sealed class I18nImgSwitch : Component
{
    private const string Every = "all";

    /// <summary>The first one serves all languages that aren't here.</summary>
    public List<LanguageItem> languageList = [];

    public sealed class LanguageItem
    {
        public LanguageType languageType;
        public List<GamekeyItem> gamekeyList = [];
    }

    public sealed class GamekeyItem
    {
        /// <summary>As the game's server knows it; "all" for the others.</summary>
        public string gamekey = Every;
        public Sprite? sprite;
    }

    protected override void OnEnable()
    {
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, Refresh);
        Refresh(ResourceLoad.CurLang);
    }

    protected override void OnDisable() => EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, Refresh);

    private void Refresh(LanguageType language)
    {
        var known = languageList.FindAll(static item => item.gamekeyList.Count > 0);
        var pictures = (known.Find(item => item.languageType == language) ?? known.FirstOrDefault())?.gamekeyList;
        var picture = pictures?.Find(static item => item.gamekey == UrlManager.Instance.GetGameKey()) ?? pictures?.Find(static item => item.gamekey == Every);
        if (picture != null)
            Get<Image>().Sprite = picture.sprite;
    }
}
