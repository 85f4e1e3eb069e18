using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>Builds the levels, and has what their parts need to know.</summary>
public sealed class GameMgr : OneInLevel<GameMgr>
{
    private const string Levels = "casualgame/ballmaze/template/newlevel/{0}.template";

    public Camera levelCamera = null!;

    /// <summary>For doors that multiply, named "Multi_X2" and so on.</summary>
    public List<Material> multiplyMatList = [];

    /// <summary>For doors that take marbles away.</summary>
    public Material redMat = null!;

    public int doorTxtFontSize = 38;
    public int counterTxtFontSize = 46;
    public TextAsset levelTextAsset = null!;

    /// <summary>What floats up where a marble is taken.</summary>
    public SceneObject funtionFx = null!;

    public LevelView levelView = null!;

    private readonly Dictionary<string, SceneObject> templates = [];
    private LevelStaticItem row = null!;

    /// <summary>So many must reach the jar.</summary>
    public int curLevelTargetNum { get; private set; } = 400;

    /// <summary>So many there are at the start.</summary>
    public int initBallNum { get; private set; } = 5;

    public SceneObject? levelObj { get; private set; }

    /// <summary>Whether a level stands.</summary>
    public bool IsBorn => levelObj != null;

    /// <summary>Builds the level.</summary>
    /// <param name="isReset">It starts over; nothing happens if none stands yet.</param>
    public void SetInitStatus(bool isReset)
    {
        if (isReset && !IsBorn)
            return;

        var level = SaveData.Instance.Level;
        row = StaticPool.Get<LevelStatic>().GetByKey(level) ?? throw new InvalidDataException($"The table has no level {level}.");
        (curLevelTargetNum, initBallNum) = (row.RequiredBall, row.InitBall);
        levelView.Object.Active = false;
        if (levelObj != null)
        {
            BallFac.Instance.ClearAllBall(); // they hang on the level
            levelObj.DestroyNow();
            levelObj = null;
        }

        BornLevel();
    }

    private void BornLevel()
    {
        if (templates.TryGetValue(row.LevelTemplate, out var known))
        {
            Place(known);
            return;
        }

        var path = string.Format(Levels, row.LevelTemplate.ToLowerInvariant());
        LoadMgr.Instance.LoadAsset(path, asset =>
        {
            var template = LoadMgr.Check<SceneObject>(asset, path);
            if (template == null)
            {
                BallMazeEnter.Instance.Fail();
                return;
            }

            templates[row.LevelTemplate] = template;
            Place(template);
        });
    }

    private void Place(SceneObject template)
    {
        levelObj = Scene.Create(template, Object);
        (levelObj.Transform.LocalPosition, levelObj.Transform.LocalRotation, levelObj.Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        levelView.Object.Active = true;
        levelView.UpdateLevel();
    }
}

/// <summary>Which level is played.</summary>
public sealed class SaveData : OneInLevel<SaveData>
{
    public int Level { get; set; }

    public void AddLevel() => Level++;
}

internal static class PhysicsSetting
{
    /// <summary>What has come loose falls through everything. The base restores the layers when the game is closed.</summary>
    public static void Init()
    {
        var loose = Layers.Find(ChainSegmentLayer);
        Layers.Collisions3D[loose, Layers.Find("Default")] = false;
        Layers.Collisions3D[loose, loose] = false;
    }

    public const string ChainSegmentLayer = "L13";
}
