using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ElasticRings;

/// <summary>A mole that holds an end of a band, and ducks when it is tapped. Its first child is what bobs.</summary>
public sealed class Pedestal : Component
{
    private const float Reach = 0.05f; // moles nearer than that stand on one another
    private const float Duck = 0.1f;
    private const float Shortest = 0.13f; // of a way that is worth letting go for

    /// <summary>How far up it bobs.</summary>
    public float targetPotion = 0.04f;

    /// <summary>Where it is when it ducks.</summary>
    public float Hidden = -0.326f;

    private readonly List<Pedestal> below = []; // hidden by this one
    private Transform headPillar = null!;
    private float height;

    /// <summary>The band whose end it holds.</summary>
    public Ring ring { get; private set; } = null!;

    /// <summary>Which end.</summary>
    public bool isHead { get; private set; }

    /// <summary>Another mole stands on the one at the band's other end, so this end can't be let go.</summary>
    public bool isCollider { get; private set; }

    /// <summary>Its end was let go with nothing in the way.</summary>
    public bool isComplete { get; private set; }

    private E_HeadOrEnd Side => isHead ? E_HeadOrEnd.Head : E_HeadOrEnd.End;

    /// <summary>The mole at the band's other end.</summary>
    private Pedestal Opposite => isHead ? ring.pedestalEnd : ring.pedestalHead;

    /// <summary>What a tap does: lets the end go, until it meets the other one or another band.</summary>
    public void OcclusionDetectionEnable()
    {
        ring.EndRelease(); // of the other end
        if (ring.IsLeaving)
            return;

        var (distance, stopper) = ring.LookAhead(Side);
        if (isCollider || (ring.IsAtRest(Side) && distance < Shortest))
        {
            ring.Bounce();
            return;
        }

        AnimationDown();
        isComplete = stopper == null;
        ring.DragBoxOf(Side).isDrag = !isComplete;
        if (isComplete)
        {
            ShowPedestal();
            ShowOtherPedestal();
        }

        ring.RingDeformEnble(Side, distance, stopper);
    }

    /// <summary>Hides the moles that this one stands on. Their bands can't be let go at the other end either.</summary>
    public void LayerDetectionEnable()
    {
        foreach (var other in Object.Parent!.Parent!.FindAll<Pedestal>(In.AllChildren))
        {
            if (other == this || other.headPillar.Position.Y >= headPillar.Position.Y || Vector3.Distance(other.Transform.Position, Transform.Position) > Reach)
                continue;

            below.Add(other);
            other.Object.Active = false;
            other.Opposite.isCollider = true;
        }
    }

    public void AnimationLoop()
    {
        Tweens.Kill(headPillar);
        headPillar.MoveLocalYTo(height, Duck)
            .OnComplete(() => headPillar.MoveLocalYTo(height + targetPotion, Chance.Range(0.3f, 0.5f)).Loops(-1, Loop.BackAndForth));
    }

    /// <summary>It stays down until its band is back.</summary>
    public void AnimationDown()
    {
        Tweens.Kill(headPillar);
        headPillar.MoveLocalYTo(Hidden, Duck).Ease(Ease.OutExpo);
    }

    public void AnimationLock()
    {
        if (!ring.IsAtRest(Side))
            return;

        Tweens.Kill(headPillar);
        headPillar.MoveLocalYTo(height, Duck);
    }

    internal void Init(Ring ring, bool isHead, float height)
    {
        (this.ring, this.isHead, this.height) = (ring, isHead, height);
        headPillar = Object.Children[0].Transform;
        headPillar.LocalPosition = headPillar.LocalPosition with { Y = height };
        Get<Mole>(In.AllChildren).Color = ring.Color;
        AnimationLoop();
    }

    /// <summary>Its band has gone, and so does the mole.</summary>
    internal void Leave()
    {
        foreach (var look in Object.FindAll<MeshRenderer>(In.AllChildren))
            look.Enabled = false;
        foreach (var collider in FindAll<Collider3D>())
            collider.Enabled = false;
        Tweens.Kill(headPillar);
        RingBehaviourLogic.Instance.Leave(this);
    }

    protected override void OnMouseDown()
    {
        ElasticRingsEnter.Instance.guidePanel.HideGuidePanel();
        if (ring.IsLocked)
            Refusal.Show(headPillar.Object, 0.02f);
        else if (ring.IsAtRest(Side))
            OcclusionDetectionEnable();
    }

    private void ShowOtherPedestal() => Opposite.ShowPedestal();

    /// <summary>The moles below it can be seen and used.</summary>
    private void ShowPedestal()
    {
        foreach (var other in below)
        {
            other.Object.Active = true;
            other.AnimationLoop();
            other.Opposite.isCollider = false;
        }

        below.Clear();
    }
}
