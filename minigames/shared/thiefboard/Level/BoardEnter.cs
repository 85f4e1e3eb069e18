using Engine;
using Vesk.MiniGameBase;

namespace ThiefBoard;

/// <summary>The entry of a game in which police pieces surround a thief.</summary>
public abstract class BoardEnter<T> : MiniGameEntry<T> where T : BoardEnter<T>, new()
{
    private readonly HostWords label = new("关卡 ");
    private readonly HostWords help = new("帮助警察围住小偷！");

    public override string gameType => "308";

    /// <summary>What stands before the level's number.</summary>
    public string strLevel { get => label.Text; set => label.Text = value; }

    /// <summary>What the player is asked to do.</summary>
    public string strstr { get => help.Text; set => help.Text = value; }

    /// <summary>What the level's objects can call, by name.</summary>
    public Dictionary<string, Action> btnLable { get; private set; } = [];

    /// <summary>The game's folder in "casualgame".</summary>
    protected abstract string Folder { get; }

    /// <summary>The template of what lies around a level's board, where a game has several.</summary>
    protected virtual string? PlaceOf(int level) => null;

    /// <summary>That place has come into the level.</summary>
    protected virtual void Settle(SceneObject place)
    {
    }

    /// <summary>Ten levels share one file.</summary>
    protected override IEnumerator<Wait> Build(int level)
    {
        var root = Load<SceneObject>($"casualgame/{Folder}/template/{Folder}root.template");
        var partPath = $"casualgame/{Folder}/template/levelcomponents/part{(level - 1) / 10}.template";
        var part = Load<SceneObject>(partPath);
        var place = PlaceOf(level) is { } name ? Load<SceneObject>($"casualgame/{Folder}/template/{name}.template") : null;
        yield return root;
        yield return part;
        if (place != null)
            yield return place;

        Start(level, root.Asset);
        var board = GameManager.Instance.Canvas.Object.GetChild("Board");
        if (place != null)
            Settle(Scene.Create(place.Asset, board.GetChild("Place")));
        var boards = Scene.Create(part.Asset, board);
        boards.Children.OfLevel(level, partPath, first: level - ((level - 1) % 10)).Active = true;
        yield return Wait.Frame; // then the music plays
        MusicController.Instance!.BGM_AS.Volume = bgmVolume;
    }

    /// <summary>Brings the level's managers to life.</summary>
    protected void Start(int level, SceneObject root)
    {
        CreateRoot(root);
        LevelController.Instance.CurrentLevelNum = level;
        GameManager.Instance.levelEnter.Init(this, btnLable = CallsOf("Open", "State", "Reset", "Pause", "Fail", "Suspend", "Close", "Success"));
    }
}
