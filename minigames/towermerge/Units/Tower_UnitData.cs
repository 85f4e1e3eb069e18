namespace TowerMerge;

// The numbers of these are stored in templates.

public enum Tower_AniType { None, Idle, Move, Hit, Attack, Skill, Dead }

public enum Tower_BuffType { None, LastDamage, AtkSpeedUp, MoveSpeedDown }

public enum Tower_BuffTargetType { Target, Self }

public enum Tower_SkillUseFromType { Tower, Bullet, Monster }

public enum Tower_ActiveType { None, BulletHit, MonsterAttack, PlayerClickUse }

public enum Tower_UnitType { Tower, Monster }

public enum Tower_TowerType { Type1, Type2 }

public enum Tower_MonsterType { Type1, Type2 }

public sealed class Tower_UnitData
{
    public int ID;
    public int UnitID;
    public int Type;
    public int SubType;
    public bool IsBoss;

    /// <summary>The name of a sprite.</summary>
    public string Icon = "";

    public int Level = 1;
    public int HP = 500;
    public int MaxHP = 500;
    public int Atk = 100;

    /// <summary>How many hits of ten thousand are critical.</summary>
    public float Crit = 2500;

    public float DamageScale = 1;

    /// <summary>Seconds from shot to shot.</summary>
    public float AttackCD = 2;

    public float AttackRange = 10;

    public void Copy(Tower_UnitData from)
    {
        (ID, UnitID, Type, SubType, IsBoss, Icon) = (from.ID, from.UnitID, from.Type, from.SubType, from.IsBoss, from.Icon);
        (Level, HP, MaxHP, Atk, Crit) = (from.Level, from.HP, from.MaxHP, from.Atk, from.Crit);
        (DamageScale, AttackCD, AttackRange) = (from.DamageScale, from.AttackCD, from.AttackRange);
    }
}
