using System.Numerics;
using Engine;
using TowerMerge;

namespace MiniGames.Tests.TowerMerge;

public sealed class TowerMergeTests : GameTest
{
    private static Tower_BattleManager Battle => Tower_BattleManager.Instance;
    private static Tower_Setting Settings => Tower_Setting.Instance;

    /// <summary>Towers and gold go on from level to level, and the monsters grow with them: who only looks on loses with the same lawn.</summary>
    [Fact]
    public void Who_goes_on_buying_and_merging_passes_all_levels()
    {
        const int MostTries = 4;
        var kept = "";
        for (var level = 1; level <= 10; level++)
        {
            if (level is 4 or 7 or 10)
                Assert.False(GoOn(level, acts: false), $"Level {level} wins itself.");
            var tries = 1;
            while (!GoOn(level, acts: true))
                Assert.True(++tries <= MostTries, $"Level {level} is too hard.");
        }

        bool GoOn(int level, bool acts)
        {
            using var game = new PlayedLevel("towermerge", level, opens: false);
            TowerMergeEnter.Instance.GetServerDataStr = kept;
            TowerMergeEnter.Instance.SendDataCallBack = text => kept = acts ? text : kept;
            game.Open();
            game.Load();
            Begin(game);
            for (var end = Time.Now + 180; game.Won == null && Time.Now < end; game.Run(0.8f))
                if (acts)
                    Act(game);
            Assert.Empty(game.Errors);
            return game.Won == true;
        }
    }

    [Fact]
    public void Who_stands_by_loses()
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        game.RunToEnd(60);
        Assert.Equal([false, 0], game.Results.Single());
        Assert.Contains(Battle.MonsterList, static monster => monster.Get<Tower_DisplayObject>(In.AllChildren).Animator.IsIn("Ani_Skill"));
        game.Game.Reset();
        game.Load();
        Assert.Empty(Battle.MonsterList);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Monsters_that_do_not_exist_are_left_out_and_without_any_the_level_is_lost()
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        var level = Settings.LevelList[1];
        (level.MonsterList, level.Boss) = (["nobody", "puff"], "nobody");
        Battle.StartLevel();
        Assert.Equal("puff", level.MonsterList.Single());
        Assert.Empty(level.Boss);

