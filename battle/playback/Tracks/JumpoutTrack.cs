using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>Lets a copy of an actor's card jump out in front of the stage.</summary>
public sealed class JumpoutTrack : NodeTrack;

public sealed class JumpoutClip : SkillClip<JumpoutBehaviour>;

public sealed class JumpoutBehaviour : NodeBehaviour
{
    /// <summary>What happens to the actor's own card, and to the one that jumps.</summary>
    public Param inner = new();
    public Param outter = new();

    /// <summary>The layers of the card that jump along.</summary>
    public LayerSet jumpoutLayer = LayerSet.All;

    private Card? jumper;
    private bool isPooled;
    private bool isOver;
    private BattleJumpoutManager? manager;
    private Transform? place;
    private Vector3 start;
    private bool hasInnerActed;
    private bool hasOuterActed;

    public override void OnGraphStart()
    {
        manager = node != null && node.manager != null && node.manager.hub != null ? node.manager.hub.jumpoutManager : null;
        if (Card == null || manager == null)
            return;

        place = manager.AllocJumpoutNode();
        place.Position = start = node!.Transform.Position;
        place.LocalScale = Vector3.One; // the last who jumped has left it as small as he was at the end

        isPooled = node.role?.res != null;
        if (isPooled)
            SceneObjectPool.GetAsyncWithCache(CachedSceneObjectPool.Cached_Type_Character, node.role!.res!, null, Take, autoRelease: false);
        else
            SetUp(Scene.Create(Card));
    }

    public override void OnFrame(in ClipFrame frame)
    {
        if (jumper == null || place == null)
            return;

        place.Position = start;
        var part = PartOf(frame);
        if (Card != null)
            inner.Show(Card, part, ref hasInnerActed);
        outter.Show(jumper, part, ref hasOuterActed);
        if (node != null && node.manager != null && jumper.config != null)
            KeepInside(node.manager.sceneBounds, jumper.config, place);
    }

    public override void OnGraphStop()
    {
        isOver = true;
        if (jumper != null && isPooled)
            GiveBack(jumper);
        else if (jumper != null)
            jumper.Object.DestroyNow();
        if (Card != null)
        {
            Card.avatar = null;
            hasInnerActed = true;
            inner.Show(Card, 1, ref hasInnerActed); // the play may have been broken off
        }

        if (manager != null && place != null)
            manager.ReleaseJumpoutNode(place);
        (jumper, place) = (null, null);
    }

    private static void GiveBack(Card jumper)
    {
        jumper.MarkResetting(CardResetting.CardColor);
        jumper.MarkResetting(CardResetting.SortingLayer);
        jumper.Reset();
        jumper.SetSpriteAlpha(1, LayerSet.All);
        SceneObjectPool.ReleaseWithCache(CachedSceneObjectPool.Cached_Type_Character, jumper.Object);
    }

    private void Take(EngineObject? model)
    {
        if (model is not SceneObject copy)
            return;

        if (isOver || Card == null) // it comes too late
            SceneObjectPool.ReleaseWithCache(CachedSceneObjectPool.Cached_Type_Character, copy);
        else
            SetUp(copy.GetOrAdd<Card>());
    }

    private void SetUp(Card copy)
    {
        jumper = copy;
        jumper.SetupTransform(manager!.GetJumpBounds(node!), place);
        jumper.Object.Active = true;
        Card!.avatar = jumper;
        jumper.SetupLayer(jumpoutLayer);
        jumper.SetupStencil(1, LayerSet.None);
        jumper.SetupSortingLayerName("Jumpout");
        jumper.SetSpriteAlpha(0, outter.alphaLayer);
    }

    private void KeepInside(in Box scene, CardConfig config, Transform place)
    {
        var low = Local(jumper!.Transform.PointToWorld(new Vector3(config.center - (config.size / 2), 0)));
        var high = Local(jumper.Transform.PointToWorld(new Vector3(config.center + (config.size / 2), 0)));
        var (least, most) = (Local(scene.Min), Local(scene.Max));
        place.LocalPosition += new Vector3(Shift(low.X, high.X, least.X, most.X), Shift(low.Y, high.Y, least.Y, most.Y), 0);

        Vector3 Local(Vector3 point) => manager!.Transform.PointToLocal(point);

        static float Shift(float low, float high, float least, float most) =>
            high > most ? most - high : low < least ? least - low : 0;
    }

    public sealed class Param
    {
        /// <summary>Opacity and size over the clip.</summary>
        public Curve alphaCurve = new(new CurveKey(0, 1));
        public LayerSet alphaLayer = LayerSet.All;
        public Curve scaleCurve = new(new CurveKey(0, 1));
        public float scaleFactor = 1;

        /// <summary>Set once, when that part of the clip is over.</summary>
        public string animatorTrigger = "";
        public float animationDelay;

        internal void Show(Card card, float part, ref bool hasActed)
        {
            card.SetSpriteAlpha(alphaCurve.At(part), alphaLayer);
            if (card.Object.Parent != null)
                card.Object.Parent.Transform.LocalScale = new Vector3(scaleCurve.At(part) * scaleFactor);

            if (hasActed || animatorTrigger.Length == 0 || part < animationDelay || card.animator == null)
                return;

            hasActed = true;
            card.animator.SetTrigger(animatorTrigger);
        }
    }
}
