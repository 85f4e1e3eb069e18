using System.Numerics;
using BlobArena;

namespace Crowds.Bench;

/// <summary>Fourteen jellies, which hunt, feed and lose cells to each other.</summary>
internal sealed class Jellies() : Crowd("blobarena", 10)
{
    private const int Cells = 38; // more than need be, since some jellies are eaten early

    public override string Name => "cells of jellies";
    public override int Promised => 400;
    public override int Count => WorldManager.Instance.Roles.Sum(static role => role.CellList.Count);

    public override void Gather()
    {
        var roles = WorldManager.Instance.Roles;
        for (var i = 0; i < roles.Count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / roles.Count);
            roles[i].Transform.Position = new Vector3(cos, sin, 0) * (i % 2 == 0 ? 34 : 17);
        }

        for (var frame = 0; frame < 186; frame++) // the count-down
        {
            KeepUp();
            Level.RunFrames();
        }
    }

    public override void KeepUp()
    {
        foreach (var role in WorldManager.Instance.Roles)
            role.AddSomeCell(Cells - role.CellList.Count);
    }
}
