/*
 * Finds targets for a monster's skills and uses the skills on them. Search picks a target and
 * stores its serial number under the skill; Use reads it, fires the skill, and in later frames
 * counts down the stiff time. If the target is too far away, Use walks towards it and forgets it,
 * so a new Search has to follow. The properties and the result of the last skill are shared by the
 * methods, and Create has to run before a skill can be found. TargetSearch does the looking, with
 * filters that read what Prepare has set.
 */
using BattleInterface;
using Engine;

namespace EntityAI;

/// <summary>How a monster fights: each of its skills has a target of its own.</summary>
public sealed class CAIActionSkill
{
    /// <summary>
    /// Skill to serial number of its target. 0 and a missing key both mean that there is none.
    /// </summary>
    private readonly Dictionary<uint, uint> m_dictTargetInfo = [];
    private readonly TargetSearch search = new();
    private uint[] m_arrSkillID = [];
    private IEntity? m_oMaster;
    private SkillData m_stSkillData = new();

    /// <summary>That of the skill for which a target was searched last.</summary>
    internal IEntity? Target => TargetOf(m_stSkillData.uiBackupSkillID);

    /// <summary>
    /// Use reports Success to the tree even when the skill didn't work, so this is where the tree
    /// learns why. Before the first use it is OK, because a fresh status is 0.
    /// </summary>
    internal EnSkillResult Result => m_stSkillData.stResult.status switch
    {
        SkillResultStatus.SRS_OK => EnSkillResult.OK,
        SkillResultStatus.SRS_TOO_FAR => EnSkillResult.TooFar,
        SkillResultStatus.SRS_TARGET_NOEXIST or SkillResultStatus.SRS_TARGET_INVALID => EnSkillResult.TargetInvalid,
        _ => EnSkillResult.Fail,
    };

    private IBattleField Field => m_oMaster!.GetBattleField();

    private IAIPart? Behaviour => m_oMaster!.GetPart(1) as IAIPart;

    internal void Create(IEntity master, uint[] skills) => (m_oMaster, m_arrSkillID, search.Master) = (master, skills, master);

    /// <summary>
    /// The skills and the master stay, so the monster can search again without another Create.
    /// </summary>
    internal void Clear()
    {
        m_dictTargetInfo.Clear();
        m_stSkillData = new SkillData();
    }

    /// <summary>
    /// While the last skill still holds the monster stiff, only that same skill passes, so its Use
    /// can go on counting down. The other skills have to wait.
    /// </summary>
    internal bool CanUse(int index) => TryGetSkill(index, out var skill) && m_oMaster!.GetPart(3) is ISkillPart part && part.CanUseSkill(skill)
        && (m_stSkillData.uiSkillID == DGlobalGame.invalid_int_value || m_stSkillData.uiSkillID == skill
            || m_stSkillData.stResult.status != SkillResultStatus.SRS_OK || m_stSkillData.stResult.StiffTime <= 0);

    internal BehaviorStatus Use(int index)
    {
        if (!TryGetSkill(index, out var skill))
            return BehaviorStatus.Failure;

        ref var result = ref m_stSkillData.stResult;
        // Still busy from an earlier call. With a stiff time of 100 and frames of 40, the call
        // that fires returns Running, the next two leave 60 and 20 and return Running, and the
        // fourth leaves -20 and returns Success. Only a call after that fires again.
        if (result.status == SkillResultStatus.SRS_OK && result.StiffTime >= 1)
        {
            result.StiffTime -= (int)Field.GetTimePerFrame();
            return result.StiffTime > 0 ? BehaviorStatus.Running : BehaviorStatus.Success;
        }

        // Nothing is searched here: without a living record from Search the skill fails.
        if (m_oMaster!.GetPart(3) is not ISkillPart part || !part.CanUseSkill(skill) || !LookUp(skill) || TargetOf(skill) is not { } target || target.GetMapUnit() is not { } unit)
            return BehaviorStatus.Failure;

        ref var parameters = ref m_stSkillData.stParam;
        (parameters.AttackerID, parameters.Victims[0], parameters.points[0]) = (m_oMaster.GetSID(), target.GetSID(), unit.GetPosition());
        var instance = part.UseSkill(skill, ref parameters, ref result);
        // This has to come before the return below, which ends every attempt that didn't succeed.
        if (result.status == SkillResultStatus.SRS_TOO_FAR)
            Approach(skill, target);
        if (result.status != SkillResultStatus.SRS_OK)
            return BehaviorStatus.Success; // trees ask how it went

        var monster = m_oMaster.GetMonsterScheme();
        Field.Log(0, $"[AI-UseSkill]: Use skill SUCC.  uiSkillID={skill}  TargetInfo:[sid={target.GetSID()}]  SelfInfo:[name={monster?.name}, id={monster?.id}  sid={m_oMaster.GetSID()}]", 2);
        if (m_oMaster.GetPart(4) is IMovePart move)
        {
            CAIActionMisc.Move(move, unit.GetPosition()); // so it looks there
            move.StopMove();
        }

        // Set only after a success, so that CanUse knows to which skill the stiff time belongs.
        m_stSkillData.uiSkillID = skill;
        if (instance != null)
            Field.GetDamageHandler()?.AddSkillInstance(instance, m_oMaster.GetSID(), skill);
        return result.StiffTime > 0 ? BehaviorStatus.Running : BehaviorStatus.Success;
    }

