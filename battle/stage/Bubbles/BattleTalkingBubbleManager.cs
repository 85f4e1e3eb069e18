using System.Numerics;
using Engine;
using War.Base;
using War.Script;

namespace War.Battle;

/// <summary>All bubbles over the stage: what actors say, labels, and who somebody is when he is tapped.</summary>
[Needs(typeof(UiRect))]
public sealed class BattleTalkingBubbleManager : BattleComponent
{
    public BattleTalkingBubbleStyle? style;
    public BattleTalkingBubbleCollection? collection;
    public List<BattleStaticBubble> staticBubbles = [];

    [NotStored]
    public bool ignoreClick;

    private int lastTapFrame = -1;

    /// <summary>Those that are seen.</summary>
    public List<BattleTalkingBubble> dynamicBubbles { get; } = [];

    public Dictionary<BattleActorNode, List<BattleStaticBubble>> staticBubbleIndex { get; } = [];

    /// <summary>The one that is open, and whose it is.</summary>
    public SceneObject? introductionBubble { get; private set; }

    public BattleActorNode? actorNode { get; private set; }

    /// <summary>Lets an actor say something.</summary>
    public void Show(BattleActorNode node, string text)
    {
        if (collection == null || node == null || node.card == null || hub == null || hub.player == null || hub.player.random == null)
            return;

        var bubble = collection.SelectTalkingBubble(node.bubbleStyle, hub.player.random);
        if (bubble != null)
            Show(bubble.Object, text, new Vector3(node.card.GetAnchorPoint(null), 0));
    }

    public void Show(SceneObject? template, string? text, Vector3 worldPos)
    {
        if (template == null || string.IsNullOrEmpty(text))
            return;

        var shown = Scene.Create(template, Object);
        Place(shown, worldPos);
        var bubble = shown.Get<BattleTalkingBubble>();
        bubble.manager = this;
        bubble.Show(text);
    }

    /// <summary>Tells who stands on a place. If that is told already, it goes on to what he says, and then ends.</summary>
    /// <param name="state">With what to begin, see <see cref="BubbleState"/>.</param>
    public void Show(BattleActorNode node, int state, string? tipStr)
    {
        if (node.role == null || node.role.IsDead())
        {
            DestroyBattleIntroductionBubble();
            return;
        }

        if (node == actorNode)
        {
            if (introductionBubble != null)
                introductionBubble.Get<BattleIntroductionBubble>().SwitchState();
            return;
        }

        if (collection == null || node.card == null || !node.role.bubbleData.valid)
            return;

        var bubble = collection.SelectIntroductionBubble(node.bubbleStyle);
        Show(bubble != null ? bubble.Object : null, node.role.bubbleData, new Vector3(node.card.GetAnchorPoint(null), 0), state, tipStr);
        actorNode = node;
    }

    /// <inheritdoc cref="Show(BattleActorNode, int, string?)"/>
    public void ShowInLocalization(BattleActorNode node, int state, string? tipStr) => Show(node, state, tipStr);

    public void Show(SceneObject? template, BattleBubbleData data, Vector3 worldPos, int state, string? tipStr)
    {
        DestroyBattleIntroductionBubble();
        var shown = template != null ? SceneObjectPool.GetTemplatePoolSceneObject(template, PoolType.IntroductionBubble, Transform, instantiateInWorldSpace: false) : null;
        if (shown == null)
            return;

        introductionBubble = shown;
        Place(shown, worldPos);
        shown.Active = true;
        var bubble = shown.Get<BattleIntroductionBubble>();
        bubble.manager = this;
        bubble.SetData(data, (BubbleState)state, tipStr);
    }

    public void DestroyBattleIntroductionBubble()
    {
        if (introductionBubble != null)
        {
            introductionBubble.Get<BattleIntroductionBubble>().Reset();
            SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.IntroductionBubble, introductionBubble);
        }

        (introductionBubble, actorNode) = (null, null);
    }

    public void SetStaticBubbleActive(BattleActorNode node, bool active)
    {
        if (staticBubbleIndex.TryGetValue(node, out var bubbles))
            foreach (var bubble in bubbles)
                bubble.Object.Active = active;
    }

    /// <summary>Hears a tap on the stage, and tells whether it was on an actor.</summary>
    public bool OnClick(Vector2 position)
    {
        if (ignoreClick || hub == null || hub.battleCamera == null || hub.actorManager == null)
            return false;
        if (lastTapFrame == Time.Frame) // the bubble has had it
            return true;

        var point = hub.battleCamera.ScreenToWorld(position, hub.battleCamera.NearPlane);
        var node = hub.actorManager.GetNodeAtPosition(new Vector2(point.X, point.Y));
        if (node == null)
        {
            DestroyBattleIntroductionBubble();
            return false;
        }

        Show(node, (int)BubbleState.STATE_INTRADUCTION, "");
        return true;
    }

    public override void LayoutLoaded()
    {
        var find = BattleEvent.OnRequireBubbleText;
        foreach (var bubble in staticBubbles)
        {
            string? text = null;
            if (find != null)
                Guarded.Call(() => text = find(bubble.bubbleId));
            bubble.Show(text);
        }
    }

    public override void InitializeAfterLoad()
    {
        foreach (var node in staticBubbleIndex.Keys)
            if (node.card == null)
                SetStaticBubbleActive(node, false);
    }

    public override void NotifyBattleBegin() => ignoreClick = false;

    public override void NotifyBattleEnd() => ignoreClick = true;

    public override void NotifyDead(Role role)
    {
        if (role.node != null)
            SetStaticBubbleActive(role.node, false);
        if (role.node == actorNode)
            DestroyBattleIntroductionBubble();
    }

    public override void Reset()
    {
        Clear();
        LayoutLoaded();
        InitializeAfterLoad();
    }

    public override void Clear()
    {
        foreach (var bubble in dynamicBubbles)
            bubble.Object.Destroy();
        dynamicBubbles.Clear();
        DestroyBattleIntroductionBubble();
    }

    /// <summary>An open bubble was tapped, so what lies behind it wasn't.</summary>
    internal void NoteTap() => lastTapFrame = Time.Frame;

    protected override void OnCreate()
    {
        base.OnCreate();
        var scaler = Find<CanvasScaler>();
        if (hub != null && scaler != null)
            hub.scalers.Add(scaler);
        foreach (var bubble in staticBubbles)
        {
            if (bubble.Object.Name.Split('_') is not [_, var number] || !int.TryParse(number, out var place))
                continue;

            var nodes = hub != null && hub.actorManager != null ? hub.actorManager.nodeList : [];
            var node = place >= 0 && place < nodes.Count ? nodes[place] : null;
            if (node == null)
                continue;

            if (!staticBubbleIndex.TryGetValue(node, out var known))
                staticBubbleIndex[node] = known = [];
            known.Add(bubble);
        }
    }

    protected override void OnStart()
    {
        if (hub != null && hub.input != null)
            hub.input.RegisterOnClickHandler(OnClick);
    }

    private void Place(SceneObject bubble, Vector3 worldPos)
    {
        bubble.Transform.LocalScale = Vector3.One;
        if (hub != null && hub.battleCamera != null && hub.battleCamera.WorldToCanvas(worldPos, (UiRect)Transform) is { } point)
            ((UiRect)bubble.Transform).AnchorOffset = point;
    }
}
