using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ElasticRings;

/// <summary>
/// A rubber band. An end that is let go runs towards the other one. If nothing lies across, the band flies off; else it leans
/// on the band in its way, which can't be used until the end has been pulled back to its mole.
/// </summary>
public sealed class Ring : Component
{
    private const float PullPerStep = 5;
    private const float DragPerStep = 0.048f;
    private const float NearRest = 6; // then the mole catches it
    private const float WobblePerStep = 0.5f;
    private const int Swings = 8;
    private const float HalfWidth = 0.085f;
    private const string Tint = "_Color";

    private readonly HashSet<Ring> leaning = []; // on this one
    private MeshRenderer look = null!;
    private Color oldColor;
    private bool isSpringing;
    private int swings;
    private float swing;

    public RingEnd Head { get; private set; } = null!;

    public RingEnd End { get; private set; } = null!;

    public bool IsLocked => leaning.Count > 0;

    /// <summary>Nothing holds it any more.</summary>
    public bool IsLeaving => Head.Pedestal.isComplete || End.Pedestal.isComplete;

    /// <summary>It has left its moles for good.</summary>
    public bool IsGone { get; private set; }

    internal Color Color => oldColor;

    internal RingEnd OtherThan(RingEnd end) => end == Head ? End : Head;

    internal float FirstPullOf(E_HeadOrEnd end) => look.BlendWeights[ShapeOf(end)] * 100;

    internal void ShowPull(RingEnd end) => look.BlendWeights[ShapeOf(end.Kind)] = end.Pull / 100;

    /// <summary>How far an end would be pulled in if it came nearer by so much. Both together never go beyond the shortest band.</summary>
    public float GetShapeWeight(RingEnd end, float distance) =>
        end.Pull + MathF.Min(distance / RingMesh.Ratio, 100 - end.Pull - OtherThan(end).Pull);

    /// <summary>Lets an end run in by a distance.</summary>
    public void RingDeformEnble(RingEnd end, float distance)
    {
        end.StopPull = GetShapeWeight(end, distance);
        end.IsReleased = true;
    }

    /// <summary>How far an end can run in, and which band stops it there; none if it meets the other end.</summary>
    public (float Distance, Ring? Stopper) LookAhead(RingEnd end)
    {
        var (distance, stopper) = (Head.X - End.X, (Ring?)null);
        foreach (var other in RingBehaviourLogic.Instance.Rings)
        {
            if (other == this || other.IsLeaving || !LiesUnder(other, out var x, out var slant))
                continue;

            var way = MathF.Max(((end.X - x) * end.Outwards) - (HalfWidth / slant), 0);
            if (way < distance)
                (distance, stopper) = (way, other);
        }

        return (distance, stopper);
    }

    /// <summary>Moves an end that leans on another band by a step of the finger.</summary>
    /// <param name="inwards">Else towards its mole.</param>
    public void RingDragDeformUpdate(RingEnd end, bool inwards)
    {
        var wasStopped = end.Pull >= end.StopPull;
        var pull = GetShapeWeight(end, inwards ? DragPerStep : -DragPerStep);
        end.Pull = Math.Clamp(pull, end.RestPull, end.StopPull);
        if (wasStopped && end.Pull < end.StopPull)
            PlayAudios.Instance.PlaySound(SoundKind.Stretch, isLoop: false);
        if (pull - NearRest <= end.RestPull)
            PutBack(end);
    }

    /// <summary>The finger lets an end go before it is back: it snaps to the band in its way.</summary>
    public void DragMouseUpUpdate(RingEnd end)
    {
        MiniVibration.PlayPreset(MiniVibration.PresetType.HeavyImpact);
        if (end.Pull < end.StopPull)
            end.Pedestal.OcclusionDetectionEnable();
    }

    /// <summary>Another band leans on this one until it is told that it no longer does.</summary>
    internal void LockRing(Ring other)
    {
        if (!leaning.Add(other) || leaning.Count > 1)
            return;

        look.Values.Set(Tint, new Color(0.5f, 0.5f, 0.5f));
        Head.Pedestal.AnimationLock();
        End.Pedestal.AnimationLock();
    }

