using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

/// <summary>The screen of the battle: what the player owns, buys and casts, and the camp in which he prepares for it.</summary>
public sealed class UIBattle : OneInLevel<UIBattle>
{
    private const int FirstUpgradeText = 12810001;
    private const int BoosterTexts = 26400010; // and the skill's number

    /// <summary>How many levels the camp shows at once.</summary>
    public int ShowLevelCount = 4;

    public SpriteAtlas SA = null!;
    public SceneObject pl_battle = null!;
    public SceneObject pl_pause = null!;
    public SceneObject pl_boosters = null!;
    public SceneObject pl_upgrades = null!;
    public Text lbl_gold = null!;
    public Text lbl_gem = null!;

    /// <summary>Names the level.</summary>
    public Text lbl_lv = null!;

    public Text lbl_tower_cost = null!;
    public Text lbl_skill_buy_cost = null!;
    public Image slider_process = null!;
    public Button btn_buy = null!;
    public Button btn_skill1 = null!;
    public Text lbl_skill1_cost = null!;

    /// <summary>Covers a skill until it can be cast again.</summary>
    public Image img_skill1_cd = null!;

    public Button btn_skill2 = null!;
    public Text lbl_skill2_cost = null!;
    public Image img_skill2_cd = null!;

    /// <summary>Leaves the camp for the battle.</summary>
    public Button btn_pause_close = null!;

    public Button btn_upgrade = null!;
    public Button btn_upgrades_close = null!;
    public Button btn_boosters = null!;
    public Button btn_boosters_close = null!;
    public Button btn_skill_buy = null!;

    /// <summary>Copied for each booster.</summary>
    public Button btn_skill = null!;

    /// <summary>Tells what a booster does.</summary>
    public TinyLocalizationText Deed = null!;

    /// <summary>Copied for each upgrade.</summary>
    public Image img_skill = null!;

    /// <summary>Copied for each level.</summary>
    public SceneObject pl_level_item = null!;

    /// <summary>Glows as long as a monster is near the hedge.</summary>
    public Image img_danger = null!;

    public Image img_auto_skill_icon = null!;
    public Image img_auto_skill_cd = null!;
    public Color Enough = Color.White;
    public Color Short = new(1, 0.3f, 0.3f);

    private readonly List<UILevelData> levels = [];
    private readonly List<UIBoosterData> boosters = [];
    private readonly List<UIUpgradeSkillData> upgrades = [];
    private Tower_Guide guide = null!;
    private SkillButton[] skills = [];
    private Tower_SkillConfig? autoSkill;
    private float autoTime;

    private static Tower_Setting Settings => Tower_Setting.Instance;
    private static Tower_BattleManager Battle => Tower_BattleManager.Instance;

    private int TowerCost => Settings.BuyTowerGoldCost * (Settings.BuyCount + 1);
    private int BoosterCost => Settings.BuySkillGem + (Settings.HasAutoSkillList.Count * Settings.BuySkillAddGem);

    /// <summary>The level has something to cast, so there is a reason to prepare for it.</summary>
    private static bool HasCamp => (Settings.OpenBoosters || Settings.OpenUpgrades) && Settings.GetLevelData(Settings.LevelIndex) is { } level && level.Skill1IDUseCount + level.Skill2IDUseCount > 0;

    /// <summary>Shows what the player owns, and what he can't pay.</summary>
    public void UpdateGoldGem()
    {
        lbl_gold.Content = $"{Settings.Gold}";
        lbl_gem.Content = $"{Settings.Gem}";
        ShowPrice(lbl_tower_cost, TowerCost, Settings.Gold);
        foreach (var skill in skills)
            ShowPrice(skill.Cost, skill.Config.GemCost, Settings.Gem);
        foreach (var upgrade in upgrades)
            upgrade.Refresh(this);
        btn_skill_buy.Object.Active = boosters.Exists(static booster => !booster.IsOwned);
        ShowPrice(lbl_skill_buy_cost, BoosterCost, Settings.Gem);
    }

    /// <summary>Opens the camp before the battle, in which time stands still, or tells how the battle has ended.</summary>
    public void ShowPauseView(bool isWin, bool firstEnter)
    {
        if (!firstEnter)
        {
            if (isWin)
                TowerMergeEnter.Instance.Finish();
            else
                TowerMergeEnter.Instance.Fail();
            return;
        }

        Time.Scale = 0;
        ShowPanel(pl_pause);
        ShowLevels();
    }

    public void SetSlider(float value) => slider_process.FillAmount = value;

    internal void ShowPrice(Text label, int price, int owned)
    {
        label.Content = $"{price}";
        label.Color = owned >= price ? Enough : Short;
    }

