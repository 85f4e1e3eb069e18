using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>Flies through the garden, unless somebody keeps so still that it can sit down on his nose.</summary>
public sealed class Bee : BraskSceneSingleton<BraskGame, Bee>
{
    private const float FlightTime = 1.6f;
    private const float SittingSize = 0.3f;
    private const int InFront = 40;
    private static readonly Vector3 nose = new(0.02f, 0.02f, 0);

    private SortingGroup group = null!;
    private int behind; // its usual order
    private float part; // of the way to the seat
    private Vector3 seatPlace;

    /// <summary>Whose nose it is; null lets it fly on.</summary>
    [NotStored]
    public Transform? Seat;

    protected override void OnStart()
    {
        group = Get<SortingGroup>();
        behind = group.SortingOrder;
    }

    // Its clip has moved it along its way by now.
    protected override void OnLateUpdate()
    {
        part = Math.Clamp(part + ((Seat != null ? 1 : -1) * Time.Step / FlightTime), 0, 1);
        if (Seat != null)
            seatPlace = Seat.Position + nose;

        var near = Easing.At(Ease.InOutQuad, part);
        var size = float.Lerp(1, SittingSize, near);
        Transform.LocalScale = new Vector3(size, size, 1);
        group.SortingOrder = part > 0 ? InFront : behind;
        if (part > 0)
            Transform.Position = Vector3.Lerp(Transform.Position, seatPlace, near);
    }
}
