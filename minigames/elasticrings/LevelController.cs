using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ElasticRings;

/// <summary>Has all levels, and puts one below itself.</summary>
public sealed class LevelController : BaseManager<LevelController>
{
    public List<SceneObject> levelTemplates = [];

    /// <param name="levelNum">From 1.</param>
    public SceneObject JumpTargetLevelUnUseRes(int levelNum)
    {
        var level = Scene.Create(levelTemplates.OfLevel(levelNum, "alllevelroot.template"), Object);
        level.Transform.Position = Vector3.Zero;
        MainPanel.Instance.RefreshLevelTitleNum(levelNum);
        return level;
    }
}
