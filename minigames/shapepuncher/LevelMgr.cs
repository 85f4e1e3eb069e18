using Engine;

namespace ShapePuncher;

/// <summary>Puts the field of a level into the scene, and knows who begins where.</summary>
public sealed class LevelMgr : Component
{
    public static LevelMgr Instance => Scene.Get<LevelMgr>();

    public List<EnemyCreate> EnemyPointList { get; } = [];

    public Transform PlayerPointTR { get; private set; } = null!;

    /// <summary>The number of the template for a level. Later levels begin again at the ninth.</summary>
    public static int TemplateOf(int level)
    {
        while (level > ShapePuncherEnter.maxLevel)
            level = (level % ShapePuncherEnter.maxLevel) + 8;
        return level == 0 ? ShapePuncherEnter.maxLevel : level;
    }

    public void Build(SceneObject template, int level)
    {
        var field = Scene.Create(template, Object);
        field.Name = "Level";
        EnemyPointList.AddRange(field.GetChild("EnemyRoot").FindAll<EnemyCreate>(In.AllChildren));
        PlayerPointTR = field.GetChild("PlayerRoot").Transform;
        Preferences.SetInt("LEVEL", TemplateOf(level));
        Preferences.SetInt("LogLevel", level);
        Send.SendMsg(SendType.LevelCreateComplete, TemplateOf(level), level);
    }
}
