using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.QeltAnalysis;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Update;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;
using War.Base;
using War.Common;
using War.Script;
using GameManager = VeskBrainTeaser.Plugins.Morvane.QeltCore.GameManager;

namespace VeskBrainTeaser.Scripts.CSharp.Game;

/// <summary>Starts the riddles as an app of their own: looks for updates if there is a server, then shows the levels.</summary>
public sealed class GameMain : Component
{
    private const string Music = "common/music/playroom";

    /// <summary>What the update screen says.</summary>
    public Localization texts = null!;
    public UpdateScreen screen = null!;

    protected override void OnCreate()
    {
        if (Preferences.GetText("Language") is { Length: > 0 } chosen) // in the client's settings
            GameSchemeProxy.OnGetUseLang = () => chosen;
        Localization.Load(texts);
        GameManager.Init(GameConst.GameName, GameConst.GameFrameRate, GameConst.designWidth, GameConst.designHeight, FindServer);
        GameDataMgr.Instance.FollowLanguage();
    }

    protected override void OnStart()
    {
        // The switches of the client's settings hold here as well.
        SoundEngine.SetMute(2, Preferences.GetInt("Sound", 1) == 0);
        SoundEngine.SetMute(3, Preferences.GetInt("Music", 1) == 0);
        SoundManager.Instance.IsBackgroundMute = !GameDataMgr.Instance.MuteMusic;
        SoundManager.Instance.PlayBackground(Music);

        var view = Add<DownloadView>();
        DownloadView.EnableGM = UrlManager.Instance.IsCheckUpdate();
        view.SetDownloadListener(screen);
        screen.Skipped = view.PlayInstalled;
        view.StartGame();
    }

    /// <summary>Escape leads out of what lies on top.</summary>
    protected override void OnUpdate()
    {
        if (!Input.WasPressed(Key.Escape) || Input.IsUsed(Key.Escape))
            return;

        var panel = Scene.FindAll<BasePanel>().FindLast(static panel => panel.WayOut != null);
        if (panel != null)
            panel.OnButtonClick(panel.WayOut!);
    }

    /// <summary>The player can name another server than the one that the game comes with.</summary>
    private static void FindServer()
    {
        var urls = UrlManager.Instance;
        if (AssetsUpdator.OtherServer != "")
            urls.UseServer(AssetsUpdator.OtherServer);
        if (urls.IsCheckUpdate())
            AnalysisCenter.Instance.AddSDK(new QeltAnalysis(urls.GetGameUrl(), urls.GetGameKey()));
    }
}
