using System.Numerics;
using BraskG;
using Engine;
using Vesk.MiniGameBase;

namespace Bridges;

/// <summary>Loads the level, and makes a new copy of it whenever the player builds.</summary>
public sealed class SpanLevelMgr : BraskSceneSingleton<BraskGame, SpanLevelMgr>
{
    /// <summary>The path of the levels' templates, without their numbers.</summary>
    public string levelFolderPath = "";

    /// <summary>The same for the places where they lie; "" if the levels bring their own.</summary>
    public string placePath = "";

    [NotStored]
    public SpanLevel? curLevelTemplate;

    /// <summary>The one that is played.</summary>
    [NotStored]
    public SpanLevel? curLevel;

    /// <summary>The place where it lies.</summary>
    [NotStored]
    public SceneObject? curBg;

    /// <summary>Where the level's own points are.</summary>
    public List<Vector2> curLevelTemplateGridPointPos => curLevelTemplate!.gridPointPos;

    /// <summary>Whether there is no such level.</summary>
    internal bool HasFailed { get; private set; }

    public void LoadLevel(int index)
    {
        if (index < 1 || index > BraskGame.Config.spanLevelConfigs.Length)
        {
            Miss(index);
            return;
        }

        if (placePath != "")
            LoadMgr.Instance.LoadAsset($"{placePath}{BraskGame.Config.spanLevelConfigs[index - 1].bgIndex}.template", place => ShowPlace(place as SceneObject));
        LoadMgr.Instance.LoadAsset($"{levelFolderPath}{index}.template", level =>
        {
            if (level is SceneObject template)
                curLevelTemplate = template.Find<SpanLevel>();
            if (curLevelTemplate == null)
                Miss(index);
        });
    }

    public void GenLevel(int index)
    {
        if (curLevel != null)
            curLevel.Object.DestroyNow();
        curLevel = Scene.Create(curLevelTemplate!, BraskGame.Instance!.Object);
        curLevel.config = BraskGame.Config.spanLevelConfigs[index - 1];
        curLevel.Init();
    }

    private void Miss(int index)
    {
        Log.Error($"not such level : {index}");
        HasFailed = true;
    }

    private void ShowPlace(SceneObject? place) => curBg = place != null ? Scene.Create(place, BraskGame.Instance!.Object) : null;
}
