/*
 * Holds the state of one animal and the parts that act for it. Field calls Begin once the animal
 * is registered, then Step in each frame: the behaviour decides, and Legs carries out the walk.
 * Abilities checks a skill's target and reach, then passes the harm to Take, which lowers the hp
 * and reports hurt or death to the field. Clip, ClipFrame, Place and Looks are what a viewer can
 * read. Lengths are whole numbers, so small steps need care with rounding.
 */
using BattleInterface;

namespace Showcase.Pasture;

/// <summary>One of those on the field, with all that he can do.</summary>
public sealed class Animal : IEntity, IMapUnit
{
    private const int DeathMs = 900;

    private readonly Field field;
    private readonly uint sid;
    private readonly CreateEntityContext context;
    private readonly int[] props = new int[(int)ENTITYPROP.prop_max];
    /// <summary>
    /// The index is the ID of the part, 1 to 4; 0 stays empty.
    /// </summary>
    private readonly IEntityPart?[] parts = new IEntityPart?[5];
    private int deadMs;

    internal Animal(Field field, uint sid, CreateEntityContext context, Kind kind)
    {
        (this.field, this.sid, this.context, Kind, Place) = (field, sid, context, kind, context.Position);
        props[(int)ENTITYPROP.prop_id] = kind.Scheme.id;
        props[(int)ENTITYPROP.prop_class] = (int)kind.Class;
        props[(int)ENTITYPROP.prop_hp] = props[(int)ENTITYPROP.prop_max_hp] = kind.Life;
        props[(int)ENTITYPROP.prop_eyeshot] = kind.Eyeshot;
        props[(int)ENTITYPROP.prop_move] = kind.Speed > 0 ? 1 : 0;
    }

    /// <summary>What it does right now, as the name of a clip, and since which frame.</summary>
    public string Clip { get; private set; } = "idle";

    public uint ClipFrame { get; private set; }

    public Vector2 Place { get; set; }

    public Vector2 Looks { get; internal set; }

    /// <summary>
    /// A dead one stays for 28 steps, as 27 * 33 = 891 is still below 900. Field and Ground go by
    /// this when they let go of it.
    /// </summary>
    public bool IsGone => deadMs >= DeathMs;

    public Kind Kind { get; }

    /// <summary>
    /// All the parts are in their slots before the first Create, because the behaviour in slot 1
    /// comes first and can then find the others by GetPart.
    /// </summary>
    internal void Begin(IAIPart? behaviour)
    {
        parts[2] = new Moods();
        parts[3] = new Abilities(field, this);
        parts[4] = new Legs(field, this);
        parts[1] = behaviour;
        foreach (var part in parts)
            part?.Create(this);
    }

    internal void Step()
    {
        if (GetEntityState() == EnEntityState.DEAD)
        {
            deadMs += Field.FrameMs;
            if (IsGone)
                parts[1]?.Destroy();
            return;
        }

        // The behaviour goes before the legs, so that a goal it sets is walked to in the same
        // frame.
        parts[1]?.OnUpdate();
        parts[4]?.OnUpdate();
    }

    internal void Show(string clip)
    {
        // A clip that goes on keeps its first frame. An attack starts anew with each blow, even
        // straight after another.
        if (clip == Clip && clip != "attack")
            return;

        (Clip, ClipFrame) = (clip, field.GetCurFrameNo());
    }

    /// <param name="harm">Below 0, it does good.</param>
    internal void Take(int harm, uint from)
    {
        // Without this a second blow would bury it twice, and two would come back.
        if (GetEntityState() == EnEntityState.DEAD)
            return;

        // Harm of -20 at 90 of 100 ends at 100, not 110; harm beyond what is left ends at 0.
        props[(int)ENTITYPROP.prop_hp] = Math.Clamp(props[(int)ENTITYPROP.prop_hp] - harm, 0, Kind.Life);
        if (GetEntityState() == EnEntityState.DEAD)
        {
            Show("die");
            field.Bury(this, from);
        }
        else if (harm > 0)
        {
            field.Hurt(this);
        }
    }

