/*
 * Holds the plain values that a battle field, its entities and their behaviour hand to each other:
 * places, contexts, skill parameters and results, table rows and enums. There is hardly any logic
 * besides the distance between two places. An unset field or a fresh struct is all zeros, so it
 * reads as the enum member numbered 0, such as ALIVE, SRS_OK or enFound; whoever reads such a
 * value has to know whether it was ever set.
 */
namespace BattleInterface;

/// <summary>What means "none" or "not known" on a battle field.</summary>
public static class DGlobalGame
{
    /// <summary>
    /// Being the largest int, it also loses each test of the form "distance &lt;= range", which is
    /// how the target search shuts out an entity that has no place.
    /// </summary>
    public const int invalid_int_value = int.MaxValue;
    public const uint invalid_uid = 0;
    public const int effect_param_max = 8;
    public const int invalid_level = int.MaxValue;
    public const int invalid_agentid = -1;
    public const int invalid_obstacleid = -1;

    public static int INVALID_INT_VALUE => invalid_int_value;

    public static uint INVALID_UID => invalid_uid;
}

/// <summary>A place on the field.</summary>
public record struct Vector2(int x, int y)
{
    public static readonly Vector2 ZERO;

    /// <summary>
    /// Swapped coordinates collide: (3, 5) and (5, 3) both give 6. That costs only speed in a hash
    /// table, as equality still compares x and y.
    /// </summary>
    public override readonly int GetHashCode() => x.GetHashCode() ^ y.GetHashCode();

    public override readonly string ToString() => $"({x}, {y})";

    /// <summary>Without its fraction.</summary>
    public readonly int DistanceTo(Vector2 other)
    {
        // The conversion to double comes before the subtraction, so coordinates far apart don't
        // overflow. From (0, 0) to (3, 4) is 5, and to (1, 1) is 1, cut from 1.41.
        var (dx, dy) = ((double)x - other.x, (double)y - other.y);
        return (int)Math.Sqrt((dx * dx) + (dy * dy));
    }
}

/// <summary>
/// What an entity is made from. CampID decides afterwards who is friend and who is foe, so a called
/// monster has to get that of its owner.
/// </summary>
public sealed class CreateEntityContext
{
    /// <summary>The number of its row among the monsters.</summary>
    public uint EntityID;
    public Vector2 Position;
    public uint Angle;
    public uint CampID;
    public uint MasterID;
    public uint FieldNo;
}

public sealed class EntityDieEventContext : IEventContext
{
    public uint MurdererSid;

    public BattleEventType GetEventType() => BattleEventType.EntityDie;
}

/// <summary>Something that a battle tells the outside.</summary>
public class ReportContext
{
}

/// <summary>An entity says something.</summary>
public sealed class PopoTalkReportContext : ReportContext
{
    public uint PopoID;
    public uint MasterID;
}

public sealed class SkillProp
{
    /// <summary>What it may hit, in the bits of <see cref="ExternalHelper.GetSkillTargetType"/>.</summary>
    public int SearchType;
    /// <summary>
    /// Cut to a whole number before a search, so 2.9 reaches as far as 2.
    /// </summary>
    public double AttackRange;

    /// <summary>How many monsters it calls.</summary>
    public int MonsterNumber;
}

/// <summary>
/// Both arrays are null in a default value; whoever fills one has to make them first.
/// </summary>
public struct SkillParameters
{
    public uint AttackerID;
    public uint[] Victims;
    public Vector2[] points;
}

/// <summary>
/// A default value reads as a success with no stiff time. Only SRS_OK together with a StiffTime
/// above 0 means that the attacker is still busy.
/// </summary>
public struct SkillResult
{
    public SkillResultStatus status;
    public int CD;

    /// <summary>How long the attacker can do nothing else.</summary>
    public int StiffTime;
}

