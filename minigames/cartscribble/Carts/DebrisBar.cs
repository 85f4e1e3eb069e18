using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>A bar that has come off. It tumbles away.</summary>
public sealed class DebrisBar : Component
{
    public void Show(Bar bar, DrawnWheel of, Vector3 push)
    {
        var mesh = new Mesh();
        DrawnBar.Add(mesh, bar, of.Radius, of.Color, of.Edge);
        mesh.Apply();
        Get<MeshRenderer>().Mesh = mesh;
        Get<BoxCollider3D>().Size = new Vector3(of.Radius * 2);
        Get<Body3D>().Velocity = push;
    }
}
