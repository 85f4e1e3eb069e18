using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ElasticRings;

public enum E_HeadOrEnd
{
    Head,
    End,
}

/// <summary>
/// A rubber band. An end that is let go runs towards the other one. If nothing lies across, the band flies off; else it leans
/// on the band in its way, which can't be used until the end has been pulled back to its mole.
/// Its weights are hundredths of the longest pull, by which an end is drawn in.
/// </summary>
public sealed class Ring : Component
{
    private const float PullPerStep = 5;
    private const float DragPerStep = 6; // steps of the finger
    private const float NearRest = 6; // then the mole catches it
    private const float WobblePerStep = 0.5f;
    private const int Swings = 8;
    private const float HalfWidth = 0.085f;
    private const string Tint = "_Color";

    private readonly Dictionary<Ring, bool> isLockDic = []; // who leans on this one, and who did
    private MeshRenderer look = null!;
    private Color oldColor;
    private bool isShowAudio; // the finger that pulls has been heard
    private bool isStartSpring;
    private int springNum;
    private float springVaule;

    // The release that runs, or ran last.
    private bool isEnble;
    private E_HeadOrEnd e_HeadOrEnd;
    private float shapeWeight;

    // Each end's weight: when its mole holds it, when it has run as far as it can, and now.
    private float oldMinblendShapeValueHead;
    private float oldMinblendShapeValueEnd;
    private float oldMaxblendShapeValueHead;
    private float oldMaxblendShapeValueEnd;
    private float newBlendShapeValueHead;
    private float newBlendShapeValueEnd;

    // The bands that each end leans on.
    private Ring? detectionHeadRing;
    private Ring? detectionEndRing;

    public DragBox dragBoxHead { get; private set; } = null!;

    public DragBox dragBoxEnd { get; private set; } = null!;

    public Pedestal pedestalHead { get; private set; } = null!;

    public Pedestal pedestalEnd { get; private set; } = null!;

    /// <summary>Where the band ends, in its own space.</summary>
    public Vector3 HeadPos => new((GameData.RingMaxLength / 2) - (newBlendShapeValueHead * GameData.GetRatio), 0, 0);

    public Vector3 EndPos => new((newBlendShapeValueEnd * GameData.GetRatio) - (GameData.RingMaxLength / 2), 0, 0);

    public bool IsLocked => isLockDic.ContainsValue(true);

    /// <summary>Nothing holds it any more.</summary>
    public bool IsLeaving => pedestalHead.isComplete || pedestalEnd.isComplete;

    /// <summary>It has left its moles for good.</summary>
    public bool IsGone { get; private set; }

    internal Color Color => oldColor;

    public Pedestal PedestalOf(E_HeadOrEnd side) => side == E_HeadOrEnd.Head ? pedestalHead : pedestalEnd;

    public DragBox DragBoxOf(E_HeadOrEnd side) => side == E_HeadOrEnd.Head ? dragBoxHead : dragBoxEnd;

    /// <summary>Whether its mole holds an end.</summary>
    public bool IsAtRest(E_HeadOrEnd side) => Weight(side) <= RestWeight(side);

    /// <summary>How far an end would be pulled in if it came nearer by so much. Both together never go beyond the shortest band.</summary>
    public float GetShapeWeight(E_HeadOrEnd side, float number) =>
        Weight(side) + MathF.Min(number / GameData.GetRatio, 100 - Weight(E_HeadOrEnd.Head) - Weight(E_HeadOrEnd.End));

    /// <summary>Lets an end run in by a distance.</summary>
    /// <param name="stopper">The band that it will lean on there.</param>
    public void RingDeformEnble(E_HeadOrEnd side, float distance, Ring? stopper)
    {
        (isEnble, e_HeadOrEnd, shapeWeight) = (true, side, GetShapeWeight(side, distance));
        StopWeight(side) = shapeWeight;
        Stopper(side) = stopper;
    }

    /// <summary>An end that still runs in is there at once.</summary>
    public void EndRelease()
    {
        while (isEnble)
            RingDeformUpdate(100);
    }

