/*
 * Lets a monster walk, count who is around it, call other monsters, head for the nearest enemy
 * building and talk. Master has to be set before; without it, or without a place on the map, the
 * actions that need them end quietly. Move is shared with the fighting code, so both follow the
 * same rule about when a new path is asked for.
 */
using BattleInterface;

namespace EntityAI;

/// <summary>What monsters do besides fighting.</summary>
public sealed class CAIActionMisc
{
    private const int AnyPlace = 3;

    private readonly EntityFilterDelegate isForeign;
    private readonly EntityFilterDelegate isFriendly;
    private List<IMapUnit> found = [];

    public CAIActionMisc()
    {
        // A filter answers true for whoever is to be left out, hence the negation: this one leaves
        // friends in, and the next one foes.
        isForeign = entity => !Has(entity, isFriend: true);
        isFriendly = entity => !Has(entity, isFriend: false);
    }

    internal IEntity? Master { private get; set; }

    /// <summary>Goes to a place, unless it is on its way there.</summary>
    internal static FindPathResult Move(IMovePart part, Vector2 place)
    {
        var result = FindPathResult.enFound;
        var points = part.GetPointCount();
        // Asking again in each frame would start the path anew, so the last point of the current
        // path is compared first. If it is the place already, the answer is enFound.
        if (points == 0 || part.GetPoint(points - 1) != place)
            part.MoveToPos(place, ref result);
        return result;
    }

    /// <summary>
    /// The monster itself is not counted, nor is anyone without a context.
    /// </summary>
    internal int CountAround(int radius, bool friends)
    {
        if (Master?.GetMapUnit() is not { } unit)
            return 0;

        found.Clear();
        unit.GetBattleMap().GetUnitsByCircle(unit.GetPosition(), radius, ref found, friends ? isForeign : isFriendly);
        return found.Count;
    }

    /// <param name="murderer">Who gets them; 0 for this monster itself.</param>
    /// <param name="isDynamic">Whether they are as strong as this monster.</param>
    internal void CallMonster(uint id, int count, uint murderer, int farthest, int nearest, bool isDynamic, int level)
    {
        var field = Master?.GetBattleField();
        var owner = murderer == 0 ? Master : ExternalHelper.GetEntity(field, murderer);
        // The owner gives camp, master and field number, while the place is that of this monster.
        // If the murderer is gone, nobody is called.
        if (field == null || owner?.GetCreateEntityContext() is not { } context || Master!.GetMapUnit() is not { } unit)
            return;

        var scheme = field.GetGameScheme();
        if (isDynamic)
            level = Master.GetMonsterScheme()?.groupLevel ?? level;
        // The id only names the group; the row for the wanted level replaces it. If either row is
        // missing, the id stays as given.
        if (scheme?.Monster_0((int)id) is { } monster && scheme.Monster_1(monster.groupId, level) is { } other)
            id = (uint)other.id;
        for (var i = 0; i < count; i++)
        {
            var place = unit.GetPosition();
            if (!unit.GetBattleMap().GetNearestSuitablePos(place, farthest, nearest, AnyPlace, ref place))
                place = unit.GetPosition();
            // The place is set back to the monster's own if no free one was found, since the
            // search may have written to it.
            field.GetEntityManager()?.CreateEntity(new CreateEntityContext { EntityID = id, Position = place, CampID = context.CampID, MasterID = context.MasterID, FieldNo = context.FieldNo });
        }
    }

    /// <param name="types">0 for bases and buildings, or the bits 1 for both and 2 for buildings alone.</param>
    internal void MoveToEnemyBase(int types)
    {
        if (Master?.GetMapUnit() is not { } unit || Master.GetPart(4) is not IMovePart part || Master.GetBattleField() is not { } field)
            return;

        // Look shares these two between its calls, so a second look can only bring something
        // nearer.
        var (goal, least) = (default(IEntity), int.MaxValue);
        // With 3 both looks run, and the second finds nothing nearer than the first. With 4
        // neither runs, and the monster stays where it is.
        if (types == 0 || (types & 1) != 0)
            Look(EntityClass.Building | EntityClass.Base);
        if ((types & 2) != 0)
            Look(EntityClass.Building);
        if (goal?.GetMapUnit() is not { } target)
            return;

        field.Log(0, $"[Move]: sid={Master.GetSID()} Target:Base sid={goal.GetSID()}  pos={target.GetPosition()}", 2);
        Move(part, target.GetPosition());

        void Look(EntityClass classes)
        {
            foreach (var sid in field.GetEntityManager()?.GetEntityListByClass(classes) ?? [])
            {
                // The list has only numbers, so each has to be resolved; the dead, those of the
                // own camp and those without a place drop out.
                if (ExternalHelper.GetEntity(field, sid) is not { } entity || entity.GetEntityState() != EnEntityState.ALIVE
                    || entity.GetCampID() == Master.GetCampID() || entity.GetMapUnit() is not { } place || !(entity.IsBase() || entity.IsBuilding()))
                {
                    continue;
                }

                var distance = unit.GetPosition().DistanceTo(place.GetPosition());
                // At equal distance the one found first stays.
                if (distance < least)
                    (goal, least) = (entity, distance);
            }
        }
    }

    internal void Talk(uint id)
    {
        // Pop comes last, so no report is taken when there is no field to fire it.
        if (Master?.GetBattleField() is not { } field || field.GetReportContextManager()?.Pop<PopoTalkReportContext>() is not { } report)
            return;

        (report.PopoID, report.MasterID) = (id, Master.GetMasterID());
        field.FireReport(report);
    }

    /// <summary>
    /// Someone without a context is neither friend nor foe, so both filters leave him out.
    /// </summary>
    private bool Has(IEntity entity, bool isFriend) =>
        entity.GetCreateEntityContext() is { } other && Master!.GetCreateEntityContext() is { } own
        && (own.CampID == other.CampID) == isFriend && entity.GetSID() != Master.GetSID();
}
