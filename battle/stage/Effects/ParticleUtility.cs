using System.Numerics;
using Engine;

namespace War.Battle;

public static class ParticleUtility
{
    /// <summary>Gives the parts of an effect that are tagged "Grid" or "Edge" the shape of an actor's place.</summary>
    public static void ReplaceMeshForNode(SceneObject instance, BattleActorNode node)
    {
        foreach (var system in instance.FindAll<ParticleSystem>(In.AllChildren))
        {
            if (system.Object.Tag is not ("Grid" or "Edge"))
                continue;

            var mesh = system.Object.Tag == "Grid" ? node.gridMesh : node.edgeMesh;
            system.Enabled = mesh != null;
            if (mesh == null)
                continue;

            (system.Mesh, system.Look) = (mesh, ParticleLook.Mesh);
            system.StartAngles = new Vector3(0, 180, 0);
        }
    }
}
