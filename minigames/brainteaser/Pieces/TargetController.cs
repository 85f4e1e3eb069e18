using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Follows the finger. Let go near a place that is meant for it, it flies there and tells "ONTARGET".</summary>
public sealed class TargetController : Component, IHandled
{
    private const float Near = 0.1f;

    /// <summary>Where it may land; the first one in reach counts. Pieces of a level can share one list.</summary>
    public List<Transform> targetPoses = [];

    /// <summary>What it belongs to once it has landed.</summary>
    public Transform? target;

    /// <summary>Flies to <see cref="target"/>, wherever it was caught.</summary>
    public bool firmTarget;
    public float moveSpeed = 1;

    private Vector2 grip; // from the finger to its middle
    private Vector2 size;
    private bool isMoveToTarget;
    private bool onTarget;
    private bool isHeld;

    /// <summary>What others get to know of the piece.</summary>
    public sealed class TargetInfo
    {
        public Transform? targetPos;
        public int id = -1;
        public Transform owner = null!;
    }

    [NotStored]
    public TargetInfo Info = new();

    /// <summary>It has landed.</summary>
    public Action? OnTargetBack { get; set; }

    /// <summary>It begins to fly.</summary>
    public Action<TargetInfo>? TryToTargetBack { get; set; }

    /// <summary>It was dropped where nothing is for it.</summary>
    public Action<TargetInfo>? NotTargetBack { get; set; }

    public bool CheckOn()
    {
        var place = Touch.Flat(Transform.Position);
        foreach (var pose in targetPoses)
        {
            if (pose == null)
                continue;

            var way = Vector2.Abs(Touch.Flat(pose.Position) - place);
            if (way.X > size.X || way.Y > size.Y)
                continue;

            Info.targetPos = firmTarget && target != null ? target : pose;
            return true;
        }

        return false;
    }

    /// <summary>Leaves the finger for a place in reach.</summary>
    /// <returns>Whether it was held near one.</returns>
    internal bool LetGoInReach()
    {
        if (!isHeld || !CheckOn())
            return false;

        OnMouseUp();
        return true;
    }

    protected override void OnCreate()
    {
        Info.owner = Transform;
        var picture = Find<SpriteRenderer>();
        size = picture != null && picture.Sprite != null ? picture.Sprite.Size : Touch.BoundsOf(Object).Size / 2;
    }

    protected override void OnMouseDown()
    {
        if (isMoveToTarget || !Enabled)
            return;

        Leave();
        if (Find<MoveToTarget>() is var wayBack && wayBack != null)
            wayBack.StopMove();
        isHeld = true;
        grip = Touch.Flat(Transform.Position) - Touch.Pointer;
    }

    protected override void OnMouseDrag()
    {
        if (isMoveToTarget || !Enabled)
            return;

        if (!isHeld && Touch.ColliderOf(Object).Contains(Touch.Pointer))
            OnMouseDown(); // the finger has waited until it could be taken
        if (!isHeld)
            return;

        Leave();
        Transform.Place(Touch.Keep(Touch.Pointer + grip));
    }

    protected override void OnMouseUp()
    {
        if (!isHeld)
            return; // it was on its way when it was pressed

        isHeld = false;
        if (isMoveToTarget || !Enabled)
            return;

        if (!Input.IsCanceled && CheckOn())
        {
            TryToTargetBack?.Invoke(Info);
            isMoveToTarget = true;
            return;
        }

        NotTargetBack?.Invoke(Info);
        Info.targetPos = null;
    }

    protected override void OnUpdate()
    {
        if (!isMoveToTarget)
            return;

        var goal = Touch.Flat(Info.targetPos!.Position);
        if (!Transform.StepTo(goal, moveSpeed) && Vector2.Distance(Touch.Flat(Transform.Position), goal) > Near)
            return;

        Transform.Place(goal);
        (isMoveToTarget, onTarget) = (false, true);
        if (target != null)
            Object.SetParent(target.Object);
        EventManager.Instance.TriggerEvent(EventDefine.ONTARGET, Info);
        OnTargetBack?.Invoke();
    }

    private void Leave()
    {
        if (onTarget)
            EventManager.Instance.TriggerEvent(EventDefine.RESTART_TARGET_MOVE, Info);
        onTarget = false;
    }
}
