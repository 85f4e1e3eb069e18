using System.Numerics;
using Engine;

namespace ElasticRings;

/// <summary>Has all levels, and puts one below itself.</summary>
public sealed class LevelController : BaseManager<LevelController>
{
    public List<SceneObject> levelTemplates = [];

    /// <param name="levelNum">From 1.</param>
    public SceneObject JumpTargetLevelUnUseRes(int levelNum)
    {
        var level = Scene.Create(levelTemplates[levelNum - 1], Object);
        level.Transform.Position = Vector3.Zero;
        MainPanel.Instance.RefreshLevelTitleNum(levelNum);
        return level;
    }
}
