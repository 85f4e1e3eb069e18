using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>Marks where a hole is from the beginning.</summary>
public sealed class GrassHoleConfig : Component
{
    /// <summary>Its width.</summary>
    public int Radius = 100;
}

/// <summary>Digs the holes of a level before it begins.</summary>
public sealed class GrassInitDigHole : Component
{
    protected override void OnStart()
    {
        var places = new List<Vector3>();
        var radii = new List<int>();
        foreach (var hole in FindAll<GrassHoleConfig>(In.Children))
        {
            places.Add(hole.Transform.Position);
            radii.Add(hole.Radius);
            hole.Object.Active = false;
        }

        foreach (var grass in FindAll<GrassEntity>(In.Children))
            grass.InitHoleData(places, radii);
    }
}
