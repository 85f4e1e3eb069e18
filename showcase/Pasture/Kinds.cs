/*
 * Builds the fixed tables of animals, things and skills that the field plays with. The constants
 * in Kinds are also the positions of the rows in All, and the numbers at the end of a row run from
 * 0 to 4, as the five entries of Skills do. New packs the numbers of a row into a cfg_Monster, so
 * that figures, speeds and behaviour trees stand in one place.
 */
using BattleInterface;

namespace Showcase.Pasture;

/// <summary>A kind of animal, or a thing on the field.</summary>
public sealed record Kind(string Figure, EntityClass Class, int Speed, int Life, int Eyeshot, cfg_Monster Scheme);

/// <summary>What an animal can do to another.</summary>
public sealed record Skill(SkillProp Prop, int Reach, int Harm, int StiffMs, int PauseMs, string Clip) : ISkill
{
    public SkillProp getSkillProp() => Prop;
}

public static class Kinds
{
    public const int Dog = 0;
    public const int Sheep = 1;
    public const int Monster = 2;
    public const int Ghost = 3;
    public const int Blob = 4;
    public const int Post = 5;
    public const int House = 6;

    /// <summary>
    /// These are bits to be joined with |: Foe and Creature together give 0x4301.
    /// </summary>
    private const int Self = 0x1000;
    private const int Friend = 0x2000;
    private const int Foe = 0x4000;
    private const int Creature = 0x301;
    private const int Building = 2;
    private const int Thing = 4;

    /// <summary>Bite, walk to a post, rest at home, throw, call.</summary>
    internal static readonly Skill[] Skills =
    [
        new(new SkillProp { SearchType = Foe | Creature, AttackRange = 60 }, 60, 14, 600, 0, "attack"),
        new(new SkillProp { SearchType = Friend | Thing, AttackRange = 3000 }, 50, 0, 400, 0, "idle"),
        new(new SkillProp { SearchType = Friend | Building, AttackRange = 3000 }, 90, -5, 300, 0, "sleep"),
        new(new SkillProp { SearchType = Foe | Creature, AttackRange = 260 }, 260, 10, 900, 0, "scare"),
        new(new SkillProp { SearchType = Self | Creature, AttackRange = 1, MonsterNumber = 2 }, 1, 0, 900, 7000, "scare"),
    ];

    /// <summary>
    /// Keep the rows in the order of the constants. Post and House have an empty figure, and
    /// Pasture draws nothing for them.
    /// </summary>
    internal static readonly Kind[] All =
    [
        New(Dog, "common/creatures/dog", EntityClass.Creature, 170, 120, 330, "dog", 0, 1, 2),
        New(Sheep, "common/creatures/sheep", EntityClass.Creature, 95, 60, 260, "sheep", 1, 2),
        New(Monster, "common/creatures/monster-fast", EntityClass.Creature, 110, 70, 300, "raider", 0),
        New(Ghost, "common/creatures/ghost", EntityClass.Creature, 75, 80, 380, "caller", 3, 4),
        New(Blob, "common/creatures/monster-small", EntityClass.Creature, 120, 25, 300, "raider", 0),
        New(Post, "", EntityClass.Decorate, 0, 1, 0, ""),
        New(House, "", EntityClass.Building | EntityClass.Base, 0, 1, 0, ""),
    ];

    /// <summary>
    /// The id serves as the group too, and the tree as the name. Monster and Blob share the tree
    /// "raider" and differ in figure, speed and life. A row without skills gets an empty array.
    /// </summary>
    private static Kind New(int id, string figure, EntityClass type, int speed, int life, int eyeshot, string tree, params uint[] skills) =>
        new(figure, type, speed, life, eyeshot, new cfg_Monster { id = id, name = tree, groupId = id, groupLevel = 1, skill = skills, btreeName = tree });
}