    public uint GetSID() => sid;
    public IEntityPart? GetPart(int nID) => parts[nID];
    public void SetPropValue(ENTITYPROP nType, int nValue) => props[(int)nType] = nValue;
    public int GetPropValue(ENTITYPROP nType) => props[(int)nType];
    public IMapUnit GetMapUnit() => this;
    public IBattleField GetBattleField() => field;
    public cfg_Monster GetMonsterScheme() => Kind.Scheme;
    public uint GetMasterID() => sid;
    public CreateEntityContext GetCreateEntityContext() => context;
    /// <summary>
    /// Worked out from the hp each time, so there is no second state to keep in step.
    /// </summary>
    public EnEntityState GetEntityState() => props[(int)ENTITYPROP.prop_hp] > 0 ? EnEntityState.ALIVE : EnEntityState.DEAD;
    public bool IsCreature() => (Kind.Class & EntityClass.Creature) != 0;
    public bool IsBuilding() => (Kind.Class & EntityClass.Building) != 0;
    public bool IsBase() => (Kind.Class & EntityClass.Base) != 0;
    public int GetCollisionRadius() => 20;
    public uint GetCampID() => context.CampID;
    public bool IsDecorate() => (Kind.Class & EntityClass.Decorate) != 0;
    public bool IsFilter() => false;
    public Vector2 GetPosition() => Place;
    public IBattleMap GetBattleMap() => field.GetBattleMap();
    public IEntity GetEntity() => this;
}

internal abstract class Part(int id) : IEntityPart
{
    public int GetID() => id;

    public bool Create(IEntity pMaster) => true;

    public virtual void OnUpdate()
    {
    }

    public void Destroy()
    {
    }

    public void Restore()
    {
    }
}

/// <summary>Walks straight to a place.</summary>
internal sealed class Legs(Field field, Animal animal) : Part(4), IMovePart
{
    private const int Space = 34;

    private readonly List<IMapUnit> others = [];
    private Vector2? goal;

    /// <summary>
    /// The way is one straight line, so every goal counts as found, and a new one replaces the old.
    /// </summary>
    public void MoveToPos(Vector2 ptDestPos, ref FindPathResult enResult) => (goal, enResult) = (ptDestPos, FindPathResult.enFound);

    public Vector2 GetPoint(int nPointIdx) => goal ?? animal.Place;

    public int GetPointCount() => goal == null ? 0 : 1;

    public void StopMove()
    {
        // Goes on facing where it was heading.
        if (goal is { } place)
            animal.Looks = place;
        goal = null;
    }

    public override void OnUpdate()
    {
        if (goal is not { } place)
            return;

        // Speed 100 gives 3 a frame. Speed 30 would give 990 / 1000 = 0 and never arrive, hence
        // the 1.
        var step = Math.Max(1, animal.Kind.Speed * Field.FrameMs / 1000);
        var distance = animal.Place.DistanceTo(place);
        // Also keeps the divisions below from a distance of 0. It stops where it is, up to one
        // step short.
        if (distance <= step)
        {
            goal = null;
            animal.Show("idle");
            return;
        }

        // Nobody walks through others: who stands in the way pushes to the side.
        var (dx, dy) = ((double)(place.x - animal.Place.x) / distance, (double)(place.y - animal.Place.y) / distance);
        // The search appends to the list and judges by its length, so what was left from the last
        // frame must go.
        others.Clear();
        // The filter names those to leave out: all that are no creatures, and the walker itself.
        if (((Ground)field.GetBattleMap()).GetNearestUnit(animal.Place, Space, other => !other.IsCreature() || other == animal, others, 1))
        {
            var (x, y) = (animal.Place.x - others[0].GetPosition().x, animal.Place.y - others[0].GetPosition().y);
            // At least 1, for two on the very same spot.
            var apart = Math.Max(1, Math.Sqrt((x * x) + (y * y)));
            (dx, dy) = (dx + (x / apart * 0.8), dy + (y / apart * 0.8));
        }

        animal.Looks = place;
        // Somebody straight ahead turns a direction of (1, 0) into (0.2, 0): it slows down but
        // isn't thrown back. Keep holds the result inside the field, where Ground has squares.
        animal.Place = ((Ground)field.GetBattleMap()).Keep(new Vector2(animal.Place.x + (int)Math.Round(dx * step), animal.Place.y + (int)Math.Round(dy * step)));
        animal.Show("walk");
    }
}