    internal void UnLockRing(Ring other)
    {
        if (!leaning.Remove(other) || IsLocked)
            return;

        look.Values.Set(Tint, oldColor);
        foreach (var end in (ReadOnlySpan<RingEnd>)[Head, End])
            if (end.IsAtRest)
                end.Pedestal.AnimationLoop();
    }

    protected override void OnCreate()
    {
        look = Get<MeshRenderer>();
        oldColor = look.Values.GetColor(Tint);
        Head = new RingEnd(this, E_HeadOrEnd.Head);
        End = new RingEnd(this, E_HeadOrEnd.End);
    }

    protected override void OnFixedUpdate()
    {
        if (isSpringing)
            RingDeformSpringing();
        foreach (var end in (ReadOnlySpan<RingEnd>)[Head, End])
            if (end.IsReleased)
                RingDeformUpdate(end);
    }

    private static int ShapeOf(E_HeadOrEnd end) => end == E_HeadOrEnd.Head ? 1 : 0;

    /// <param name="x">Where they cross, along this band.</param>
    /// <param name="slant">The sine of the angle between them.</param>
    private bool LiesUnder(Ring other, out float x, out float slant)
    {
        var (way, otherWay, between) = (Transform.Right, other.Transform.Right, other.Transform.Position - Transform.Position);
        var turned = Cross(way, otherWay);
        x = Cross(between, otherWay) / turned;
        slant = MathF.Abs(turned);
        var otherX = Cross(between, way) / turned;
        return x > End.X && x < Head.X && otherX > other.End.X && otherX < other.Head.X
            && Transform.Position.Y + (way.Y * x) < other.Transform.Position.Y + (otherWay.Y * otherX);

        static float Cross(Vector3 a, Vector3 b) => (a.X * b.Z) - (a.Z * b.X); // as seen from above
    }

    private void RingDeformUpdate(RingEnd end)
    {
        end.Pull = MathF.Min(end.Pull + PullPerStep, end.StopPull);
        if (end.Pull < end.StopPull)
            return;

        end.IsReleased = false;
        if (end.Pedestal.isComplete)
        {
            Bounce();
            Complete(end);
            return;
        }

        // What was in its way may have left meanwhile.
        if (LookAhead(end).Stopper != end.Stopper)
        {
            end.Pedestal.OcclusionDetectionEnable();
            return;
        }

        Bounce();
        end.Stopper!.LockRing(this);
        RingBehaviourLogic.Instance.ShowGuide();
    }

    /// <summary>It wobbles.</summary>
    internal void Bounce()
    {
        isSpringing = true;
        PlayAudios.Instance.PlaySound(SoundKind.Bounce, isLoop: false);
        MiniVibration.PlayPreset(MiniVibration.PresetType.LightImpact);
    }

    private void RingDeformSpringing()
    {
        swing += swings % 2 == 0 ? WobblePerStep : -WobblePerStep;
        if (MathF.Abs(swing) >= 1)
            swings++;
        if (swings >= Swings)
            (isSpringing, swings, swing) = (false, 0, 0);
        look.BlendWeights[2] = swing;
    }

    private void PutBack(RingEnd end)
    {
        end.Pull = end.RestPull;
        end.Handle.isDrag = false;
        end.Pedestal.AnimationLoop();
        var stopper = end.Stopper;
        end.Stopper = null;
        if (stopper != null && stopper != OtherThan(end).Stopper)
            stopper.UnLockRing(this);
        RingBehaviourLogic.Instance.ShowGuide();
    }

    /// <summary>Flies off, beyond the end that still holds it.</summary>
    private void Complete(RingEnd end)
    {
        IsGone = true;
        foreach (var other in (ReadOnlySpan<Ring?>)[Head.Stopper, End.Stopper])
            if (other != null)
                other.UnLockRing(this);
        PlayAudios.Instance.PlaySound(SoundKind.Snap, isLoop: false);
        Transform.SpinLocalTo(new Vector3(Chance.Range(480, 720), 0, 0), 3);
        Transform.MoveLocalXTo(Transform.LocalPosition.X - (end.Outwards * 0.5f), 0.5f).OnComplete(() => Object.Parent!.Active = false);
        Head.Pedestal.Leave();
        End.Pedestal.Leave();
        RingBehaviourLogic.Instance.LoseRing(this);
    }
}
