using System.Globalization;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;
using VeskBrainTeaser.Scripts.UI;
using Events = VeskBrainTeaser.SampleFrame02.EventManager;
using LevelPanel = VeskBrainTeaser.Scripts.UI.LevelPanel;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Plays the riddles without the lobby: a button for each level, which come back when the game has closed.</summary>
public sealed class LevelManager : Component
{
    private const float LookAtEnd = 3;
    private const string Click = "casualgame/brainteaser/res/audio/click";

    public int levelNum = 40;

    /// <summary>What is copied for each level; its first child marks solved ones, its second has the text.</summary>
    public SceneObject? levelItem;
    public Transform levelRoot = null!;
    public Text title = null!;
    public ScrollView scroll = null!;
    public Button settings = null!;
    public Sprite Solved = null!;
    public Sprite Next = null!;
    public Sprite Other = null!;

    private readonly BrainTeaserEnter miniGameCtr = BrainTeaserEnter.Instance;
    private Events? events; // each game leaves others behind

    public void Init()
    {
        if (levelItem == null)
            return;

        for (var i = 0; i < levelNum; i++)
        {
            var level = i + 1;
            var item = i < levelRoot.Object.Children.Count ? levelRoot.Object.Children[i] : Scene.Create(levelItem, levelRoot.Object);
            item.Active = true;
            item.Children[1].Get<Text>().Content = level.ToString(CultureInfo.InvariantCulture);
            var button = item.Get<Button>();
            button.Clicked.Clear();
            button.Clicked.Add(() => Open(level));
        }

        miniGameCtr.IsAlone = true;
        Refresh();
    }

    internal static void PlayClick() => SoundManager.Instance.Play2DEffect(Click, ext: ".mp3");

    protected override void OnStart()
    {
        Init();
        settings.Clicked.Add(() => StartRoutine(OpenSettings()));
        FollowSettings();
    }

    /// <summary>Shows what has been solved, and what would be next.</summary>
    private void Refresh()
    {
        title.Content = GameCard.Get("brainteaser").TitleIn(ResourceLoad.CurLang == LanguageType.zh_cn ? "zh" : "en");
        var solved = DataPool.Get<SolvedRiddles>().levels;
        var next = Enumerable.Range(1, levelNum).FirstOrDefault(level => !solved.Contains(level), 1);
        for (var i = 0; i < levelNum; i++)
        {
            var (item, isSolved) = (levelRoot.Object.Children[i], solved.Contains(i + 1));
            item.Get<Image>().Sprite = isSolved ? Solved : i + 1 == next ? Next : Other;
            item.Children[0].Active = isSolved;
            item.Children[1].Get<Text>().Color = isSolved ? Color.White : levelItem!.Children[1].Get<Text>().Color;
        }

        LevelPanel.ScrollTo(scroll, next - 1);
    }

    /// <summary>Opens those of the game, without a game.</summary>
    private IEnumerator<Wait> OpenSettings()
    {
        PlayClick();
        if (events != Events.Instance)
        {
            events = Events.Instance;
            events.AddListener(EventDefine.CHANGE_MUSIC, FollowSettings);
            events.AddListener(EventDefine.CHANGE_SOUND, FollowSettings);
            events.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, _ => Refresh());
        }

        LoadMgr.Instance.Create(static (path, done) => _ = Load(path, done));
        var texts = StaticPool.Get<I18nStatic>();
        yield return Wait.Until(() => texts.IsRead);
        UIManager.Instance.OpenSafe<SettingPanel>(UIDefine.SettingPanel, UILayer.top);
    }

    private static void FollowSettings()
    {
        var (sounds, data) = (SoundManager.Instance, GameDataMgr.Instance);
        (sounds.IsBackgroundMute, sounds.Is2dEffectMute) = (!data.MuteMusic, !data.MuteSound);
    }

    private void Open(int level)
    {
        PlayClick();
        Object.Active = false;
        miniGameCtr.Open(level, static (path, done) => _ = Load(path, done), OnMessage);
    }

    private static async Task Load(string path, Action<EngineObject?> done) => done(await Assets.FindAsync<EngineObject>(path));

    private void OnMessage(string eventname, object[]? args)
    {
        Log.Info($"OnMessage {eventname} {string.Join(", ", args ?? [])}");
        Tweens.Kill(this);
        if (eventname == "Close")
        {
            Object.Active = true;
            Refresh();
        }
        else if (eventname == "Finish")
        {
            Tweens.CallLater(LookAtEnd, miniGameCtr.Close).Id(this);
        }
    }
}