        level.MonsterList = ["nobody"];
        Battle.StartLevel();
        game.RunFrames(2);
        Assert.Equal([false, 0], game.Results.Single());
        Assert.Equal(3, game.Errors.Count);
    }

    /// <summary>Towers by level on each place, and what is left after one of them has been carried to another place.</summary>
    [Theory]
    [InlineData("2 2 0 0", 0, 1, "0 3 0 0")] // merges
    [InlineData("2 1 0 0", 0, 1, "2 1 0 0")] // others swing back
    [InlineData("5 5 0 0", 0, 1, "5 5 0 0")] // there is nothing higher
    [InlineData("2 0 0 0", 0, 2, "0 0 2 0")]
    public void Towers_are_carried(string before, int from, int to, string after)
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        var levels = before.Split(' ');
        for (var place = 0; place < levels.Length; place++)
            if (levels[place] != "0")
                Battle.AddTower(int.Parse(levels[place]) - 1, int.Parse(levels[place]), place);

        game.Draw(PointOf(from), PointOf(to));
        game.Run(0.5f);
        Assert.Equal(after, string.Join(' ', Tower_GridManager.Instance.GridList.Take(4).Select(static cell => cell.IsFree ? 0 : cell.Tower!.Data.Level)));
        Assert.All(Battle.TowerList, static tower => Assert.True(tower.IsNear(Tower_GridManager.Instance.GridList[tower.PosIndex].Pos, 0.01f)));
    }

    [Fact]
    public void A_tower_that_is_caught_while_it_swings_back_still_finds_its_place()
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        Battle.AddTower(1, 2, 0);
        Battle.AddTower(0, 1, 1);
        for (var time = 0; time < 2; time++)
        {
            game.Draw(PointOf(Battle.TowerList[0]), PointOf(1));
            game.RunFrames(3);
        }

        game.Run(0.5f);
        Assert.True(Battle.TowerList[0].IsNear(Tower_GridManager.Instance.GridList[0].Pos, 0.01f));

        game.Draw(PointOf(Battle.TowerList[0]), PointOf(1));
        game.Tap(PointOf(Battle.TowerList[0]));
        game.Tap(PointOf(2));
        game.Run(0.5f);
        Assert.True(Battle.TowerList[0].IsNear(Tower_GridManager.Instance.GridList[2].Pos, 0.01f));
    }

    [Fact]
    public void In_the_camp_gems_buy_helpers_and_upgrades_which_are_kept()
    {
        using var game = Play<TowerMergeEnter>(level: 3);
        var (kept, screen) = ("", UIBattle.Instance);
        TowerMergeEnter.Instance.SendDataCallBack = text => kept = text;
        Assert.Equal(0, Time.Scale);
        game.Tap("btn_boosters");
        game.RunFrames(2);
        game.Tap("btn_skill_buy");
        Assert.Equal(800, Settings.Gem);
        Assert.Equal(Settings.HasAutoSkillList.Single(), Settings.AutoSkillID);
        game.Tap("btn_skill_buy"); // the next costs 500
        game.Tap("btn_skill_buy"); // and one more isn't to be had
        Assert.Equal((300, 2), (Settings.Gem, Settings.HasAutoSkillList.Count));
        Assert.Contains("300", kept); // whoever leaves now has paid, and has them

        game.Tap(screen.pl_boosters.GetChild("Panel/Close").Path);
        game.RunFrames(2);
        game.Tap("btn_upgrade");
        game.RunFrames(2);
        game.Tap(screen.img_skill.Object.Parent!.Children[1].GetChild("btn_upgrade").Path);
        Assert.Equal((150, 1), (Settings.Gem, Settings.GetOutSkillLv(9)));
        game.Tap(screen.pl_upgrades.GetChild("Panel/Close").Path);
        game.RunFrames(2);
        Begin(game);
        Battle.AddTower(0, 1, 2);
        Assert.Equal(1.1f, Battle.TowerList[0].AtkSpeed);
        game.Game.Fail();

        TowerMergeEnter.Instance.GetServerDataStr = kept;
        game.Game.Reset();
        game.Load();
        Assert.Equal((150, 1, 2), (Settings.Gem, Settings.GetOutSkillLv(9), Settings.HasAutoSkillList.Count));
        Assert.Equal((1, 2), (Battle.TowerList.Single().Data.Level, Battle.TowerList[0].PosIndex));
        Assert.Equal(0, Time.Scale);
        game.Game.Close();
        Assert.Equal(1, Time.Scale);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("""{ "Gold": 7, "Server": "other" }""", true)]
    [InlineData("502 Bad Gateway", false)]
    public void A_record_that_cannot_be_read_is_not_replaced(string record, bool isKept)
    {
        using var game = new PlayedLevel("towermerge", level: 2, opens: false);
        var kept = false;
        TowerMergeEnter.Instance.GetServerDataStr = record;
        TowerMergeEnter.Instance.SendDataCallBack = _ => kept = true;
        game.Open();
        game.Load();
        game.Game.Fail();
        Assert.Equal((isKept, isKept ? 0 : 1), (kept, game.Errors.Count));
    }

    /// <summary>What each skill does to a monster on the path within some seconds.</summary>
    [Theory]
    [InlineData(2, true)]
    [InlineData(3, false)]
    [InlineData(4, true)]
    [InlineData(5, true)]
    [InlineData(6, true)]
    [InlineData(7, true)]
    [InlineData(8, true)]
    public void Skills_reach_the_monsters(int id, bool hurts)
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        Battle.LevelData!.MoveSpeed = 0.2f;
        for (var x = -2f; x <= 2; x++)
            for (var z = 6f; z < 9; z++)
                Battle.AddMonster("stomper", 1, new Vector3(x, 1, z), isBoss: false);
        var monsters = Battle.MonsterList.ToList();
        Scene.Create(Battle.GetSkill(id)!, Tower_DropManager.Instance.Object);
        game.Run(3);
        Assert.Equal(hurts, monsters.Exists(static monster => monster.Data.HP < monster.Data.MaxHP));
        Assert.Equal(id is 3, monsters.Exists(static monster => monster.GetBuffType(Tower_BuffType.MoveSpeedDown) != null));
        Assert.Equal(id > 4 && id != 6 ? 1 : 0, Battle.SummonObjectList.Count);
        game.Run(6);
        Assert.DoesNotContain(Battle.MonsterList, static monster => monster.BuffList.Count > 0);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    public void The_upgrade_for_harder_hits_counts_for_each_tower(int level)
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        Battle.LevelData!.MonsterCount = 0;
        Assert.Equal(2 * HitWith(1), HitWith(2));

        int HitWith(float strength)
        {
            Battle.RemoveAllMonster();
            Battle.AddMonster("stomper", 500, new Vector3(0, 1, 7), isBoss: false);
            Battle.AddTower(level - 1, level, 0);
            var (tower, monster) = (Battle.TowerList[0], Battle.MonsterList[0].Data);
            (tower.AtkDamage, tower.Data.Crit) = (strength, -1);
            for (var frame = 0; frame < 300 && monster.HP == monster.MaxHP; frame++)
                game.RunFrames();
            var hit = monster.MaxHP - monster.HP;
            Assert.True(hit > 0);
            Battle.RemoveTower(tower);
            game.Run(2.5f); // until no shot is left
            return hit;
        }
    }

    [Fact]
    public void The_gold_of_a_beaten_monster_is_kept_even_if_the_battle_is_lost_at_once()
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        var (kept, before) = ("", Settings.Gold);
        TowerMergeEnter.Instance.SendDataCallBack = text => kept = text;
        Battle.AddMonster("stomper", 1, new Vector3(0, 1, 7), isBoss: false);
        Battle.AddMonster("stomper", 1, new Vector3(1, 1, 7), isBoss: false);
        Battle.MonsterList[0].Despawn();
        Battle.BattleOver(Battle.MonsterList[0]);
        Assert.Equal(before + Battle.LevelData!.Gold, Json.Read<Tower_SaveData>(kept)!.Gold);
    }

    [Fact]
    public void A_quiet_field_allocates_nothing()
    {
        using var game = Play<TowerMergeEnter>(level: 2);
        Battle.AddTower(0, 1, 0);
        game.Run(1);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    private static void Begin(PlayedLevel game)
    {
        if (Time.Scale == 0)
            game.Tap("btn_pause_close");
        game.RunFrames(2);
        Assert.Equal(1, Time.Scale);
    }

    private static void Act(PlayedLevel game)
    {
        if (Battle.MonsterList.Exists(static monster => monster.Transform.Position.Z < 7))
            foreach (var skill in (ReadOnlySpan<Button>)[UIBattle.Instance.btn_skill1, UIBattle.Instance.btn_skill2])
                if (skill.Object.Active)
                    game.Tap(skill.Object.Path);

        var pair = FindPair();
        if (pair is { } towers)
            game.Draw(PointOf(towers.A), PointOf(towers.B));
        else if (UIBattle.Instance.btn_buy.Object.Active && Settings.Gold >= Settings.BuyTowerGoldCost * (Settings.BuyCount + 1) && Tower_GridManager.Instance.GetEmptyGrid(-1) != null)
            game.Tap("btn_buy");
    }

    private static (Tower_BaseTower A, Tower_BaseTower B)? FindPair()
    {
        foreach (var a in Battle.TowerList)
            foreach (var b in Battle.TowerList)
                if (Tower_Input.CanMerge(a, b))
                    return (a, b);
        return null;
    }

    private static Vector2 PointOf(int place) => PlayedLevel.PointOf(Tower_GridManager.Instance.GridList[place].Pos + new Vector3(0, 0.6f, 0));

    private static Vector2 PointOf(Tower_BaseTower tower) => PlayedLevel.PointOf(tower.Transform.Position + new Vector3(0, 0.7f, 0)); // where nobody in front hides it
}
