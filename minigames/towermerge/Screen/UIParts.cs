using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>A level in the camp: passed, at hand or ahead.</summary>
internal sealed class UILevelData(SceneObject root)
{
    private readonly SceneObject img_level_0 = root.Children[0];
    private readonly SceneObject img_level_1 = root.Children[1];
    private readonly SceneObject img_level_2 = root.Children[2];
    private readonly Text lbl_level = root.Children[3].Get<Text>();
    private readonly Image img_boss = root.Children[4].Get<Image>();

    /// <param name="order">Below 0 for a level before the present one, 0 for that, above 0 for one after it.</param>
    /// <param name="boss">The picture of who comes last, if anybody does.</param>
    public void Show(Tower_LevelConfig? level, int order, Sprite? boss)
    {
        root.Active = level != null;
        if (level == null)
            return;

        var hasBoss = level.Boss.Length > 0;
        img_level_0.Active = order < 0;
        img_level_1.Active = order == 0;
        img_level_2.Active = order > 0;
        img_level_1.Transform.LocalScale = new Vector3(hasBoss ? 1.2f : 1);
        lbl_level.Content = $"{level.ID}";
        img_boss.Object.Active = hasBoss;
        img_boss.Sprite = boss;
    }
}

/// <summary>A skill that works by itself, once it is bought and chosen.</summary>
internal sealed class UIBoosterData(SceneObject root, int skill)
{
    private readonly SceneObject img_select = root.GetChild("img_select");
    private readonly SceneObject img_lock = root.GetChild("img_lock");

    public Image img_icon { get; } = root.GetChild("img_icon").Get<Image>();
    public int SkillID => skill;
    public bool IsOwned => Tower_Setting.Instance.HasAutoSkillList.Contains(skill);

    public void Refresh()
    {
        img_select.Active = skill == Tower_Setting.Instance.AutoSkillID;
        img_lock.Active = !IsOwned;
    }
}

internal sealed class UIUpgradeSkillData(SceneObject root, OutSkillData data, Tower_SkillConfig config)
{
    private readonly Text lbl_info = root.GetChild("lbl_info").Get<Text>();
    private readonly Text lbl_skill_cost = root.GetChild("btn_upgrade/lbl_skill_cost").Get<Text>();

    public Text lbl_tip { get; } = root.GetChild("lbl_tip").Get<Text>();
    public Button btn_upgrade { get; } = root.GetChild("btn_upgrade").Get<Button>();
    public Image img_skill_icon { get; } = root.GetChild("img_skill_bg/img_skill_icon").Get<Image>();
    public OutSkillData OutSkillData => data;
    public int Cost => config.GemCost + (data.Lv * config.Number);

    public void Refresh(UIBattle screen)
    {
        lbl_info.Content = $"{(config.DamageScale * data.Lv) + 100}%";
        screen.ShowPrice(lbl_skill_cost, Cost, Tower_Setting.Instance.Gem);
    }
}

/// <summary>Casts a skill a few times in a level, with a pause after each.</summary>
internal sealed class SkillButton
{
    private readonly Image rest;
    private int uses;
    private float wait;

    public SkillButton(Button button, Text cost, Image rest, Tower_SkillConfig? config, int uses)
    {
        (Button, Cost, this.rest, Config, this.uses) = (button, cost, rest, config ?? new Tower_SkillConfig(), uses);
        rest.FillAmount = 0;
        button.Object.Active = config != null && uses > 0;
    }

    public Button Button { get; }
    public Tower_SkillConfig Config { get; }
    public Text Cost { get; }
    public bool IsReady => wait <= 0;

    public void Use()
    {
        wait = Config.CD;
        uses--;
        Button.Object.Active = uses > 0;
    }

    public void CoolDown()
    {
        if (wait <= 0)
            return;

        wait = Math.Max(wait - Time.Step, 0);
        rest.FillAmount = wait / Config.CD;
    }
}
