using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>
/// The hole as a place: it takes the opening of the ground along. What is seen of the ground has a shader that leaves out the
/// same circle.
/// </summary>
public sealed class BlackHole : HolePart
{
    /// <summary>What is seen of the hole, at the size of its first step.</summary>
    public Transform transhole = null!;

    public Renderer ground = null!;

    /// <summary>Plays when the hole grows.</summary>
    public ParticleSystem sizeffect = null!;

    /// <summary>The colours of its rim: for most levels any of them.</summary>
    public Color[] materials = [];

    /// <summary>For lands of their own: what stands there, and who lives there. One for each kind of map.</summary>
    public SceneObject[] mapList = [];

    /// <summary>What comes up out of the hole there.</summary>
    public SceneObject[] holeEffectList = [];

    /// <summary>In steps of the ring's inner radius.</summary>
    public float fscale { get; set; } = 1;

    /// <summary>How far the ground is open around its middle.</summary>
    public float Radius => Manager.ring.innerRadius * fscale;

    public void CreateMesh() => Manager.ring.Open(Transform.Position, fscale);

    /// <summary>Steers the hole; it stays on the field.</summary>
    internal void Move(Vector3 way)
    {
        Transform.LocalPosition = Manager.levelManager.KeepInside(Transform.LocalPosition + way, Radius);
        CreateMesh();
    }

    protected override void OnCreate() => Manager.blackHole = this;

    protected override void OnStart()
    {
        var row = LevelData.GetData();
        if (mapList.Length > 0)
            ChangeMap(row.nMapType < mapList.Length ? row.nMapType : 0);
        else
            ground.Values.Set("_Map", Manager.levelManager.Land);
        if (materials.Length > 0)
            ChangeMaterial(row.nLevelID);
    }

    protected override void OnLateUpdate()
    {
        var place = Transform.Position;
        ground.Values.Set("_Hole", new Vector4(place.X, place.Z, Manager.ring.innerRadius * transhole.LocalScale.X, 0));
    }

    private void ChangeMap(int map)
    {
        ground.Values.Set("_Map", map);
        mapList[map].Active = holeEffectList[map].Active = true;
    }

    private void ChangeMaterial(int level)
    {
        var material = level <= materials.Length ? level % materials.Length : Chance.Range(0, materials.Length);
        transhole.Object.Get<Dyed>(In.Children).Set("paint", materials[material]);
    }
}