    /// <summary>How far an end can run in, and which band stops it there; none if it meets the other end.</summary>
    public (float Distance, Ring? Stopper) LookAhead(E_HeadOrEnd side)
    {
        var (distance, stopper) = (HeadPos.X - EndPos.X, (Ring?)null);
        foreach (var other in RingBehaviourLogic.Instance.Rings)
        {
            if (other == this || other.IsLeaving || !LiesUnder(other, out var x, out var slant))
                continue;

            var way = MathF.Max((side == E_HeadOrEnd.Head ? HeadPos.X - x : x - EndPos.X) - (HalfWidth / slant), 0);
            if (way < distance)
                (distance, stopper) = (way, other);
        }

        return (distance, stopper);
    }

    /// <summary>Moves an end that leans on another band by a step of the finger.</summary>
    /// <param name="moveNum">Inwards; below 0, towards its mole.</param>
    public void RingDragDeformUpdate(E_HeadOrEnd side, float moveNum)
    {
        var weight = GetShapeWeight(side, moveNum * DragPerStep);
        SetWeight(side, Math.Clamp(weight, RestWeight(side), StopWeight(side)));
        if (!isShowAudio && Weight(side) < StopWeight(side))
        {
            isShowAudio = true;
            PlayAudios.Instance.PlaySound(SoundKind.Stretch, isLoop: false);
        }

        if (weight - NearRest <= RestWeight(side))
            ResetPos(side);
    }

    /// <summary>The finger lets an end go before it is back: it snaps to the band in its way.</summary>
    public void DragMouseUpUpdate(E_HeadOrEnd side)
    {
        isShowAudio = false;
        MiniVibration.PlayPreset(MiniVibration.PresetType.HeavyImpact);
        if (Weight(side) < StopWeight(side))
            PedestalOf(side).OcclusionDetectionEnable();
    }

    /// <summary>Another band leans on this one until it is told that it no longer does.</summary>
    public void LockRing(Ring other)
    {
        var wasLocked = IsLocked;
        isLockDic[other] = true;
        if (wasLocked)
            return;

        look.Values.Set(Tint, new Color(0.5f, 0.5f, 0.5f));
        pedestalHead.AnimationLock();
        pedestalEnd.AnimationLock();
    }

    public void UnLockRing(Ring other)
    {
        var wasLocked = IsLocked;
        isLockDic[other] = false;
        if (!wasLocked || IsLocked)
            return;

        look.Values.Set(Tint, oldColor);
        foreach (var side in (ReadOnlySpan<E_HeadOrEnd>)[E_HeadOrEnd.Head, E_HeadOrEnd.End])
            if (IsAtRest(side))
                PedestalOf(side).AnimationLoop();
    }

    /// <summary>It wobbles.</summary>
    internal void Bounce()
    {
        isStartSpring = true;
        PlayAudios.Instance.PlaySound(SoundKind.Bounce, isLoop: false);
        MiniVibration.PlayPreset(MiniVibration.PresetType.LightImpact);
    }

    internal void Init(DragBox dragBoxHead, DragBox dragBoxEnd, Pedestal pedestalHead, Pedestal pedestalEnd)
    {
        (this.dragBoxHead, this.dragBoxEnd) = (dragBoxHead, dragBoxEnd);
        (this.pedestalHead, this.pedestalEnd) = (pedestalHead, pedestalEnd);
    }

    protected override void OnCreate()
    {
        look = Get<MeshRenderer>();
        oldColor = look.Values.GetColor(Tint);
        newBlendShapeValueHead = oldMinblendShapeValueHead = look.BlendWeights[ShapeOf(E_HeadOrEnd.Head)] * 100;
        newBlendShapeValueEnd = oldMinblendShapeValueEnd = look.BlendWeights[ShapeOf(E_HeadOrEnd.End)] * 100;
    }

    protected override void OnFixedUpdate()
    {
        RingDeformSpringing();
        RingDeformUpdate(PullPerStep);
    }

    private static int ShapeOf(E_HeadOrEnd side) => side == E_HeadOrEnd.Head ? 1 : 0;

    private ref float Weight(E_HeadOrEnd side) => ref side == E_HeadOrEnd.Head ? ref newBlendShapeValueHead : ref newBlendShapeValueEnd;

    private ref float StopWeight(E_HeadOrEnd side) => ref side == E_HeadOrEnd.Head ? ref oldMaxblendShapeValueHead : ref oldMaxblendShapeValueEnd;

