using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>Shows how a limb is dragged, or tells about a mechanism, until the player has begun. It comes back to those who are stuck.</summary>
public sealed class FingerGuide : Component, ITranslated
{
    private const int FirstSteps = 2; // levels
    private const int Hands = 2; // the first limbs
    private const float Patience = 3;
    private const float LaterPatience = 12;
    private const float Pause = 1.5f; // after the finger has left
    private const float Reach = 1.9f; // of a limb from the head
    private const float Spare = 0.3f; // so far a limb stays from tearing
    private const float Hanging = 0.35f; // so far the head is below what holds it
    private const float Danger = 0.7f;

    public PointingHand finger = null!;
    public Text text = null!;

    // What the hand drags where, if anything.
    public Transform? start;
    public Transform? goal;

    /// <summary>Where the limb takes something along on its way there, if anything.</summary>
    public List<Transform> load = [];

    /// <summary>The mechanism that the words are about.</summary>
    public Transform? extendTrans;

    /// <summary>What is in the way until it moves or is gone.</summary>
    public Transform? obstacle;

    /// <summary>How the hand helps against it: a limb, and what that has to do.</summary>
    public List<Transform> later = [];

    private readonly Rest rest = new();
    private bool isAboutMechanism;
    private bool isShown;
    private List<Collider3D> holds = [];
    private List<DamageMechanism> dangers = [];
    private Transform finish = null!;
    private Vector3 obstaclePlace;

    public void FingerMove(Transform start)
    {
        Translate();
        Show([start, .. load, goal!]);
    }

    public void ExtendTip(Transform extend)
    {
        isAboutMechanism = true;
        Translate();
        Show(start!, extend);
    }

    public void Translate() => text.Content = isAboutMechanism ? RubberClimberEnter.Instance.promptStr2 : RubberClimberEnter.Instance.promptStr1;

    /// <summary>The player has dragged a limb.</summary>
    internal void Understand()
    {
        finger.Done();
        text.Object.Parent!.Active = false;
        isShown = false;
    }

    protected override void OnStart()
    {
        holds = Scene.FindAll<Collider3D>().Where(static collider => collider.Object.Layer == LayerManager.Boundary).ToList();
        dangers = [.. Scene.FindAll<DamageMechanism>()];
        finish = Scene.Get<FinishPoint>().Transform;
        obstaclePlace = obstacle != null ? obstacle.Position : default;
    }

    protected override void OnUpdate()
    {
        rest.Count();
        var patience = RubberClimberEnter.Instance.levelId <= FirstSteps ? Patience : LaterPatience;
        if (!isShown && rest.Seconds > Pause && GameManager.Instance.gaming && GameManager.Instance.Waited > patience)
            Help();
    }

    /// <summary>Shows how to move what is in the way, or else the next hold for a hand, or a foot that holds the frog back.</summary>
    private void Help()
    {
        var goal = finish;
        if (obstacle != null && Vector3.Distance(obstacle.Position, obstaclePlace) < 0.3f)
        {
            var way = FindWayToMoveIt();
            var limb = way[0].Object.Get<LimbsCtrl>();
            if (extendTrans != null || (limb.CanDrag && CanHang(limb, way[1].Position)))
            {
                Show([.. way]);
                return;
            }

            goal = way[1]; // a hand has to get nearer first
        }

        var (hand, hold) = FindGrip(goal.Position);
        if (hand != null)
        {
            Show(hand, hold!);
            return;
        }

        var foot = PlayerCtrl.Instance.limbs.FindLast(static one => one.CanDrag && one.rig.Type == BodyType.Kinematic);
        if (foot != null && PlayerCtrl.Instance.limbs.IndexOf(foot) >= Hands && !later.Contains(foot.Transform)) // or what it has moved would come back
            Show(foot.Transform, PlayerCtrl.Instance.head.Transform);
    }

    /// <summary>What has to be done against the obstacle: first a foot frees the mechanism, if it has one; who has the key or knife in hand takes that there.</summary>
    private List<Transform> FindWayToMoveIt()
    {
        if (extendTrans != null)
            return later[0].Object.Get<LimbsCtrl>().CanDrag ? later : [start!, extendTrans];

        var carrier = PlayerCtrl.Instance.limbs.Find(static limb => limb.prop != null);
        return carrier != null ? [carrier.Transform, later[^1]] : later;
    }

    private void Show(params ReadOnlySpan<Transform> way)
    {
        isShown = true;
        finger.Object.Active = true;
        finger.Show(way);
    }

    /// <summary>The hand, and the hold within its reach that is the nearest to a place.</summary>
    private (Transform? Limb, Transform? Hold) FindGrip(Vector3 goal)
    {
        var (head, longest) = (PlayerCtrl.Instance.head.Transform.Position, PlayerCtrl.Instance.changeLength.Z - Spare);
        (Transform?, Transform?) best = default;
        var nearest = float.MaxValue;
        foreach (var limb in PlayerCtrl.Instance.limbs.Take(Hands))
        {
            var from = limb.Transform.Position;
            foreach (var hold in holds)
            {
                var to = hold.Transform.Position;
                var distance = Vector3.Distance(to, goal);
                var isNearer = distance < nearest && distance <= Vector3.Distance(from, goal) - 0.3f;
                if (!isNearer || Vector3.Distance(head, to) >= longest || !limb.CanDrag || IsTaken(hold) || !CanHang(limb, to) || IsDangerous(from, to))
                    continue;

                (best, nearest) = ((limb.Transform, hold.Transform), distance);
            }
        }

        return best;
    }

    private static bool IsTaken(Collider3D hold) =>
        PlayerCtrl.Instance.limbs.Exists(limb => Vector3.Distance(limb.Transform.Position, hold.Transform.Position) < 0.5f);

    /// <summary>Whether no limb is pulled too far when this one is there, too, and the head has come along.</summary>
    private static bool CanHang(LimbsCtrl moved, Vector3 hold)
    {
        var (sum, count) = (hold, 1);
        foreach (var limb in PlayerCtrl.Instance.limbs)
        {
            if (limb != moved && limb.rig.Type == BodyType.Kinematic)
                (sum, count) = (sum + limb.Transform.Position, count + 1);
        }

        var head = (sum / count) - new Vector3(0, Hanging, 0);
        return count > 1 && Vector3.Distance(head, hold) < Reach
            && PlayerCtrl.Instance.limbs.TrueForAll(limb => limb == moved || limb.rig.Type != BodyType.Kinematic || Vector3.Distance(head, limb.Transform.Position) < Reach);
    }

    private bool IsDangerous(Vector3 from, Vector3 to)
    {
        foreach (var danger in dangers)
        {
            if (danger == null)
                continue;

            var (way, place) = (to - from, danger.Transform.Position - from);
            var part = Math.Clamp(Vector3.Dot(way, place) / way.LengthSquared(), 0, 1);
            if (Vector3.Distance(way * part, place) < Danger)
                return true;
        }

        return false;
    }
}
