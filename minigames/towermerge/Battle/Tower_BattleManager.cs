using System.Numerics;
using Engine;
using Vesk;
using Vesk.MiniGameBase;

namespace TowerMerge;

public enum Tower_BattleState { None, Battling, GameOver }

/// <summary>Runs the battle: who stands and walks on the field, the waves, the rewards, and who has won.</summary>
public sealed class Tower_BattleManager : OneInLevel<Tower_BattleManager>
{
    private const float FirstWave = 0.2f;
    private const float BossPause = 1;
    private const float DropPause = 1; // what has popped out lies for a while
    private const int Salvos = 4; // until the result is shown
    private const float SalvoPause = 1;
    private const int AttackSpeedUpgrade = 9;
    private const int AttackDamageUpgrade = 10;
    private const int GoldUpgrade = 11;

    private static readonly Vector3 bossPlace = new(0, 1.01f, 10);

    /// <summary>By tower level, from 1.</summary>
    public List<SceneObject> TowerResList = [];

    public List<SceneObject> MonsterResList = [];
    public List<SceneObject> BossResList = [];

    /// <summary>Each has a <see cref="Tower_BaseSkill"/>. The last three are the upgrades.</summary>
    public List<SceneObject> SkillResList = [];

    /// <summary>What the towers shoot when the battle is won.</summary>
    public SceneObject? WinRes;

    public Camera WorldCamera = null!;

    private readonly List<Transform> freePoints = [];
    private readonly object waves = new(); // the name of what a level has planned
    private float lastBornTime;
    private int removeMonsterCount;

    public Tower_BattleState State { get; private set; }
    public List<Tower_BaseTower> TowerList { get; } = [];
    public List<Tower_BaseMonster> MonsterList { get; } = [];
    public List<SceneObject> SummonObjectList { get; } = [];

    /// <summary>How many monsters of the level have come, or are about to.</summary>
    public int HasCreateMonsterCount { get; private set; }

    /// <summary>The level that is played.</summary>
    public Tower_LevelConfig? LevelData { get; private set; }

    internal PoolMgr Pool { get; private set; } = null!;

    private static Tower_Setting Settings => Tower_Setting.Instance;

    public void StartLevel()
    {
        Tweens.Kill(waves);
        RemoveAllMonster();
        clearSummonObject();
        LevelData = Settings.GetLevelData(Settings.LevelIndex);
        if (LevelData == null)
            return;

        State = Tower_BattleState.Battling;
        (HasCreateMonsterCount, removeMonsterCount) = (0, 0);
        if (HasMonsters(LevelData))
            CreateMonster(FirstWave);
        else
            Plan(0, TowerMergeEnter.Instance.Fail);
    }

    /// <param name="index">Which template.</param>
    /// <param name="posIndex">Which place; below 0, the first free one.</param>
    /// <returns>False if there is no place.</returns>
    public bool AddTower(int index, int lv, int posIndex)
    {
        var cell = Tower_GridManager.Instance.GetEmptyGrid(posIndex);
        var place = cell != null ? cell.Pos + new Vector3(0, 0.3f, 0) : default;
        var tower = cell != null ? Pool.Spawn<Tower_BaseTower>(TowerResList[Math.Min(index, TowerResList.Count - 1)].Name, place) : null;
        if (tower == null)
            return false;

        tower.TempData.Level = lv;
        tower.PosIndex = cell!.Index;
        tower.Init(tower.TempData);
        TowerList.Add(tower);
        cell.Tower = tower;
        PopUp(tower.Transform);
        return true;
    }

    public void RemoveTower(Tower_BaseTower tower)
    {
        if (!TowerList.Remove(tower))
            return;

        Tower_GridManager.Instance.RemoveTower(tower);
        tower.Despawn();
    }

    public void AddMonster(string res, int lv, Vector3 pos, bool isBoss)
    {
        var monster = Pool.Spawn<Tower_BaseMonster>(res, pos);
        if (monster == null)
        {
            Log.Error($"There is no monster \"{res}\".");
            return;
        }

        monster.TempData.Level = lv;
        monster.TempData.IsBoss = isBoss;
        monster.Init(monster.TempData);
        MonsterList.Add(monster);
        monster.Move();
    }

