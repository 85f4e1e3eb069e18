using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BubbleShooterEnter;

/// <summary>A puffer spits bubbles; three of a colour burst, and whoever sits in one swims free.</summary>
public sealed class BubbleShooterEnter : MiniGameEntry<BubbleShooterEnter>
{
    private const int levelcount = 105;
    private const int LevelsInPlace = 7;
    private const string Folder = "casualgame/bubbleshooter/";
    private const float Height = 9999; // nothing else of the scene is up there

    private static readonly string[] places = ["reef", "kelp", "wreck", "ice", "temple", "jellyfish"];

    private readonly Dictionary<int, string> levelStringDic = [];
    private SceneObject gameTemplate = null!;
    private SceneObject placeTemplate = null!;
    private SceneObject tempInstanceObjects = null!;

    internal GameEvents Events { get; private set; } = null!;

    internal LevelData LevelData { get; private set; } = null!;

    internal MenuManager Menu { get; private set; } = null!;

    /// <summary>The level is decided.</summary>
    /// <param name="score">For the log; the host doesn't ask for it.</param>
    public void Finish(int score, bool bWin)
    {
        Log.Info($"Finish bWin:{bWin} score:{score}");
        if (bWin)
            Success();
        else
            Fail();
    }

    /// <summary>Shows the game at its height, or hides it.</summary>
    public void SetRender(bool bShow)
    {
        if (gameObj == null)
            return;

        Events.Transform.Position = gameObj.Transform.Position = new Vector3(0, bShow ? Height : 0, 0);
        gameObj.Get<Camera>(In.AllChildren).Enabled = bShow;
    }

    public void LoadRes(string res, Action<EngineObject?> callback) => LoadMgr.Instance.LoadAsset(res, callback);

    /// <summary>Keeps an object that goes with the running game.</summary>
    public void InsertTempPool(SceneObject obj) => obj.SetParent(tempInstanceObjects);

    public string GetLevelMapText(int level) => levelStringDic[level];

    public int GetStage() => 3;

    protected override object[] ResultOf(bool won) => [0, won, 0];

    protected override IEnumerator<Wait> Build(int level)
    {
        Log.Info($"BubbleShooter  Open  levelId:{level}");
        Preferences.SetInt("OpenLevel", level);
        Preferences.Save();
        Layers.Collisions2D[0, 0] = Layers.Collisions3D[0, 0] = false;
        Events = Create("bubbleShooterManangerObject").Add<GameEvents>();

        var menu = Load<SceneObject>(Folder + "templates/canvasmenu.template");
        var levels = Enumerable.Range(1, Math.Max(level, levelcount)).Select(number => Load<TextAsset>($"{Folder}csv/{number}.txt")).ToList();
        var editorBase = Load<SceneObject>(Folder + "templates/leveleditorbase.template");
        var music = Load<SceneObject>(Folder + "templates/music.template");
        var sounds = Load<SceneObject>(Folder + "templates/soundbase.template");
        var game = Load<SceneObject>(Folder + "templates/bubblegame.template");
        var place = Load<SceneObject>($"{Folder}places/{places[(level - 1) / LevelsInPlace % places.Length]}.template");

        yield return menu;
        Menu = Create(menu.Asset, "CanvasMenu").Get<MenuManager>();
        yield return Wait.Until(() => levels.TrueForAll(static text => text.IsDone)); // one by one, it would take as many frames
        for (var i = 0; i < levels.Count; i++)
            levelStringDic[i + 1] = levels[i].Asset.Text;

        yield return editorBase;
        yield return music;
        yield return sounds;
        yield return game;
        yield return place;
        LevelData = Create(editorBase.Asset, "LevelEditorBase").Get<LevelData>();
        Create(music.Asset, "Music");
        Create(sounds.Asset, "SoundBase");
        (gameTemplate, placeTemplate) = (game.Asset, place.Asset);
        EnterGamePlay();
    }

    /// <summary>All that is loaded stays; only the game itself begins anew.</summary>
    protected override bool ResetLevel()
    {
        tempInstanceObjects.DestroyNow();
        gameObj!.DestroyNow();
        EnterGamePlay();
        return true;
    }

    protected override void OnPause() => Events.GameStatus = GameStatus.Pause;

    protected override void OnResume()
    {
        Events.GameStatus = GameStatus.Playing;
        SetRender(true);
    }

    protected override void OnSuspend()
    {
        OnPause();
        SetRender(false);
    }

    protected override void OnClear()
    {
        levelStringDic.Clear();
        (Events, LevelData, Menu, gameTemplate, placeTemplate, tempInstanceObjects) = (null!, null!, null!, null!, null!, null!);
    }

    private static SceneObject Create(string name)
    {
        var made = Scene.Create(name);
        Scene.Keep(made);
        return made;
    }

    private static SceneObject Create(SceneObject template, string name)
    {
        var made = Scene.Create(template);
        made.Name = name;
        Scene.Keep(made);
        return made;
    }

    private void EnterGamePlay()
    {
        tempInstanceObjects = Create("tempInstanceObjects");
        LevelData.LoadLevel(levelId);
        Scene.Create(placeTemplate, CreateRoot(gameTemplate));
        SetRender(true);
        Menu.Hide();
    }
}