/// <summary>A row of the table of monsters.</summary>
public sealed class cfg_Monster
{
    public int id;
    public string name = "";
    /// <summary>
    /// Together with groupLevel it leads to the same sort of monster at another strength, through
    /// Monster_1.
    /// </summary>
    public int groupId;
    public int groupLevel;
    public uint[]? skill;

    /// <summary>The tree that it follows; "" if it does nothing by itself.</summary>
    public string btreeName = "";
}

public enum ENTITYPROP
{
    prop_id = 0,
    prop_model = 1,
    prop_class = 2,
    prop_special_class = 3,

    /// <summary>1 walks, 2 flies.</summary>
    prop_move = 4,
    prop_hp = 5,
    prop_max_hp = 6,
    prop_max_hp_base = 7,
    prop_attack = 8,
    prop_attack_base = 9,
    prop_build_attack = 10,
    prop_build_attack_base = 11,
    prop_speed = 12,
    prop_speed_base = 13,
    prop_eyeshot = 14,
    prop_attack_speed = 15,
    prop_attack_speed_base = 16,
    prop_born = 17,
    prop_life = 18,
    prop_can_choose = 19,
    prop_population = 20,
    prop_collisionRadius = 21,
    prop_starttime = 22,
    prop_visibility = 23,

    /// <summary>Who has called it.</summary>
    prop_callsid = 24,
    prop_defenseType = 25,
    prop_filterType = 26,
    prop_barrierType = 27,
    prop_barrierWidth = 28,
    prop_barrierHeight = 29,
    /// <summary>
    /// One more than the last property, so a new one at the end has to push it up.
    /// </summary>
    prop_max = 30,
}

/// <summary>
/// Bits, so that a search can ask for several: Building | Base is 6. They are not the bits of
/// GetSkillTargetType, where a decoration is 4 and not 8.
/// </summary>
[Flags]
public enum EntityClass
{
    Creature = 1,
    Building = 2,
    Base = 4,
    Decorate = 8,
}

public enum EnEntityState
{
    ALIVE = 0,
    DEAD = 1,
    MAX = 2,
}

public enum BattleEventType
{
    None = 0,
    CreateEntity = 1,
    UseCard = 2,
    EntityDie = 3,
    Damage = 4,
    Cure = 5,
    BattleOver = 6,
    EventType_AddBuff = 7,
    UseSkill = 8,
    Move = 9,
    DamagePre = 10,
    CardUseUp = 11,
    FlagDead = 12,
    EntityPosChange = 13,
    PlayerGameOver = 14,
    EntityFakeDie = 15,
    EntityFakeBorn = 16,
    DamageSrc = 17,
    SpeedModify = 18,
    SuckDamage = 19,
    DamagePrePre = 20,
    BattleSpeedUp = 21,
    EntityMurder = 22,
}

public enum EnEventSourceType
{
    UNKNOW = 0,
    ENTITY = 1,
    CARD = 2,
    SYSTEM = 3,
    MAX = 4,
}

public enum SkillResultStatus
{
    SRS_OK = 0,
    SRS_TOO_FAR = 1,
    SRS_ABNORMAL = 2,
    SRS_MISS = 3,
    SRS_TARGET_NOEXIST = 4,
    SRS_TARGET_INVALID = 5,
    SRS_POSITON_INVALID = 6,
    SRS_ATTACKER_NOEXIST = 7,
}

/// <summary>
/// Decides how a target's priority changes when a monster sets out for it: enFound clears its
/// record, and the others set or lower it.
/// </summary>
public enum FindPathResult
{
    enFound = 0,
    enNotFound = 1,
    enPartical = 2,
    enError = 3,
}

public enum EnBuffAddType
{
    EntitySkill = 1,
    CardSkill = 2,
}

public enum EnBuffParamFlag
{
    BuffID = 1,
    BuffIDAndLv = 2,
}

/// <summary>
/// Max gives the length of the counter array, so a new kind goes before it and Max moves up.
/// </summary>
public enum EnCounterType
{
    Min = 0,
    MonsterID4 = 1,
    Max = 2,
}
