using System.Numerics;
using Engine;

namespace BlobArena;

// Who meets whom. The larger jelly takes what it has met; if both are as large, the player does.
public sealed partial class WorldManager
{
    /// <summary>A head has met another jelly's cell.</summary>
    public void TriggerRoleAndCell(RoleBehaviour role, Cell cell)
    {
        var owner = cell.Owner!;
        if (Wins(role, owner))
        {
            TakeCell(cell, role, role.Transform);
            return;
        }

        TakeHead(role, owner, cell.Transform);
    }

    public void TriggerCellAndCell(Cell cellA, Cell cellB)
    {
        if (Wins(cellA.Owner!, cellB.Owner!))
            TakeCell(cellB, cellA.Owner!, cellA.Transform);
        else
            TakeCell(cellA, cellB.Owner!, cellB.Transform);
    }

    public void TriggerRoleAndRole(RoleBehaviour roleA, RoleBehaviour roleB)
    {
        if (Wins(roleA, roleB))
            TakeHead(roleB, roleA, roleA.Transform);
        else
            TakeHead(roleA, roleB, roleB.Transform);
    }

    /// <summary>A jelly is eaten whole. What its cells were lies about.</summary>
    public void TriggerEaten(RoleBehaviour atk, RoleBehaviour def)
    {
        foreach (var cell in def.CellList)
            AddRoleDrop(cell, def.RoleColor);
        atk.AddEaten();
        roles.Remove(def);
        if (def == leader)
            leader = null;
        if (def == player)
        {
            (player, eater) = (null, atk);
            CameraMgr.ClearFollowTrans();
        }

        def.BeEaten();
        SoundManager.Instance.PlaySwallow(atk.IsPlayer || def.IsPlayer);
        if (atk.IsPlayer)
            Screen.PlayEatTip(def.PlayerName, def.RoleColor);
    }

    private static bool Wins(RoleBehaviour a, RoleBehaviour b) => a.TotalScore != b.TotalScore ? a.TotalScore > b.TotalScore : a.IsPlayer;

    /// <summary>Two jellies can meet in one place at a time.</summary>
    private void FindContacts()
    {
        for (var i = roles.Count - 1; i > 0; i--)
            for (var j = Math.Min(i, roles.Count) - 1; j >= 0 && i < roles.Count; j--)
                if (AreNear(roles[j], roles[i]))
                    Meet(roles[j], roles[i]);
    }

    private static bool AreNear(RoleBehaviour a, RoleBehaviour b)
    {
        var reach = a.Extent + b.Extent + a.EatRange + a.BodySize + b.EatRange + b.BodySize;
        return Vector2.DistanceSquared(a.Place, b.Place) < reach * reach;
    }

    private void Meet(RoleBehaviour a, RoleBehaviour b)
    {
        if (AreTouching(a, b))
        {
            TriggerRoleAndRole(a, b);
            return;
        }

        var touched = FindTouched(a, b.CellList);
        if (touched != null)
        {
            TriggerRoleAndCell(a, touched);
            return;
        }

        touched = FindTouched(b, a.CellList);
        if (touched != null)
        {
            TriggerRoleAndCell(b, touched);
            return;
        }

        foreach (var cell in a.CellList)
        {
            touched = FindTouched(cell, b.CellList);
            if (touched == null)
                continue;

            TriggerCellAndCell(cell, touched);
            return;
        }
    }

    private static Cell? FindTouched(JellyPart part, List<Cell> cells)
    {
        foreach (var cell in cells)
            if (AreTouching(part, cell))
                return cell;
        return null;
    }

    /// <summary>One can reach the other's body.</summary>
    private static bool AreTouching(JellyPart a, JellyPart b)
    {
        var reach = Math.Max(a.EatRange + b.BodySize, b.EatRange + a.BodySize);
        return Vector2.DistanceSquared(a.Place, b.Place) < reach * reach;
    }

    private void TakeCell(Cell cell, RoleBehaviour winner, Transform target)
    {
        var owner = cell.Owner!;
        var drop = AddRoleDrop(cell, owner.RoleColor);
        owner.DropCell(cell);
        drop.StartAttract(winner, target);
    }

    private void TakeHead(RoleBehaviour loser, RoleBehaviour winner, Transform target)
    {
        var drop = AddRoleDrop(loser, loser.RoleColor);
        drop.StartAttract(winner, target);
        TriggerEaten(winner, loser);
    }
}
