using System.Numerics;
using Engine;

namespace ElasticRings;

/// <summary>
/// Makes bands of what lies below it. Each child holds a band, which is its own first child and lies along its x axis;
/// the weights of its mesh tell how long it is.
/// </summary>
public sealed class AddRingC : Component
{
    private const float Inwards = 0.035f; // from the end of a band to its mole
    private const float Depth = -0.1f; // of the moles' objects
    private const float Neck = 0.082f; // above the mole's own origin
    private const float Sway = 25; // not all look the same way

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
            var ring = band.Add<Ring>();
            AddEnd(ring, ring.Head);
            AddEnd(ring, ring.End);
        }

        foreach (var pedestal in Object.FindAll<Pedestal>(In.AllChildren))
            pedestal.LayerDetectionEnable();
        ElasticRingsEnter.Instance.guidePanel.ShowGuidePanel();
    }

    protected override void OnDestroy() => mesh.Destroy();

    private void AddEnd(Ring ring, RingEnd end)
    {
        var handle = Scene.Create(needInsDragBox, ring.Object);
        handle.Name = "DragBox" + end.Kind;
        end.Handle = handle.Get<DragBox>();
        end.Handle.Init(ring, end);
        end.PlaceHandle();

        var holder = ring.Object.Parent!;
        var place = handle.Transform.Position - (ring.Transform.Right * end.Outwards * Inwards);
        var pedestal = Scene.Create(needInsPedestal, holder);
        pedestal.Name = "Pedestal" + end.Kind;
        pedestal.Transform.Position = place with { Y = Depth };
        pedestal.Transform.Rotation = Quaternion.CreateFromYawPitchRoll((180 + Chance.Range(-Sway, Sway)) * MathF.PI / 180, 0, 0);
        end.Pedestal = pedestal.Get<Pedestal>();
        end.Pedestal.Init(ring, end, height: place.Y - Depth - Neck);
    }
}
