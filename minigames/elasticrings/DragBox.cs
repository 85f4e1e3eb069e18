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
    private const float Thumb = 0.07f; // of the picture's width, as far as a finger feels ends
    private const float Surely = 0.01f;

    private readonly List<DragBox> felt = []; // by the finger that has pressed here
    private Ring ring = null!;
    private Collider3D touched = null!;
    private Vector3? grip; // from the handle to the finger
    private DragBox? taken; // of those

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

    /// <summary>In widths of the picture.</summary>
    private float DistanceToFinger => Vector2.Distance(SeenAt(Transform), Input.Pointer) / Screen.Width;

    /// <summary>From the finger to the way back to the mole.</summary>
    private float DistanceToWay
    {
        get
        {
            var (start, end) = (SeenAt(Transform), SeenAt(ring.PedestalOf(Side).Transform));
            var way = end - start;
            var part = Math.Clamp(Vector2.Dot(Input.Pointer - start, way) / MathF.Max(way.LengthSquared(), 1), 0, 1);
            return Vector2.Distance(start + (part * way), Input.Pointer) / Screen.Width;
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

    /// <summary>Where ends lie side by side, the finger feels several, and takes the one that is nearest in the picture.</summary>
    protected override void OnMouseDown()
    {
        taken = this;
        felt.Clear();
        foreach (var other in RingBehaviourLogic.Instance.Rings)
        {
            foreach (var handle in (ReadOnlySpan<DragBox>)[other.dragBoxHead, other.dragBoxEnd])
            {
                if (handle.isDrag && handle.DistanceToFinger < Thumb)
                    felt.Add(handle);
                if (handle.isDrag && handle.DistanceToFinger < taken.DistanceToFinger)
                    taken = handle;
            }
        }

        taken.grip = FingerAt(taken.Transform.Position) - taken.Transform.Position;
    }

    protected override void OnMouseUp()
    {
        if (taken != null)
            taken.LetGo();
        taken = null;
    }

    /// <summary>It follows the finger at a speed of its own, and only along the band; over the mole, all the way.</summary>
    protected override void OnFixedUpdate()
    {
        TakeWhatIsMeant();
        if (grip is not { } held)
            return;

        var (mole, outwards) = (ring.PedestalOf(Side).Transform.Position, isHead ? ring.Transform.Right : -ring.Transform.Right);
        var way = Vector3.Distance(FingerAt(mole), mole) < Hole ? outwards : FingerAt(Transform.Position) - held - Transform.Position;
        var along = Vector3.Dot(way, outwards) / way.Length();
        if (way.Length() > Slack && MathF.Abs(along) > Narrowest)
            ring.RingDragDeformUpdate(Side, along < 0 ? Step : -Step);
    }

    /// <summary>Of the ends that a finger feels, it means the one along whose way it goes; when that is back, it may go on to another.</summary>
    private void TakeWhatIsMeant()
    {
        if (taken == null)
            return;

        foreach (var other in felt)
        {
            if (!other.isDrag || other.DistanceToWay + Surely > taken.DistanceToWay)
                continue;

            taken.LetGo();
            taken = other;
            taken.grip = Vector3.Zero;
        }
    }

    private void LetGo()
    {
        if (grip == null)
            return;

        grip = null;
        ring.DragMouseUpUpdate(Side);
    }

    private static Vector2 SeenAt(Transform thing)
    {
        var place = RingBehaviourLogic.Instance.m_camera.WorldToScreen(thing.Position);
        return new Vector2(place.X, place.Y);
    }

    /// <summary>Where the finger is in the world, as far away as a place.</summary>
    private static Vector3 FingerAt(Vector3 place)
    {
        var camera = RingBehaviourLogic.Instance.m_camera;
        return camera.ScreenToWorld(Input.Pointer, camera.WorldToScreen(place).Z);
    }
}
