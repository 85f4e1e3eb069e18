using System.Globalization;
using Engine;
using Vesk;
using VeskBrainTeaser.Scripts.BC;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Plays the riddles without the lobby: a button for each level, which come back when the game has closed.</summary>
public sealed class LevelManager : Component
{
    private const float LookAtEnd = 3;

    public int levelNum = 40;

    /// <summary>What is copied for each level; its second child has the text.</summary>
    public SceneObject? levelItem;
    public Transform levelRoot = null!;

    private readonly IFGame game = BrainTeaserEnter.Instance;

    public void Init()
    {
        if (levelItem == null)
            return;

        for (var i = 0; i < levelNum; i++)
        {
            var level = i + 1;
            var item = i < levelRoot.Object.Children.Count ? levelRoot.Object.Children[i] : Scene.Create(levelItem, levelRoot.Object);
            item.Children[1].Get<Text>().Content = level.ToString(CultureInfo.InvariantCulture);
            var button = item.Get<Button>();
            button.Clicked.Clear();
            button.Clicked.Add(() => Open(level));
        }
    }

    protected override void OnStart() => Init();

    private void Open(int level)
    {
        Object.Active = false;
        game.Open(level, static (path, done) => _ = Load(path, done), Hear);
    }

    private static async Task Load(string path, Action<EngineObject?> done) => done(await Assets.FindAsync<EngineObject>(path));

    private void Hear(string message, object[]? values)
    {
        if (message == "Close")
            Object.Active = true;
        else if (message == "Finish")
            Tweens.CallLater(LookAtEnd, game.Close);
    }
}