internal sealed class Abilities(Field field, Animal animal) : Part(3), ISkillPart
{
    /// <summary>
    /// The first frame in which a skill can be used again; one never used has no entry and is
    /// ready.
    /// </summary>
    private readonly Dictionary<uint, uint> readyFrames = [];

    public bool CanUseSkill(uint uiSkillID) => field.GetCurFrameNo() >= readyFrames.GetValueOrDefault(uiSkillID);

    /// <summary>
    /// Does the whole skill at once and leaves the outcome in outResult. The pause isn't checked
    /// here, so ask CanUseSkill first. Victims needs an entry, and the skill ID must be a valid
    /// index.
    /// </summary>
    public object? UseSkill(uint uiSkillID, ref SkillParameters inParam, ref SkillResult outResult)
    {
        var skill = Kinds.Skills[uiSkillID];
        if (field.GetEntity(inParam.Victims[0]) is not Animal victim || victim.GetEntityState() != EnEntityState.ALIVE)
        {
            outResult.status = SkillResultStatus.SRS_TARGET_INVALID;
            return null;
        }

        outResult.status = animal.Place.DistanceTo(victim.Place) > skill.Reach ? SkillResultStatus.SRS_TOO_FAR : SkillResultStatus.SRS_OK;
        if (outResult.status != SkillResultStatus.SRS_OK)
            return null;

        (outResult.StiffTime, outResult.CD) = (skill.StiffMs, skill.PauseMs);
        // Whole frames, rounded down: a pause of 1000 ms is 30 frames.
        readyFrames[uiSkillID] = field.GetCurFrameNo() + (uint)(skill.PauseMs / Field.FrameMs);
        animal.Looks = victim.Place;
        animal.Show(skill.Clip);
        // Harm of 0 or less goes to the user itself and heals it, though a living victim in reach
        // is still needed.
        if (skill.Harm > 0)
            victim.Take(skill.Harm, animal.GetSID());
        else
            animal.Take(skill.Harm, 0); // it rests
        for (var i = 0; i < skill.Prop.MonsterNumber; i++)
            Call(i);
        return null;
    }

    /// <summary>
    /// The first stands 50 to the left of the caller, any other 50 to the right.
    /// </summary>
    private void Call(int number)
    {
        var called = field.Add(Kinds.Blob, animal.GetCampID(), animal.Place.x, animal.Place.y);
        called.Place = ((Ground)field.GetBattleMap()).Keep(new Vector2(animal.Place.x + (number == 0 ? -50 : 50), animal.Place.y));
        // A caller's ID other than 0 keeps Bury from bringing this one back.
        called.SetPropValue(ENTITYPROP.prop_callsid, (int)animal.GetSID());
        (animal.GetPart(1) as IAIPart)?.AddCallMonster(animal.GetSID(), called.GetSID(), 1);
    }
}

/// <summary>Buffs without any effect but that trees can ask for them.</summary>
internal sealed class Moods() : Part(2), IBuffPart
{
    /// <summary>
    /// Only the ID counts: level, giver and time are ignored, and a buff stays until it is removed.
    /// </summary>
    private readonly HashSet<uint> buffs = [];

    public bool CanAdd(uint unBuffID, uint unBuffLevel, uint unUidAdd) => !buffs.Contains(unBuffID);

    public bool Add(uint unBuffID, uint unBuffLevel, uint unUidAdd, EnBuffAddType addType, uint unTime, float fAttenuator) => buffs.Add(unBuffID);

    public bool Remove(uint unBuffID, uint unBuffLevel, uint unUidRemove, EnBuffParamFlag enParamFlag) => buffs.Remove(unBuffID);

    public bool IsExist(uint unBuffID, uint unBuffLevel, uint unUidAdd) => buffs.Contains(unBuffID);
}
