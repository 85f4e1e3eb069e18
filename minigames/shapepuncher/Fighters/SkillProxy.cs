using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>The boxer's great blows, and what is seen of his strength.</summary>
public sealed class SkillProxy : Component
{
    private const float Lift = 0.5f; // upwards, for each unit sideways
    private const float Stronger = 2; // than a punch

    public PlayerItemView Owner = null!;

    /// <summary>In the order of <see cref="DrawType"/>.</summary>
    public List<Skill> skillList = [];

    /// <summary>What his gloves leave behind when they are fast.</summary>
    public List<TrailRenderer> boxEffectList = [];

    /// <summary>Nothing hurts him.</summary>
    public SceneObject EffectStrong = null!;

    /// <summary>What he wears then.</summary>
    public Color matStrong = new(1, 0.78f, 0.17f);

    /// <summary>He is beaten.</summary>
    public SceneObject Stars = null!;

    /// <summary>It strikes all who are near.</summary>
    public void ShowSkill(Skill skill)
    {
        var shooter = skill.Ahead > 0 ? EnemyMgr.Instance.FindShooter(Owner.Body) : null;
        var center = shooter != null ? shooter.Body : Owner.Body + (Owner.controller.Facing * skill.Ahead);
        ParticleMgr.Instance.CreateParticle(skill.Effect, center with { Y = 0.12f }).Transform.LocalScale = new Vector3(skill.Reach * 2);
        EnemyMgr.Instance.ForEachNear(center, skill.Reach + 0.6f, enemy => Hit(enemy, center, skill));
    }

    public void ShowBoxEffect()
    {
        foreach (var trail in boxEffectList)
            trail.IsEmitting = true;
    }

    public void HideBoxEffect()
    {
        foreach (var trail in boxEffectList)
            trail.IsEmitting = false;
    }

    private void Hit(EnemyItemView enemy, Vector3 center, Skill skill)
    {
        var away = (enemy.Body - center) with { Y = 0 };
        away = skill.Ahead > 0 || away.Length() < 0.1f ? Owner.controller.Facing : Vector3.Normalize(away);
        EnemyMgr.Instance.ShowBlow(enemy.Body, "hit-hard");
        if (skill.IsFromBelow)
            enemy.BeShaken();
        enemy.BeHit(Owner, (int)MathF.Round(Owner.Damage * Stronger), (away * skill.Speed) + new Vector3(0, skill.Speed * Lift, 0), isGreat: true);
    }
}

/// <summary>One of the boxer's great blows.</summary>
public sealed class Skill
{
    /// <summary>The state of his movements.</summary>
    public string Movement = "";
    public ParticleType Effect;

    /// <summary>Seconds until it strikes, and until it is over.</summary>
    public float Delay = 0.3f;
    public float Duration = 0.9f;

    /// <summary>For how long he is dizzy after that: he only stands there, and blows hurt him again.</summary>
    public float Dizzy;
    public float Reach = 2.8f;

    /// <summary>How far before him its middle is. One that goes ahead also finds who stands beyond the ropes.</summary>
    public float Ahead;

    /// <summary>It shakes the ground: whoever has a shield drops it.</summary>
    public bool IsFromBelow;

    /// <summary>How fast it carries foes off.</summary>
    public float Speed = 10;
}