    /// <summary>A monster has died.</summary>
    public void RemoveMonster(Tower_BaseMonster monster)
    {
        MonsterList.Remove(monster);
        if (State != Tower_BattleState.Battling || LevelData == null)
            return;

        var place = monster.Transform.Position;
        if (TowerMergeEnter.Instance.State() == GAME_STATE.PLAYING)
            dropGoldHandle(place);
        if (monster.Data.IsBoss)
        {
            Win(place);
            return;
        }

        removeMonsterCount++;
        UIBattle.Instance.SetSlider((float)removeMonsterCount / LevelData.MonsterCount);
        if (removeMonsterCount != LevelData.MonsterCount)
            return;

        if (LevelData.Boss.Length == 0)
            Win(place);
        else
            Plan(BossPause, () => AddMonster(LevelData.Boss, LevelData.Lv, bossPlace, isBoss: true));
    }

    /// <summary>A monster has come through.</summary>
    public void BattleOver(Tower_BaseMonster winner)
    {
        if (State != Tower_BattleState.Battling)
            return;

        State = Tower_BattleState.GameOver;
        Tweens.Kill(waves);
        foreach (var monster in MonsterList)
            if (monster.Data.HP > 0)
                monster.Stop(monster == winner ? Tower_AniType.Skill : Tower_AniType.Idle);
        foreach (var tower in TowerList)
            tower.GiveUp();
        Tower_AudioManager.Instance.Play("Level_failed");
        clearSummonObject();
        UIBattle.Instance.ShowPauseView(isWin: false, firstEnter: false);
    }

    public void RemoveAllMonster()
    {
        for (var i = MonsterList.Count - 1; i >= 0; i--)
            MonsterList[i].DespawnNotRemove();
        MonsterList.Clear();
    }

    public void UpdateTowerAttr()
    {
        foreach (var tower in TowerList)
            Strengthen(tower);
    }

    public SceneObject? GetSkill(int id)
    {
        foreach (var skill in SkillResList)
            if (skill.Get<Tower_BaseSkill>().SkillConfig.ID == id)
                return skill;
        return null;
    }

    public Tower_SkillConfig? GetSkillData(int id)
    {
        var skill = GetSkill(id);
        return skill != null ? skill.Get<Tower_BaseSkill>().SkillConfig : null;
    }

    public void dropGoldHandle(Vector3 pos, Action? callBack = null)
    {
        Settings.Gold += (int)(BonusOf(GoldUpgrade) * LevelData!.Gold); // the coins only show it, and may not arrive before the battle is lost
        Drop(new Tower_DropItemData { Type = Towre_DropType.Gold }, pos, () =>
        {
            UIBattle.Instance.UpdateGoldGem();
            callBack?.Invoke();
        });
    }

    public void dropGemHandle(Vector3 pos, Action? callBack = null)
    {
        var amount = LevelData!.Gem;
        Drop(new Tower_DropItemData { Type = Towre_DropType.Gem, ShowCount = new Vector2(10, 15) }, pos, () =>
        {
            Settings.Gem += amount;
            UIBattle.Instance.UpdateGoldGem();
            callBack?.Invoke();
        });
    }

    public void clearSummonObject()
    {
        foreach (var summoned in SummonObjectList)
            Pool.Despawn(summoned);
        SummonObjectList.Clear();
    }

    public void RemoveSummonObject(SceneObject go)
    {
        if (SummonObjectList.Remove(go))
            Pool.Despawn(go);
    }

    /// <summary>Gives a unit what the upgrades bring.</summary>
    internal void Strengthen(Tower_BaseUnit unit) => (unit.AtkSpeed, unit.AtkDamage) = (BonusOf(AttackSpeedUpgrade), BonusOf(AttackDamageUpgrade));

    protected override void OnCreate()
    {
        base.OnCreate();
        Pool = new PoolMgr(Object);
        Layers.Collisions3D[Layers.Find("L13"), Layers.Find("L14")] = false; // towers don't stop shots
    }

