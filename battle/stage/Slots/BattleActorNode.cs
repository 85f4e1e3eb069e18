using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>A place on the stage: it takes an actor in, fits it behind its mask, and scales the whole.</summary>
public class BattleActorNode : Component
{
    public Flag flags;

    /// <summary>The bit of the stencil that the mask sets.</summary>
    public int MaskID;

    /// <summary>Has the mesh that is the place's outline.</summary>
    public SceneObject? Mask;

    public Vector3 torward;

    /// <summary>The layers of an actor that are seen, and those that the mask cuts.</summary>
    public LayerSet showLayer = LayerSet.All;
    public LayerSet maskedLayer = LayerSet.All;

    /// <summary>The actor's box, if <see cref="Flag.ManualBound"/> says so; else it is that of the mask.</summary>
    public Box bounds;

    /// <summary>Has the mesh of what a picture of the place shows.</summary>
    public SceneObject? Frame;
    public NodeSnapshotManager? snapshotManager;
    public BattleHud? Hud;

    /// <summary>How the actor flies at targets, by their places, and which of these it does where none fits.</summary>
    public List<BattleActorMoveAttackCfg> actorMoveAttackCfg = [];
    public int defaultActorMoveAttackId;

    /// <summary>The shapes of the place and of its edge, for effects that fill them.</summary>
    public Mesh? gridMesh;
    public Mesh? edgeMesh;

    /// <summary>The bits of the bubbles that fit here, see <see cref="BubbleStyle"/>.</summary>
    public int bubbleStyle;

    public Transform? row;
    public Transform? area;

    /// <summary>The band of sorting orders: each has a thousand.</summary>
    public int order;

    /// <summary>How much of a scale the place takes.</summary>
    public float scaleAttenuation = 1;

    [NotStored]
    public ActorNodeResetting resetFlag;

    [NotStored]
    public int Position = -1;

    [NotStored]
    public Role? role;

    [NotStored]
    public Card? card;

    [NotStored]
    public Card? backgroundCard;

    [NotStored]
    public BattleActorManager? manager;

    private readonly List<Vector2> vb = [];
    private readonly List<int> ib = [];
    private bool isInBand;

    [Flags]
    public enum Flag
    {
        None = 0,
        UseRayBackground = 1,
        ManualBound = 2,
    }

    [Flags]
    public enum ActorNodeResetting
    {
        None = 0,
        HideBg = 1,
    }

    /// <summary>How far the place has been moved for the shape of the screen.</summary>
    internal Vector3 Spread { get; set; }

    /// <summary>The box around the mask, in the world.</summary>
    internal Box GridBounds => MaskMesh == null ? Box.Around(Transform.Position, Vector3.Zero) : MaskMesh.Bounds;

    /// <summary>The box into which actors are fitted, in the world.</summary>
    public Box aligmentBounds => flags.HasFlag(Flag.ManualBound) ? bounds.Moved(Transform.ToWorld) : GridBounds;

    private MeshRenderer? MaskMesh => Mask == null ? null : Mask.Find<MeshRenderer>();

    private int Stencil => 1 << (MaskID & 31);

    public void AttachActor(SceneObject actor)
    {
        card = actor.GetOrAdd<Card>();
        isInBand = false;
        card.SetupTransform(aligmentBounds, Transform);
        card.SetupStencil(Stencil, maskedLayer);
        card.SetupLayer(showLayer);
    }

    public void DettachActor()
    {
        if (card == null)
            return;

        card.Object.Active = true;
        card.Transform.LocalPosition = Vector3.Zero;
        card.Transform.LocalScale = Vector3.One;
        card = null;
    }

    /// <summary>Moves the actor into the place's band of sorting orders, and what is on the mask in front of it.</summary>
    public void AutoAssignRenderOrder()
    {
        if (card == null || manager == null)
            return;

        ResetRenderOrder();
        card.GetSortingOrderRange(out _, out var max);
        card.SetupSortingOrderOffset(order * 1000);
        isInBand = true;
        var front = Mask != null && Mask.Children.Count > 0 ? Mask.Children[0].Find<MeshRenderer>() : null;
        if (front != null)
            front.SortingOrder = (order * 1000) + max + 1;
    }

    public void ResetRenderOrder()
    {
        if (card != null && isInBand)
            card.RevertSortingOrderOffset();
        isInBand = false;
    }

    public virtual void SetScale(float scale)
    {
        var size = new Vector3(((scale - 1) * scaleAttenuation) + 1);
        Transform.LocalScale = size;
        if (Mask != null)
            Mask.Transform.LocalScale = size;
        if (Hud != null)
            Hud.SetScale(size);
    }

    public void SetBackground(SceneObject? background)
    {
        if (background == null)
            return;

        backgroundCard = background.GetOrAdd<Card>();
        background.SetParent(Object, keepWorldPose: false);
        background.Transform.LocalPosition = Vector3.Zero;
        backgroundCard.SetupStencil(Stencil, LayerSet.All);
    }

    public void ClearBackground()
    {
        if (backgroundCard != null)
            backgroundCard.SetupStencil(1, LayerSet.None);
    }

    public void NotifyDead()
    {
        if (card != null)
            card.Object.Active = false;
        MarkResetting(ActorNodeResetting.HideBg);
    }

    public void NotifyRevive()
    {
        if (card != null)
            card.Object.Active = true;
    }

    public void MarkResetting(ActorNodeResetting value)
    {
        resetFlag |= value;
        if (value != ActorNodeResetting.HideBg)
            Log.Error($"unsupported ActorNodeResetting type:{value}");
    }

    /// <summary>Undoes what a battle has done to the actor, death included.</summary>
    public void Reset()
    {
        if (card != null)
        {
            card.Restart();
            card.Reset();
        }

        resetFlag = ActorNodeResetting.None;
    }

    /// <summary>Whether a point of the world lies on the place.</summary>
    public bool Intersect(Vector2 point)
    {
        point -= new Vector2(Spread.X, Spread.Y);
        for (var i = 0; i + 2 < ib.Count; i += 3)
            if (PointInTriangle(point, vb[ib[i]], vb[ib[i + 1]], vb[ib[i + 2]]))
                return true;
        return false;
    }

    /// <summary>Its edges belong to a triangle.</summary>
    public static bool PointInTriangle(Vector2 point, Vector2 a, Vector2 b, Vector2 c)
    {
        var (first, second, third) = (Side(point, a, b), Side(point, b, c), Side(point, c, a));
        return !((first < 0 || second < 0 || third < 0) && (first > 0 || second > 0 || third > 0));

        static float Side(Vector2 a, Vector2 b, Vector2 c) => ((a.X - c.X) * (b.Y - c.Y)) - ((b.X - c.X) * (a.Y - c.Y));
    }

    protected override void OnStart()
    {
        var mask = MaskMesh;
        if (mask == null || mask.Mesh == null)
            return;

        foreach (var vertex in mask.Mesh.Vertices)
        {
            var point = mask.Transform.PointToWorld(vertex) - Spread;
            vb.Add(new Vector2(point.X, point.Y));
        }

        ib.AddRange(mask.Mesh.Triangles);
        mask.OwnMaterial.Blend = Blend.Alpha;
    }
}