    /// <summary>Keeps a good target, or looks for another.</summary>
    internal bool Search(int index, EnAttackPriority priority)
    {
        if (!TryGetSkill(index, out var skill) || !LookUp(skill))
            return false;

        // From here on Target means this skill, even if nobody is found below.
        m_stSkillData.uiBackupSkillID = skill;
        var type = m_stSkillData.stProp.SearchType;
        var range = (int)m_stSkillData.stProp.AttackRange;
        var eyeshot = m_oMaster!.GetPropValue(ENTITYPROP.prop_eyeshot);
        var known = TargetOf(skill);
        // A dead or hidden target is dropped, so the search below reaches as far as the eyeshot
        // again.
        if (known != null && (known.GetEntityState() != EnEntityState.ALIVE || known.IsFilter()))
            known = null;
        // Without a priority a known target is kept at any distance; with one it has to meet the
        // wish within the attack range.
        if (known != null && (priority == EnAttackPriority.NONE || search.Meets(known, type, priority, range)))
            return true;

        // Whoever has a target already looks only within the attack range, so a mere wish doesn't
        // lure the monster away. Without one it looks as far as it can see.
        var found = known != null ? search.Find(type, priority, range, range) : search.Find(type, priority, eyeshot, range);
        // Nobody suits better, so the old target stays.
        if (found == 0 && known != null)
            found = known.GetSID();
        if (ExternalHelper.GetEntity(Field, found)?.GetEntityState() != EnEntityState.ALIVE)
            found = 0;
        // 0 is stored as well, or else Target would still give the one from before.
        m_dictTargetInfo[skill] = found;
        return found != 0;
    }

    internal void ForceSwitchTarget(IEntity target)
    {
        // A skill without a target stays without one, and so does one that may not hit the new
        // target keep its old one. Only values of existing keys change, which doesn't end the
        // enumeration.
        foreach (var (skill, old) in m_dictTargetInfo)
            if (old != 0 && LookUp(skill) && TargetSearch.Fits(m_oMaster!, target, m_stSkillData.stProp.SearchType))
                m_dictTargetInfo[skill] = target.GetSID();
    }

    internal bool IsLimitReached(int index, bool isOpen, int limit)
    {
        // A limit that is switched off is never reached, but an unknown skill or a missing
        // behaviour part counts as reached, so that nothing is called.
        if (!TryGetSkill(index, out var skill) || !isOpen)
            return false;
        if (!LookUp(skill) || Behaviour is not { } behaviour)
            return true;

        var (sid, more) = (m_oMaster!.GetSID(), m_stSkillData.stProp.MonsterNumber);
        var count = behaviour.GetCallMonsterNum(sid);
        Field.Log(0, $"uiCallOwnerSid = {sid} CallMonsterNum = {count} PrepareAddNum = {more} nLimitNum = {limit}", 3);
        // The monsters about to come are included. With 3 there and 2 to come, a limit of 5 is not
        // reached, but one of 4 is.
        return count + more > limit;
    }

    /// <summary>
    /// Null also when the number is known but its entity can't be found any more.
    /// </summary>
    private IEntity? TargetOf(uint skill) => m_dictTargetInfo.GetValueOrDefault(skill) is not 0 and var sid ? ExternalHelper.GetEntity(Field, sid) : null;

    private bool TryGetSkill(int index, out uint skill)
    {
        var isKnown = m_oMaster != null && index >= 0 && index < m_arrSkillID.Length;
        skill = isKnown ? m_arrSkillID[index] : 0;
        return isKnown;
    }

