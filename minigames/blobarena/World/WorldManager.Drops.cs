using System.Numerics;
using Engine;

namespace BlobArena;

// What lies about: groups of colourless sprinkles, which are filled up again and again, and what is left of jellies.
public sealed partial class WorldManager
{
    private const float FreeBox = 2;
    private const float DropRadius = 0.34f;
    private const float Feast = 16; // from as far as the player sees, the winner gets all in the end

    private readonly List<Drop> drops = [];
    private readonly Dictionary<int, int> groups = []; // how many are left of each
    private int mostGroups;
    private int nextGroup;
    private int minDistance;
    private int[] refill = []; // seconds, and the percentage below which it happens
    private int[] groupSize = [];
    private float refillTime;

    /// <summary>Any colourless one, or null.</summary>
    public Drop? GetRandomDrop()
    {
        var (chosen, count) = ((Drop?)null, 0);
        foreach (var drop in drops)
            if (IsEmptyDrop(drop) && Chance.Range(0, ++count) == 0)
                chosen = drop;
        return chosen;
    }

    /// <summary>Whether it still lies in its group.</summary>
    public bool IsEmptyDrop(Drop drop) => drop.GroupID >= 0;

    /// <summary>It has been eaten.</summary>
    public void RemoveEmptyDrop(Drop drop)
    {
        drops.Remove(drop);
        if (drop.GroupID >= 0 && --groups[drop.GroupID] == 0)
            groups.Remove(drop.GroupID);
        drop.GroupID = -1;
    }

    private void PrepareDrops(int mostGroups)
    {
        this.mostGroups = mostGroups;
        refill = StaticPool.Global(3).Numbers;
        minDistance = StaticPool.Global(4).Param1;
        groupSize = StaticPool.Global(5).Numbers;
        refillTime = 0;
        map.PrepareEnablePos(minDistance);
    }

    private void RefillDrops()
    {
        refillTime += Time.Step;
        if (refillTime < refill[0])
            return;

        refillTime = 0;
        CheckEmptyDropNum();
    }

    private void CheckEmptyDropNum()
    {
        if (groups.Count > refill[1] * mostGroups / 100f)
            return;

        foreach (var place in map.EnablePosList)
        {
            if (groups.Count > mostGroups)
                return;
            if (IsFree(place))
                AddGroup(place, SceneExtension.RandomInDisc, Chance.Range(groupSize[0], groupSize[1] + 1));
        }
    }

    private bool IsFree(Vector2 place)
    {
        if (DistanceToRoles(place) < minDistance)
            return false;

        foreach (var drop in drops)
            if (Vector2.Distance(drop.Transform.Flat(), place) < minDistance)
                return false;
        return Physics2D.FindIn(Area2D.Box(place, new Vector2(FreeBox))) == null;
    }

    private void AddGroup(Vector2 place, Func<Vector2> step, int count)
    {
        for (var i = 0; i < count; i++)
        {
            place += step();
            var drop = AddDrop(place, 1, 1, nextGroup);
            drop.SetEmptyDrop(Color.White);
        }

        groups.Add(nextGroup++, count);
    }

    /// <summary>In the first level, a line of sprinkles leads towards the nearest rival. It ends so far from him that the player finds them first.</summary>
    private void ShowWayToPrey()
    {
        var prey = GetClosestTargetRole(player!);
        if (prey == null)
            return;

        var way = prey.Place - player!.Place;
        var step = way.Unit() * 1.6f;
        AddGroup(player.Place + (step * 1.5f), () => step, Math.Max((int)(way.Length() / 3.2f) - 1, 1));
    }

    private Drop AddRoleDrop(JellyPart part, Color color)
    {
        var drop = AddDrop(part.Place, part.Transform.LocalScale.X, part.Score, -1);
        drop.SetEmptyDrop(color);
        return drop;
    }

    private Drop AddDrop(Vector2 place, float size, int score, int group)
    {
        var drop = Pool.Get<Drop>(GameDefine.TEMPLATE_KEY_DROP, Object);
        drop.Transform.Position = place.ToVector3();
        drop.Transform.LocalScale = new Vector3(size, size, 1);
        (drop.Score, drop.GroupID) = (score, group);
        drops.Add(drop);
        return drop;
    }

    /// <summary>Whoever comes near a drop gets it.</summary>
    private void FeedAll()
    {
        foreach (var drop in drops)
        {
            if (drop.IsAttracting)
                continue;

            foreach (var role in roles)
            {
                var eater = FindEater(role, drop);
                if (eater == null)
                    continue;

                drop.StartAttract(role, eater);
                break;
            }
        }
    }

    private static Transform? FindEater(RoleBehaviour role, Drop drop)
    {
        var place = drop.Transform.Flat();
        var reach = role.EatRange + (DropRadius * drop.Transform.LocalScale.X);
        var distance = Vector2.Distance(role.Place, place);
        if (distance < reach)
            return role.Transform;
        if (distance > reach + role.Extent)
            return null;

        foreach (var cell in role.CellList)
            if (Vector2.DistanceSquared(cell.Place, place) < reach * reach)
                return cell.Transform;
        return null;
    }

    private void GiveAllDrops(RoleBehaviour winner)
    {
        foreach (var drop in drops)
            if (!drop.IsAttracting && Vector2.Distance(drop.Transform.Flat(), winner.Place) < Feast)
                drop.StartAttract(winner, winner.Transform);
    }

    private void ClearDrops()
    {
        foreach (var drop in drops)
        {
            drop.SetEmptyDrop(Color.White);
            drop.GroupID = -1;
            Pool.Recycle(drop.Object);
        }

        drops.Clear();
        groups.Clear();
        nextGroup = 0;
    }
}
