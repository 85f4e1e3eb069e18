using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>What the player casts: a copy of its template does its work as soon as it starts. Upgrades have only the numbers.</summary>
public class Tower_BaseSkill : Component
{
    public Tower_SkillConfig SkillConfig = new();

    private protected static Tower_BattleManager Battle => Tower_BattleManager.Instance;
}

/// <summary>All towers get its buffs.</summary>
public sealed class Tower_Skill1 : Tower_BaseSkill
{
    protected override void OnStart()
    {
        foreach (var tower in Battle.TowerList)
        {
            tower.UseSkill(Tower_SkillUseFromType.Tower, Tower_ActiveType.PlayerClickUse, SkillConfig, tower);
            if (SkillConfig.HitRes != null)
                Tower_EffectManager.PlayEffectByPos(tower.HitPoint, SkillConfig.HitRes);
        }

        Object.Destroy();
    }
}

/// <summary>Bombs fall, one after the other.</summary>
public sealed class Tower_Skill2 : Tower_BaseSkill
{
    private const float Pause = 0.5f;
    private const float FallTime = 0.5f;
    private const float Ground = 1.01f;
    private const float LifeTime = 5;

    public List<SceneObject> BoomGOList = [];

    /// <summary>What is seen where each of them lands.</summary>
    public List<SceneObject> HitGOList = [];

    protected override void OnStart()
    {
        for (var i = 0; i < BoomGOList.Count; i++)
        {
            var (bomb, blast) = (BoomGOList[i], HitGOList[i]);
            bomb.Transform.MoveYTo(Ground, FallTime).Ease(Ease.InQuad).Delay(i * Pause).OnComplete(() => Land(bomb, blast));
        }

        Object.Destroy(LifeTime);
    }

    private void Land(SceneObject bomb, SceneObject blast)
    {
        bomb.Active = false;
        blast.Transform.Position = bomb.Transform.Position;
        blast.Active = true;
        Battle.WorldCamera.Shake(0.12f);
        for (var i = Battle.MonsterList.Count - 1; i >= 0; i--)
        {
            var monster = Battle.MonsterList[i];
            if (Vector3.Distance(monster.Transform.Position, bomb.Transform.Position) <= SkillConfig.Number)
                monster.Damage((int)(SkillConfig.DamageScale * monster.Data.MaxHP));
        }
    }
}

/// <summary>Reaches all monsters that have come near.</summary>
public class Tower_Skill3 : Tower_BaseSkill
{
    protected override void OnStart()
    {
        for (var i = Battle.MonsterList.Count - 1; i >= 0; i--)
        {
            var monster = Battle.MonsterList[i];
            if (monster.Transform.Position.Z > SkillConfig.Number)
                continue;

            monster.UseSkill(Tower_SkillUseFromType.Monster, Tower_ActiveType.None, SkillConfig, monster);
            if (SkillConfig.HitRes != null)
                Tower_EffectManager.PlayEffect(monster, SkillConfig.HitRes);
        }

        Object.Destroy();
    }
}

public sealed class Tower_Skill4 : Tower_Skill3;