    /// <summary>
    /// On false the properties of the skill before are still there, so a caller must stop and not
    /// read them.
    /// </summary>
    private bool LookUp(uint skill)
    {
        if (Field.GetSkillManager()?.getSkill(skill)?.getSkillProp() is not { } found)
            return false;

        m_stSkillData.stProp = found;
        return true;
    }

    /// <summary>Goes to a target that is too far away. Whoever can't be reached is wanted less.</summary>
    private void Approach(uint skill, IEntity target)
    {
        var place = target.GetMapUnit()?.GetPosition() ?? Vector2.ZERO;
        // Forgotten even if the monster can't move, so the next Search chooses afresh and sees the
        // priorities set below.
        m_dictTargetInfo[skill] = 0;
        if (m_oMaster!.GetPart(4) is not IMovePart move)
            return;

        var path = CAIActionMisc.Move(move, place);
        Field.Log(0, $"[AI-MoveToPos]: ptDestPos={place}  Targetsid={target.GetSID()}  enResult = {path}  sid={m_oMaster.GetSID()} cur pos={m_oMaster.GetMapUnit()?.GetPosition()}", 2);
        if (Behaviour is not { } behaviour)
            return;

        var sid = target.GetSID();
        // A clear way removes the record. The first partial path only makes one, at the highest
        // value; each further one takes 1 off, as does enNotFound, and enError takes 100. The
        // subtraction is done in long and held at int.MinValue, so it can't wrap round to a high
        // priority.
        if (path == FindPathResult.enFound)
            behaviour.RemoveTargetPriority(sid);
        else if (path == FindPathResult.enPartical && !behaviour.IsPriorityRecordExist(sid))
            behaviour.SetTargetPriority(sid, DGlobalGame.invalid_int_value);
        else
            behaviour.SetTargetPriority(sid, (int)Math.Max(int.MinValue, behaviour.GetTargetPriority(sid) - (path == FindPathResult.enError ? 100L : 1)));
    }

    /// <summary>
    /// A class, so that Use can hold references into its fields and what the skill writes is kept
    /// for later frames.
    /// </summary>
    private sealed class SkillData
    {
        public uint uiSkillID = DGlobalGame.invalid_int_value;
        public uint uiBackupSkillID;
        /// <summary>
        /// One victim and one point, made once and overwritten at each use.
        /// </summary>
        public SkillParameters stParam = new() { Victims = new uint[1], points = new Vector2[1] };
        public SkillProp stProp = new();
        public SkillResult stResult;
    }
}

/// <summary>Looks around a monster for whom a skill could hit.</summary>
internal sealed class TargetSearch
{
    private readonly EntityFilterDelegate examine;
    private readonly EntityFilterDelegate leaveOut;
    private List<IMapUnit> units = [];
    /// <summary>
    /// The filters take only an entity, so the rest of the question lies in these fields. Prepare
    /// has to set them before each search.
    /// </summary>
    private int type;
    private EnAttackPriority priority;
    private int limit;
    private uint extreme; // the nearest or farthest, if that is what matters
    private uint choice;

    public TargetSearch()
    {
        leaveOut = entity => !IsAcceptable(entity);
        // Besides filtering, this notes the first entity that meets the wish within the limit. It
        // still lets the others through, so there is somebody to fall back on if no one meets it.
        examine = entity =>
        {
            if (!IsAcceptable(entity))
                return true;
            if (choice == 0 && priority != EnAttackPriority.NONE && Has(entity) && DistanceTo(entity) <= limit)
                choice = entity.GetSID();
            return false;
        };
    }

    public IEntity? Master { private get; set; }

    /// <summary>
    /// Every bit of the target has to be allowed. A foe's creature on the ground is 0x4101: it fits
    /// 0x4301, but not 0x4201, which lacks 0x100.
    /// </summary>
    public static bool Fits(IEntity master, IEntity target, int type) => (ExternalHelper.GetSkillTargetType(master, target) & ~type) == 0;

    /// <summary>
    /// Prepare has to run even for a single entity, because being the nearest or farthest depends
    /// on the others around.
    /// </summary>
    public bool Meets(IEntity entity, int searchType, EnAttackPriority wanted, int range)
    {
        Prepare(searchType, wanted, range);
        return Has(entity) && DistanceTo(entity) <= range;
    }

