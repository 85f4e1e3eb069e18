using System.Numerics;
using Engine;

namespace RubberClimber;

/// <summary>The reach of a hand or foot: it finds holds to cling to, and things to pick up.</summary>
public sealed class LimbsTrigger : Component
{
    /// <summary>It clings to nothing at the start, and doesn't count among those that hold the body.</summary>
    public bool isExtended;

    /// <inheritdoc cref="LimbsCtrl.isExtendZhuanzi"/>
    public bool isExtendZhuanzi;

    private readonly List<Collider3D> found = [];
    private SphereCollider3D reach = null!;
    private Vector3 boundaryOffset; // from here to the hold

    public LimbsCtrl limb { get; private set; } = null!;

    /// <summary>The hold that it clings to.</summary>
    public SceneObject? catchBoundary { get; private set; }

    /// <summary>Decides whether it clings to a hold.</summary>
    public void CheckBoundary()
    {
        Physics3D.FindIn(Area3D.Sphere(Transform.Position, reach.Radius * limb.Transform.LocalScale.X), found, LayerSet.Of(LayerManager.Boundary));
        if (found.Count == 0)
        {
            limb.rig.Type = BodyType.Dynamic;
            catchBoundary = null;
        }
        else
        {
            limb.rig.Type = BodyType.Kinematic;
            if (catchBoundary == null)
                Catch(found[0].Object);
        }

        if (!isExtended)
            CheckIK();
    }

    /// <summary>The last limb that clings can't be dragged away.</summary>
    public void CheckIK()
    {
        var (clinging, last, limbs) = (0, limb, PlayerCtrl.Instance.limbs);
        foreach (var one in limbs)
        {
            if (one.rig.Type != BodyType.Kinematic)
                continue;

            clinging++;
            last = one;
        }

        if (clinging == 1)
            last.CanDrag = false;
        else if (clinging > 1)
            foreach (var one in limbs)
                one.CanDrag = true;
    }

    public void HoldProp(Prop prop)
    {
        if (!prop.IsFree)
            return;

        limb.prop = prop;
        prop.HoldProp(Object);
    }

    internal void Forget() => catchBoundary = null;

    protected override void OnCreate()
    {
        reach = Get<SphereCollider3D>();
        limb = Get<LimbsCtrl>(In.Parents);
    }

    protected override void OnStart()
    {
        if (!isExtended)
            CheckBoundary();
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (!limb.isDraging)
            return;

        var prop = limb.prop == null && other.Object.Layer == LayerManager.Prop ? other.Find<Prop>(In.Parents) : null;
        if (prop != null)
            HoldProp(prop);
        if (other.Object.Layer != LayerManager.Boundary)
            return;

        // Half-way to its surface, twice.
        Approach(other);
        Approach(other);
        if (catchBoundary != other.Object)
        {
            AudioManager.Instance.PlayEffectAC("Place");
            FXManager.Instance.PlayFX("Place", other.Transform.Position, 1);
            GameManager.Instance.NoteProgress();
        }

        Catch(other.Object);
    }

    protected override void OnTriggerStay3D(Collider3D other)
    {
        if (limb.isDraging && catchBoundary == other.Object)
            boundaryOffset = other.Transform.Position - Transform.Position;
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (limb.isDraging && other.Object.Layer == LayerManager.Boundary)
            catchBoundary = null;
    }

    /// <summary>It rides along with a hold that moves.</summary>
    protected override void OnFixedUpdate()
    {
        if (catchBoundary == null || limb.isDraging || limb.rig.Type != BodyType.Kinematic)
            return;

        var place = catchBoundary.Transform.Position - boundaryOffset;
        if (Vector3.DistanceSquared(place, Transform.Position) > 1e-8f)
            limb.rig.MoveTo(place);
    }

    private void Catch(SceneObject hold)
    {
        catchBoundary = hold;
        boundaryOffset = hold.Transform.Position - Transform.Position;
    }

    private void Approach(Collider3D hold)
    {
        var place = limb.Transform.Position;
        var middle = (hold.ClosestPoint(place) + Transform.Position) / 2;
        limb.Transform.Position = middle with { Z = place.Z };
    }
}