    protected override void OnStart()
    {
        guide = Get<Tower_Guide>();
        if (!Settings.UseCustomLevel)
            ReadLevels();
        MakeBoosters();
        MakeUpgrades();

        btn_buy.Clicked.Add(BuyTower);
        btn_skill_buy.Clicked.Add(BuyBooster);
        btn_pause_close.Clicked.Add(StartLevel);
        btn_boosters.Clicked.Add(() => ShowPanel(pl_boosters));
        btn_boosters_close.Clicked.Add(() => ShowPanel(pl_pause));
        btn_upgrade.Clicked.Add(() => ShowPanel(pl_upgrades));
        btn_upgrades_close.Clicked.Add(() => ShowPanel(pl_pause));
        btn_boosters.Object.Active = Settings.OpenBoosters;
        btn_upgrade.Object.Active = Settings.OpenUpgrades;

        PrepareSkills();
        UpdateGoldGem();
        SetSlider(0);
        if (HasCamp)
            ShowPauseView(isWin: true, firstEnter: true);
        else
            StartLevel();
    }

    protected override void OnUpdate()
    {
        ShowDanger();
        foreach (var skill in skills)
            skill.CoolDown();
        if (autoSkill == null || Battle.State != Tower_BattleState.Battling)
            return;

        // A helper is called only when there is room for it.
        var isCalling = autoSkill.Type is not (Tower_SkillType.AutoSkill1 or Tower_SkillType.AutoSkill2);
        if (isCalling && Battle.SummonObjectList.Count >= autoSkill.Number)
            return;

        autoTime -= Time.Step;
        if (autoTime < 0)
        {
            autoTime = autoSkill.CD;
            Cast(autoSkill);
        }

        img_auto_skill_cd.FillAmount = autoTime / autoSkill.CD;
    }

