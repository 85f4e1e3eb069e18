using System.Globalization;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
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
    public Sprite Solved = null!;
    public Sprite Next = null!;
    public Sprite Other = null!;

    private readonly BrainTeaserEnter miniGameCtr = BrainTeaserEnter.Instance;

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

    protected override void OnStart() => Init();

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

    private void Open(int level)
    {
        SoundManager.Instance.Play2DEffect(Click, ext: ".mp3");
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
