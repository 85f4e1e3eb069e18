using System.Numerics;
using Engine;

namespace ElasticRings;

/// <summary>
/// Makes bands of what lies below it. Each child holds a band, which is its own first child and lies along its x axis;
/// the weights of its mesh tell how long it is.
/// </summary>
public sealed class AddRingC : Component
{
    /// <summary>With a <see cref="DragBox"/>.</summary>
    public SceneObject needInsDragBox = null!;

    /// <summary>With a <see cref="Pedestal"/>.</summary>
    public SceneObject needInsPedestal = null!;

    private readonly Mesh mesh = RingMesh.Make();

    public void StartInitRing()
    {
        foreach (var holder in Object.Children)
        {
            var band = holder.Children[0];
            band.Get<MeshRenderer>().Mesh = mesh;
            band.Add<Ring>();
            band.Add<AddPedestal>().generateBox(needInsDragBox, needInsPedestal);
        }

        Log.Info($"成功为{Object.Children.Count}个皮绳创建了碰撞体和底座");
        foreach (var pedestal in Object.FindAll<Pedestal>(In.AllChildren))
            pedestal.LayerDetectionEnable();
        ElasticRingsEnter.Instance.guidePanel.ShowGuidePanel();
    }
}

/// <summary>Gives a band its handles and its moles.</summary>
public sealed class AddPedestal : Component
{
    private const float Inwards = 0.035f; // from the end of a band to its mole
    private const float Depth = -0.1f; // of the moles' objects
    private const float Neck = 0.082f; // above the mole's own origin
    private const float Sway = 25; // not all look the same way

    public void generateBox(SceneObject needInsDragBox, SceneObject needInsPedestal)
    {
        var ring = Get<Ring>();
        ring.Init(AddBox(true), AddBox(false), AddMole(true), AddMole(false));
        ring.dragBoxHead.Init(ring, isHead: true, ring.HeadPos);
        ring.dragBoxEnd.Init(ring, isHead: false, ring.EndPos);

        DragBox AddBox(bool isHead)
        {
            var handle = Scene.Create(needInsDragBox, Object);
            handle.Name = isHead ? "DragBoxHead" : "DragBoxEnd";
            return handle.Get<DragBox>();
        }

        Pedestal AddMole(bool isHead)
        {
            var inwards = new Vector3(isHead ? -Inwards : Inwards, 0, 0);
            var place = Transform.PointToWorld((isHead ? ring.HeadPos : ring.EndPos) + inwards);
            var mole = Scene.Create(needInsPedestal, Object.Parent);
            mole.Name = isHead ? "PedestalHead" : "PedestalEnd";
            mole.Transform.Position = place with { Y = Depth };
            mole.Transform.Rotation = Quaternion.CreateFromYawPitchRoll((180 + Chance.Range(-Sway, Sway)) * MathF.PI / 180, 0, 0);
            var pedestal = mole.Get<Pedestal>();
            pedestal.Init(ring, isHead, height: place.Y - Depth - Neck);
            return pedestal;
        }
    }
}
