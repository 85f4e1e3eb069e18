using Engine;

namespace TowerMerge;

public enum Tower_SkillType
{
    None, UseSkill1, UseSkill2, AutoSkill1, AutoSkill2, AutoSkill3, AutoSkill4, AutoSkill5, AutoSkill6,

    /// <summary>This and the next two are upgrades: attack speed, damage, gold.</summary>
    OutSkill1,
    OutSkill2,
    OutSkill3,
}

public sealed class Tower_SkillConfig
{
    public int ID;
    public Tower_SkillType Type;

    /// <summary>What is seen, or summoned.</summary>
    public SceneObject? ShowRes;

    public SceneObject? HitRes;

    /// <summary>The name of a sprite.</summary>
    public string Icon = "";

    public float DamageScale = 1;
    public int GemCost;
    public float CD = 10;

    /// <summary>A distance, how many can be there at once, or by how much the price of an upgrade rises.</summary>
    public int Number = 10;

    public string Des = "";
    public List<Tower_BuffConfig> BuffList = [];
}