    protected override void OnStart()
    {
        foreach (var tower in TowerResList)
        {
            Pool.AddRes(tower, 15, 50);
            var shooter = tower.Get<Tower_BaseTower>();
            Pool.AddRes(shooter.BulletRes, 10, 100);
            Pool.AddRes(shooter.DeadRes, 10, 100);
            if (shooter.BulletRes != null)
                Pool.AddRes(shooter.BulletRes.Get<Tower_BaseBullet>().BulletHitRes, 10, 100);
        }

        foreach (var monster in MonsterResList.Concat(BossResList))
        {
            Pool.AddRes(monster, 10, 100);
            Pool.AddRes(monster.Get<Tower_BaseUnit>().DeadRes, 10, 100);
        }

        foreach (var skill in SkillResList)
        {
            var config = skill.Get<Tower_BaseSkill>().SkillConfig;
            Pool.AddRes(config.ShowRes, 15, 50);
            Pool.AddRes(config.HitRes, 15, 50);
            foreach (var buff in config.BuffList)
                Pool.AddRes(buff.ShowRes, 15, 50);
        }

        Pool.AddRes(WinRes, 4, 50);
        foreach (var saved in Settings.SaveData?.TowerData ?? [])
            AddTower((saved.Lv - 1) % TowerResList.Count, saved.Lv, saved.PosIndex);
    }

    private static void PopUp(Transform tower)
    {
        var size = tower.LocalScale;
        tower.LocalScale = size with { Y = size.Y * 0.2f };
        tower.ScaleTo(size, 0.3f).Ease(Ease.OutBack);
    }

    /// <summary>Leaves out those that don't exist, since a level that waits for them never ends.</summary>
    private bool HasMonsters(Tower_LevelConfig level)
    {
        level.MonsterList.RemoveAll(IsUnknown);
        if (level.Boss.Length > 0 && IsUnknown(level.Boss))
            level.Boss = "";
        return level.MonsterList.Count > 0;
    }

    private bool IsUnknown(string monster)
    {
        if (Pool.Has(monster))
            return false;

        Log.Error($"There is no monster \"{monster}\" for level {LevelData!.ID}.");
        return true;
    }

    private void CreateMonster(float delay)
    {
        if (HasCreateMonsterCount < LevelData!.MonsterCount)
            Plan(delay, SendWave);
    }

    private void SendWave()
    {
        freePoints.Clear();
        freePoints.AddRange(Tower_GridManager.Instance.MonsterBornPosList);
        var (least, most) = ((int)Settings.CreateMonsterCount.X, (int)Settings.CreateMonsterCount.Y);
        var wave = Math.Min(Math.Min(Chance.Range(least, most), LevelData!.MonsterCount - HasCreateMonsterCount), freePoints.Count);
        HasCreateMonsterCount += wave;
        var left = wave;
        for (var i = 0; i < wave; i++)
        {
            var index = Chance.Range(0, freePoints.Count);
            var point = freePoints[index].Position;
            freePoints.RemoveAt(index);

            var delay = Chance.Range(Settings.CreateMonsterSpaceTime.X, Settings.CreateMonsterSpaceTime.Y);
            if (MathF.Abs(lastBornTime - delay) < 1)
                delay += least * 0.5f;
            lastBornTime = delay;
            Plan(delay, () =>
            {
                var names = LevelData!.MonsterList;
                AddMonster(names[Chance.Range(0, names.Count)], LevelData.Lv, point, isBoss: false);
                if (--left == 0)
                    CreateMonster(0);
            });
        }
    }

    private void Win(Vector3 place)
    {
        State = Tower_BattleState.None;
        UIBattle.Instance.btn_buy.Object.Active = false; // there is nobody left to buy towers against
        for (var i = 0; i < Salvos; i++)
            Plan(i * SalvoPause, Salute);
        dropGemHandle(place, () =>
        {
            clearSummonObject();
            UIBattle.Instance.ShowPauseView(isWin: true, firstEnter: false);
        });
    }

    private void Salute()
    {
        foreach (var tower in TowerList)
            Tower_EffectManager.PlayEffectByPos(tower.HitPoint, WinRes);
    }

    private float BonusOf(int upgrade) => ((GetSkillData(upgrade)?.DamageScale ?? 0) * Settings.GetOutSkillLv(upgrade) / 100) + 1;

    private void Drop(Tower_DropItemData item, Vector3 place, Action credit)
    {
        var drops = Tower_DropManager.Instance;
        var dropped = drops.CreateDropItem(item, place);
        Plan(DropPause, () => drops.FlyDropItem(dropped, credit));
    }

    private void Plan(float seconds, Action step) => Tweens.CallLater(seconds, step).For(this).Id(waves);
}