    private ref Ring? Stopper(E_HeadOrEnd side) => ref side == E_HeadOrEnd.Head ? ref detectionHeadRing : ref detectionEndRing;

    private float RestWeight(E_HeadOrEnd side) => side == E_HeadOrEnd.Head ? oldMinblendShapeValueHead : oldMinblendShapeValueEnd;

    private void SetWeight(E_HeadOrEnd side, float weight)
    {
        Weight(side) = weight;
        look.BlendWeights[ShapeOf(side)] = weight / 100;
        DragBoxPostionUpdate(side);
    }

    private void DragBoxPostionUpdate(E_HeadOrEnd side) => DragBoxOf(side).PlaceAt(side == E_HeadOrEnd.Head ? HeadPos : EndPos);

    /// <param name="x">Where they cross, along this band.</param>
    /// <param name="slant">The sine of the angle between them.</param>
    private bool LiesUnder(Ring other, out float x, out float slant)
    {
        var (way, otherWay, between) = (Transform.Right, other.Transform.Right, other.Transform.Position - Transform.Position);
        var turned = Cross(way, otherWay);
        x = Cross(between, otherWay) / turned;
        slant = MathF.Abs(turned);
        var otherX = Cross(between, way) / turned;
        return x > EndPos.X && x < HeadPos.X && otherX > other.EndPos.X && otherX < other.HeadPos.X
            && Transform.Position.Y + (way.Y * x) < other.Transform.Position.Y + (otherWay.Y * otherX);

        static float Cross(Vector3 a, Vector3 b) => (a.X * b.Z) - (a.Z * b.X); // as seen from above
    }

    private void RingDeformUpdate(float updateNum)
    {
        if (!isEnble)
            return;

        var side = e_HeadOrEnd;
        SetWeight(side, MathF.Min(Weight(side) + updateNum, shapeWeight));
        if (Weight(side) < shapeWeight)
            return;

        isEnble = false;
        if (PedestalOf(side).isComplete)
        {
            Bounce();
            Complete(isHead: side == E_HeadOrEnd.Head);
            return;
        }

        // What was in its way may have left meanwhile, or be about to.
        Stopper(side)!.EndRelease();
        if (LookAhead(side).Stopper != Stopper(side))
        {
            PedestalOf(side).OcclusionDetectionEnable();
            return;
        }

        Bounce();
        Stopper(side)!.LockRing(this);
        RingBehaviourLogic.Instance.ShowGuidAnimation();
    }

    private void RingDeformSpringing()
    {
        if (!isStartSpring)
            return;

        springVaule += springNum % 2 == 0 ? WobblePerStep : -WobblePerStep;
        if (MathF.Abs(springVaule) >= 1)
            springNum++;
        if (springNum >= Swings)
            (isStartSpring, springNum, springVaule) = (false, 0, 0);
        look.BlendWeights[2] = springVaule;
    }

    /// <summary>An end is back at its mole, and frees the band that it leaned on.</summary>
    private void ResetPos(E_HeadOrEnd side)
    {
        isShowAudio = false;
        SetWeight(side, RestWeight(side));
        DragBoxOf(side).isDrag = false;
        PedestalOf(side).AnimationLoop();
        var stopper = Stopper(side);
        Stopper(side) = null;
        if (stopper != null && stopper != detectionHeadRing && stopper != detectionEndRing)
            stopper.UnLockRing(this);
        RingBehaviourLogic.Instance.ShowGuidAnimation();
    }

    /// <summary>Flies off, beyond the end that still holds it.</summary>
    /// <param name="isHead">Which end was let go.</param>
    private void Complete(bool isHead)
    {
        IsGone = true;
        foreach (var other in (ReadOnlySpan<Ring?>)[detectionHeadRing, detectionEndRing])
            if (other != null)
                other.UnLockRing(this);
        PlayAudios.Instance.PlaySound(SoundKind.Snap, isLoop: false);
        Transform.SpinLocalTo(new Vector3(Chance.Range(480, 720), 0, 0), 3);
        Transform.MoveLocalXTo(Transform.LocalPosition.X + (isHead ? -0.5f : 0.5f), 0.5f).OnComplete(() => Object.Parent!.Active = false);
        pedestalHead.Leave();
        pedestalEnd.Leave();
        RingBehaviourLogic.Instance.LoseRing(this);
    }
}
