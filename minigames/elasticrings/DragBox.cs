using System.Numerics;
using Engine;

namespace ElasticRings;

/// <summary>The end of a band that leans on another one: here the finger takes it, and pulls it back to its mole.</summary>
public sealed class DragBox : Component
{
    private const float Step = 0.008f;
    private const float Slack = 0.05f; // nearer than that, it doesn't follow the finger
    private const float Narrowest = 0.5f; // the cosine between the band and the way to the finger
    private const float Hole = 0.15f; // how near the finger is to the mole's when it has reached it
    private const float Nearer = 0.6f;

    private Ring ring = null!;
    private Collider3D touched = null!;
    private Vector3? grip; // from the handle to the finger
    private DragBox? taken; // by the finger that has pressed here

    /// <summary>Which end it is.</summary>
    public bool isHead { get; private set; }

    /// <summary>Whether it can be taken.</summary>
    public bool isDrag
    {
        get => touched.Enabled;
        set
        {
            touched.Enabled = value;
            grip = null;
        }
    }

    private E_HeadOrEnd Side => isHead ? E_HeadOrEnd.Head : E_HeadOrEnd.End;

    /// <summary>In pixels.</summary>
    private float DistanceToFinger
    {
        get
        {
            var place = RingBehaviourLogic.Instance.m_camera.WorldToScreen(Transform.Position);
            return Vector2.Distance(new Vector2(place.X, place.Y), Input.Pointer);
        }
    }

    /// <summary>Moves it along the band. Fingers feel it nearer to the camera than it is, before any mole in front of it.</summary>
    internal void PlaceAt(Vector3 place)
    {
        Transform.LocalPosition = place;
        var toCamera = Vector3.Normalize(RingBehaviourLogic.Instance.m_camera.Transform.Position - Transform.Position);
        touched.Offset = Vector3.Transform(toCamera * Nearer, Quaternion.Conjugate(Transform.Rotation));
    }

    internal void Init(Ring ring, bool isHead, Vector3 place)
    {
        (this.ring, this.isHead) = (ring, isHead);
        touched = Get<Collider3D>();
        isDrag = false;
        PlaceAt(place);
    }

    /// <summary>Where ends lie side by side, the finger feels several, and means the one that is nearest in the picture.</summary>
    protected override void OnMouseDown()
    {
        taken = this;
        foreach (var other in RingBehaviourLogic.Instance.Rings)
            foreach (var handle in (ReadOnlySpan<DragBox>)[other.dragBoxHead, other.dragBoxEnd])
                if (handle.isDrag && handle.DistanceToFinger < taken.DistanceToFinger)
                    taken = handle;
        taken.grip = FingerAt(taken.Transform.Position) - taken.Transform.Position;
    }

    protected override void OnMouseUp()
    {
        if (taken == null || taken.grip == null)
            return;

        taken.grip = null;
        taken.ring.DragMouseUpUpdate(taken.Side);
    }

    /// <summary>It follows the finger at a speed of its own, and only along the band; over the mole, all the way.</summary>
    protected override void OnFixedUpdate()
    {
        if (grip is not { } held)
            return;

        var (mole, outwards) = (ring.PedestalOf(Side).Transform.Position, isHead ? ring.Transform.Right : -ring.Transform.Right);
        var way = Vector3.Distance(FingerAt(mole), mole) < Hole ? outwards : FingerAt(Transform.Position) - held - Transform.Position;
        var along = Vector3.Dot(way, outwards) / way.Length();
        if (way.Length() > Slack && MathF.Abs(along) > Narrowest)
            ring.RingDragDeformUpdate(Side, along < 0 ? Step : -Step);
    }

    /// <summary>Where the finger is in the world, as far away as a place.</summary>
    private static Vector3 FingerAt(Vector3 place)
    {
        var camera = RingBehaviourLogic.Instance.m_camera;
        return camera.ScreenToWorld(Input.Pointer, camera.WorldToScreen(place).Z);
    }
}