    /// <param name="range">How far it looks.</param>
    /// <param name="near">How far away those may be who are wanted most.</param>
    /// <returns>0 if there is nobody.</returns>
    public uint Find(int searchType, EnAttackPriority wanted, int range, int near)
    {
        if (Master?.GetMapUnit() is not { } unit)
            return 0;

        // Has to come before the list is used below, since Prepare fills the same list.
        Prepare(searchType, wanted, near);
        var map = unit.GetBattleMap();
        var behaviour = Master.GetPart(1) as IAIPart;
        var records = behaviour?.GetPriorityDictCount() ?? 0;
        if (records == 0)
        {
            var nearest = map.GetNearestUnit(unit.GetPosition(), range, examine);
            // The one who meets the wish goes before the one who is merely nearest.
            return choice != 0 ? choice : nearest?.GetEntity().GetSID() ?? 0;
        }

        units.Clear();
        // One more than there are records, so that with 2 records the 3 nearest come, and at least
        // one of 3 has no record against it.
        if (!map.GetNearestUnit(unit.GetPosition(), range, examine, units, records + 1) || choice != 0 || units.Count == 0)
            return choice;

        var best = units[0].GetEntity().GetSID();
        foreach (var other in units)
        {
            var (sid, own, its) = (other.GetEntity().GetSID(), behaviour!.GetTargetPriority(best), behaviour.GetTargetPriority(other.GetEntity().GetSID()));
            // Only a higher priority replaces the best, so among equals the nearer one wins.
            // Someone without a record has the highest value of all.
            if (its <= own)
                continue;

            Master.GetBattleField().Log(0, $" [Filter-Multi]: Cur:[nPriority={own}, uiPriorTargetSid={best}]  Next:[nCurPriority={its}, uiEntitySid={sid}]", 2);
            best = sid;
        }

        return best;
    }

    private void Prepare(int searchType, EnAttackPriority wanted, int range)
    {
        (type, priority, limit, choice, extreme) = (searchType, wanted, range, 0, 0);
        // Nearest and farthest can't be told from one entity alone, so they are found beforehand.
        // For other wishes extreme stays 0.
        if ((wanted & (EnAttackPriority.NEAREST | EnAttackPriority.FAREST)) == 0 || Master!.GetMapUnit() is not { } unit)
            return;

        units.Clear();
        unit.GetBattleMap().GetUnitsByCircle(unit.GetPosition(), range, ref units, leaveOut);
        // If both are wanted, the farthest wins.
        var isFarthest = (wanted & EnAttackPriority.FAREST) != 0;
        var best = 0;
        foreach (var other in units)
        {
            var distance = unit.GetPosition().DistanceTo(other.GetPosition());
            // Of several at the same distance the last one is taken: with 3, 7 and 7 the farthest
            // is the second 7.
            if (extreme == 0 || (isFarthest ? distance >= best : distance <= best))
                (extreme, best) = (other.GetEntity().GetSID(), distance);
        }
    }

    private bool IsAcceptable(IEntity entity) => entity.GetEntityState() == EnEntityState.ALIVE && !entity.IsFilter() && Fits(Master!, entity, type);

    /// <summary>
    /// An entity without a place is put beyond any range; the monster itself has to have one.
    /// </summary>
    private int DistanceTo(IEntity entity) =>
        entity.GetMapUnit() is { } unit ? Master!.GetMapUnit()!.GetPosition().DistanceTo(unit.GetPosition()) : DGlobalGame.invalid_int_value;

    /// <summary>
    /// All wishes that are set have to hold together. If nobody was found as extreme it is 0, which
    /// no serial number equals, so nobody passes.
    /// </summary>
    private bool Has(IEntity entity) =>
        (!Wants(EnAttackPriority.ENTITY) || entity.IsCreature())
        && (!Wants(EnAttackPriority.BUILDING) || entity.IsBuilding())
        && (!Wants(EnAttackPriority.FLY) || entity.GetPropValue(ENTITYPROP.prop_move) == 2)
        && (!Wants(EnAttackPriority.FLOOR) || entity.GetPropValue(ENTITYPROP.prop_move) == 1)
        && (!Wants(EnAttackPriority.NEAREST | EnAttackPriority.FAREST) || entity.GetSID() == extreme);

    /// <summary>
    /// Given two bits, it asks whether at least one of them is wanted.
    /// </summary>
    private bool Wants(EnAttackPriority one) => (priority & one) != 0;
}
