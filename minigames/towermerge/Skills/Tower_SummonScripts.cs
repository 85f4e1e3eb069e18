using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>A helper on the field, or a part of one.</summary>
public abstract class Tower_SummonScript : Component
{
    [NotStored] public Tower_SkillConfig SkillConfig = new();

    private protected static List<Tower_BaseMonster> Monsters => Tower_BattleManager.Instance.MonsterList;

    private protected void Hurt(Tower_BaseMonster monster)
    {
        monster.AddBuffs(SkillConfig);
        var damage = (int)(SkillConfig.DamageScale * monster.Data.MaxHP);
        if (damage > 0)
            monster.Damage(damage, 0, 1);
    }

    private protected void HurtAround(Vector3 center, float range, bool showsHits)
    {
        for (var i = Monsters.Count - 1; i >= 0; i--)
        {
            var monster = Monsters[i];
            if (monster.Data.HP <= 0 || !monster.IsNear(center, range))
                continue;

            if (showsHits)
                Tower_EffectManager.PlayEffect(monster, SkillConfig.HitRes);
            Hurt(monster);
        }
    }
}

/// <summary>Strikes whenever its animation says so.</summary>
public sealed class Tower_Skill5Script : Tower_SummonScript
{
    public float DamgeRange = 2;

    /// <summary>An event of the clip.</summary>
    public void UseSkill() => HurtAround(Transform.Position, DamgeRange, showsHits: true);
}

/// <summary>A mine.</summary>
public sealed class Tower_Skill6Script : Tower_SummonScript
{
    private const float LookTime = 0.1f;

    public float Distance = 0.5f;
    public float DamgeRange = 2;

    private float time;

    protected override void OnEnable() => time = 0;

    protected override void OnUpdate()
    {
        time += Time.Step;
        if (time < LookTime)
            return;

        time = 0;
        foreach (var monster in Monsters)
        {
            if (monster.Data.HP <= 0 || !monster.IsNear(Transform.Position, Distance))
                continue;

            HurtAround(monster.Transform.Position, DamgeRange, showsHits: false);
            Tower_EffectManager.PlayEffectByPos(Transform.Position, SkillConfig.HitRes);
            Tower_BattleManager.Instance.RemoveSummonObject(Object);
            return;
        }
    }
}

/// <summary>Sweeps the path, from side to side.</summary>
public sealed class Tower_Skill7Script : Tower_SummonScript
{
    public float DamgeRange = 1;

    private readonly HashSet<Tower_BaseMonster> met = [];
    private Vector3[] places = [];

    internal void Begin(Vector3[] places)
    {
        this.places = places;
        met.Clear();
        Sweep(toLeft: true);
    }

    protected override void OnUpdate()
    {
        foreach (var monster in Monsters)
        {
            if (!monster.IsNear(Transform.Position, DamgeRange))
            {
                met.Remove(monster);
            }
            else if (monster.Data.HP > 0 && met.Add(monster))
            {
                Tower_EffectManager.PlayEffect(monster, SkillConfig.HitRes);
                Hurt(monster);
                return;
            }
        }
    }

    private void Sweep(bool toLeft)
    {
        var (start, end) = toLeft ? (places[0], places[2]) : (places[1], places[3]);
        var goal = start with { Z = Chance.Range(start.Z, end.Z) };
        var seconds = Vector3.Distance(Transform.Position, goal) / (places[1].X - places[0].X) * 2;
        Transform.MoveTo(goal, Math.Max(seconds, 0.1f)).Ease(Ease.Linear).OnComplete(() => Sweep(!toLeft));
    }
}

/// <summary>Has parts that hurt whoever they touch.</summary>
public sealed class Tower_Skill8Script : Tower_SummonScript
{
    public List<Tower_Skill8_1Script> Skill8_1List = [];
}

public sealed class Tower_Skill8_1Script : Tower_SummonScript
{
    private int frame;

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var monster = frame != Time.Frame ? Tower_BaseMonster.Of(other) : null;
        if (monster == null)
            return;

        frame = Time.Frame;
        Tower_EffectManager.PlayEffect(monster, SkillConfig.HitRes);
        Hurt(monster);
    }
}
