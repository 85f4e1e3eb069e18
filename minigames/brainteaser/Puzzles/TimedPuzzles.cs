using System.Numerics;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Something is dragged to a place, a ring fills, and then it is judged.</summary>
public abstract class TimedLevelBehavior : LevelBehavior
{
    private const float UsualSpeed = 2;

    public Transform TargetPos = null!;

    /// <summary>Where the pieces go back to; those not told, to where they were.</summary>
    public List<Transform> ResetPos = [];
    public float FragSpeed = UsualSpeed;
    public float LoadTime = 2;

    private readonly List<Transform> tempPoses = [];
    private readonly List<SceneObject> homes = [];
    private Gauge gauge = null!;
    private TargetController.TargetInfo? mInfo;

    protected abstract List<SceneObject> Pieces { get; }

    /// <summary>The piece on its place, until it is judged.</summary>
    protected SceneObject? Waiting => mInfo?.owner.Object;

    protected override void OnCreate()
    {
        base.OnCreate();
        gauge = new Gauge("SandLoading");
        tempPoses.Add(TargetPos);
        for (var i = 0; i < Pieces.Count; i++)
            Prepare(Pieces[i], i);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Land);
    }

    protected override void OnUpdate()
    {
        if (!gauge.Fill(LoadTime))
            return;

        var piece = mInfo!;
        if (IsRight(piece.id))
        {
            Win(piece);
            return;
        }

        Refuse(TargetPos.Position, () =>
        {
            GameMgr.Instance.IsJudging = false;
            piece.owner.Get<MoveToTarget>().StartMove();
        });
        mInfo = null;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        gauge.Destroy();
        homes.ForEach(static home => home.Destroy());
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Land);
    }

    /// <param name="id">The number of the piece, from 0.</param>
    protected abstract bool IsRight(int id);

    protected virtual void Win(TargetController.TargetInfo piece) => PassAt(TargetPos.Position);

    private void Prepare(SceneObject piece, int id)
    {
        var control = piece.Add<TargetController>();
        (control.targetPoses, control.Info.id, control.moveSpeed) = (tempPoses, id, FragSpeed);
        control.NotTargetBack = static piece => piece.owner.Get<MoveToTarget>().StartMove();
        control.TryToTargetBack = _ =>
        {
            GameMgr.Instance.IsJudging = true;
            Allow(false, except: piece);
        };

        var mover = piece.Add<MoveToTarget>();
        (mover.Target, mover.Speed, mover.CallBack, mover.Enabled) = (HomeOf(piece, id), FragSpeed, ComeHome, false);
    }

    private Transform HomeOf(SceneObject piece, int id)
    {
        if (id < ResetPos.Count)
            return ResetPos[id];

        var home = Scene.Create("Home");
        home.Transform.Position = piece.Transform.Position;
        homes.Add(home);
        return home.Transform;
    }

    private void Land(TargetController.TargetInfo piece)
    {
        mInfo = piece;
        piece.owner.Get<TargetController>().Enabled = false;
        gauge.Begin(TargetPos);
    }

    private void ComeHome()
    {
        if (!GameMgr.Instance.IsJudging)
            Allow(true);
    }

    private void Allow(bool on, SceneObject? except = null)
    {
        foreach (var piece in Pieces)
            if (piece != except)
                piece.Get<TargetController>().Enabled = on;
    }
}

/// <summary>One of the pieces is the right one.</summary>
public sealed class DragLevelBehavior2 : TimedLevelBehavior
{
    public List<SceneObject> Flags = [];
    public int PassIndex;

    protected override List<SceneObject> Pieces => Flags;

    protected override bool IsRight(int id) => id == PassIndex;
}

/// <summary>The piece has to be shaken while the ring fills: with the device, or by moving it to and fro.</summary>
public sealed class ShakeLevelBehavior1 : TimedLevelBehavior
{
    private const float Jolt = 0.25f; // how far the finger goes between two turns
    private const float Together = 0.6f; // seconds in which the turns must follow
    private const int Turns = 3;
    private const float Play = 0.5f;
    private const float HandSpeed = 900;

    public List<SceneObject> Items = [];

    /// <summary>How hard, in units of gravity.</summary>
    public float strength = 1.2f;

    private readonly Queue<float> turns = [];
    private Vector2 last;
    private Vector2 lastTurn;
    private bool isShaken;
    private bool isShown;
    private PointingHand? hand;

    protected override List<SceneObject> Pieces => Items;

    protected override bool IsRight(int id) => isShaken;

    protected override void OnUpdate()
    {
        // Who shakes it over its place before he lets go means the same.
        var isShaking = Input.AllTouches.Count > 0 && IsShaking(Touch.Pointer);
        if (Waiting != null)
            Follow(Waiting, isShaking);
        else if (isShaking)
            isShaken |= Items.Exists(static item => item.Get<TargetController>().LetGoInReach());
        base.OnUpdate();
        if (Waiting != null || !isShown)
            return;

        PutHandAway(); // there is nothing to shake any more
        isShown = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        PutHandAway();
    }

    protected override void Win(TargetController.TargetInfo piece)
    {
        PutHandAway();
        Pass();
    }

    /// <summary>The piece follows the finger a little, so that it is seen to be shaken.</summary>
    private void Follow(SceneObject piece, bool isShaking)
    {
        var push = Input.Acceleration;
        isShaken |= isShaking || MathF.Max(push.X, MathF.Max(push.Y, push.Z)) > strength;
        if (Input.AllTouches.Count == 0)
        {
            if (!isShaken && !isShown)
                ShowHow();
            return;
        }

        var way = Touch.Pointer - Touch.Flat(TargetPos.Position);
        piece.Transform.Place(Touch.Flat(TargetPos.Position) + (way.Length() > Play ? Vector2.Normalize(way) * Play : way));
    }

    /// <summary>Who only puts it there sees a hand that shakes.</summary>
    private void ShowHow()
    {
        isShown = true;
        var (left, right) = (Beside(-Play), Beside(Play));
        UIManager.Instance.Create("Hand", UILayer.bot, made =>
        {
            if (made == null)
                return;
            if (this == null || !isShown)
            {
                made.Destroy();
                return;
            }

            hand = made.Get<PointingHand>();
            hand.Speed = HandSpeed;
            hand.Show(left, right, left, right, left, right);
        });
    }

    private Transform Beside(float way)
    {
        var place = Scene.Create("Beside", Object).Transform;
        place.Position = TargetPos.Position + new Vector3(way, 0, 0);
        return place;
    }

    private void PutHandAway()
    {
        if (hand != null)
            hand.Object.Destroy();
        hand = null;
    }

    /// <summary>Whether the finger has just gone to and fro.</summary>
    private bool IsShaking(Vector2 place)
    {
        var swing = last - lastTurn;
        if (Vector2.Dot(place - last, swing) < 0)
        {
            lastTurn = last;
            if (swing.Length() >= Jolt)
                turns.Enqueue(Time.Now);
        }

        last = place;
        while (turns.Count > 0 && turns.Peek() < Time.Now - Together)
            turns.Dequeue();
        return turns.Count >= Turns;
    }
}