    private static void ReadLevels()
    {
        Settings.LevelList.Clear();
        var table = StaticPool.GetInstance().Get<LevelStatic>();
        for (var i = 0; i < table.Count; i++)
        {
            var row = table.Get(i)!;
            Settings.LevelList.Add(new Tower_LevelConfig
            {
                ID = row.Id,
                Lv = row.Id,
                Gold = row.Gold,
                Gem = row.Gem,
                MonsterCount = row.MonsterCount,
                MoveSpeed = row.MoveSpeed,
                MonsterList = [.. row.MonsterList.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)],
                Boss = row.Boss,
                Skill1IDUseCount = row.Skill1usecount,
                Skill2IDUseCount = row.Skill2usecount,
            });
        }
    }

    private void ShowDanger()
    {
        var isNear = false;
        foreach (var monster in Battle.MonsterList)
            isNear |= monster.IsClose;
        var glow = isNear ? 0.55f + (0.3f * MathF.Sin(Time.Now * 6)) : 0;
        if (img_danger.Color.A != glow)
            img_danger.Color = img_danger.Color with { A = glow };
    }

    private void StartLevel()
    {
        Time.Scale = 1;
        ShowPanel(pl_battle);
        PrepareSkills();
        UpdateGoldGem();
        if (!guide.Begin())
            Battle.StartLevel();
    }

    private void ShowPanel(SceneObject shown)
    {
        foreach (var panel in (ReadOnlySpan<SceneObject>)[pl_battle, pl_pause, pl_boosters, pl_upgrades])
            panel.Active = panel == shown;
    }

    private void ShowLevels()
    {
        for (var i = levels.Count; i < ShowLevelCount; i++)
            levels.Add(new UILevelData(Scene.Create(pl_level_item, pl_level_item.Parent)));
        pl_level_item.Active = false;
        var first = Settings.LevelIndex / ShowLevelCount * ShowLevelCount;
        for (var i = 0; i < ShowLevelCount; i++)
        {
            var level = Settings.GetLevelData(first + i);
            levels[i].Show(level, (first + i).CompareTo(Settings.LevelIndex), SA.Find(GetMonsterIcon(level?.Boss)));
        }
    }

    /// <summary>The name of a boss's picture, or "" for who is none.</summary>
    private static string GetMonsterIcon(string? res)
    {
        foreach (var boss in Battle.BossResList)
            if (boss.Name == res)
                return boss.Get<Tower_BaseUnit>().TempData.Icon;
        return "";
    }

    private void PrepareSkills()
    {
        var level = Settings.GetLevelData(Settings.LevelIndex);
        if (level == null)
            return;

        lbl_lv.Content = $"level.{level.ID}";
        skills =
        [
            new SkillButton(btn_skill1, lbl_skill1_cost, img_skill1_cd, Battle.GetSkillData(level.Skill1ID), level.Skill1IDUseCount),
            new SkillButton(btn_skill2, lbl_skill2_cost, img_skill2_cd, Battle.GetSkillData(level.Skill2ID), level.Skill2IDUseCount),
        ];
        foreach (var skill in skills)
        {
            skill.Button.Object.GetChild("Icon").Get<Image>().Sprite = SA.Find(skill.Config.Icon);
            skill.Button.Clicked.Clear();
            skill.Button.Clicked.Add(() => UseSkill(skill));
        }

        autoSkill = Settings.AutoSkillID != 0 ? Battle.GetSkillData(Settings.AutoSkillID) : null;
        img_auto_skill_icon.Object.Active = autoSkill != null;
        if (autoSkill == null)
            return;

        (img_auto_skill_icon.Sprite, autoTime, img_auto_skill_cd.FillAmount) = (SA.Find(autoSkill.Icon), autoSkill.CD, 1);
    }

    private void UseSkill(SkillButton skill)
    {
        if (Battle.State != Tower_BattleState.Battling || Settings.Gem < skill.Config.GemCost || !skill.IsReady)
        {
            Refusal.Show(skill.Button.Object);
            return;
        }

        Settings.Gem -= skill.Config.GemCost;
        skill.Use();
        Cast(skill.Config);
        UpdateGoldGem();
    }

    private static void Cast(Tower_SkillConfig skill) => Scene.Create(Battle.GetSkill(skill.ID)!, Tower_DropManager.Instance.Object);

    private void BuyTower()
    {
        var price = TowerCost;
        if (Settings.Gold < price)
        {
            Refusal.Show(btn_buy.Object);
            return;
        }

        if (!Battle.AddTower(Settings.TowerLv - 1, Settings.TowerLv, -1))
        {
            Refusal.Show(btn_buy.Object);
            guide.ShowPair(); // there is no room, but two could become one
            return;
        }

        Settings.Gold -= price;
        Settings.BuyCount++;
        Tower_AudioManager.Instance.Play("Buy_tower");
        UpdateGoldGem();
        guide.HasBought();
    }

    /// <summary>Boosters are all skills that aren't cast by hand and are no upgrades.</summary>
    private void MakeBoosters()
    {
        foreach (var template in Battle.SkillResList[2..^3])
        {
            var skill = template.Get<Tower_BaseSkill>().SkillConfig;
            var button = Scene.Create(btn_skill, btn_skill.Object.Parent);
            var booster = new UIBoosterData(button.Object, skill.ID);
            booster.img_icon.Sprite = SA.Find(skill.Icon);
            button.Clicked.Add(() => Choose(booster));
            boosters.Add(booster);
        }

        btn_skill.Object.Active = false;
        ShowBoosters();
        if (Settings.AutoSkillID != 0)
            Deed.id = BoosterTexts + Settings.AutoSkillID;
    }

    private void Choose(UIBoosterData booster)
    {
        Deed.id = BoosterTexts + booster.SkillID;
        if (!booster.IsOwned)
        {
            Refusal.Show(booster.img_icon.Object);
            return;
        }

        Settings.AutoSkillID = booster.SkillID;
        Settings.Save(); // who leaves now has it next time
        ShowBoosters();
    }

    private void ShowBoosters()
    {
        foreach (var booster in boosters)
            booster.Refresh();
    }

    private void BuyBooster()
    {
        var price = BoosterCost;
        var locked = boosters.FindAll(static booster => !booster.IsOwned);
        if (locked.Count == 0 || Settings.Gem < price)
        {
            Refusal.Show(btn_skill_buy.Object);
            return;
        }

        Settings.Gem -= price;
        var won = locked[Chance.Range(0, locked.Count)];
        Settings.HasAutoSkillList.Add(won.SkillID);
        Tower_AudioManager.Instance.Play("Buy_skill");
        Choose(won);
        UpdateGoldGem();
    }

    private void MakeUpgrades()
    {
        foreach (var owned in Settings.OutSkillList)
        {
            if (Battle.GetSkillData(owned.SkillID) is not { } skill)
                continue;

            var upgrade = new UIUpgradeSkillData(Scene.Create(img_skill, img_skill.Object.Parent).Object, owned, skill);
            upgrade.img_skill_icon.Sprite = SA.Find(skill.Icon);
            upgrade.lbl_tip.Add<TinyLocalizationText>().id = FirstUpgradeText + upgrades.Count;
            upgrade.btn_upgrade.Clicked.Add(() => Improve(upgrade));
            upgrades.Add(upgrade);
        }

        img_skill.Object.Active = false;
    }

    private void Improve(UIUpgradeSkillData upgrade)
    {
        if (Settings.Gem < upgrade.Cost)
        {
            Refusal.Show(upgrade.btn_upgrade.Object);
            return;
        }

        Settings.Gem -= upgrade.Cost;
        upgrade.OutSkillData.Lv++;
        Settings.Save();
        Tower_AudioManager.Instance.Play("Buy_skill");
        Battle.UpdateTowerAttr();
        UpdateGoldGem();
    }
}
