using System.Numerics;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>A puzzle's scene: its things answer the finger, the duck watches, and when it is solved, it shows how that ended.</summary>
public sealed class Stage : Component
{
    private const float Patience = 8;
    private const float Depth = 0.01f; // between one sorting order and the next
    private const float Behind = 0.01f; // how much of that is left to what the finger can do nothing with

    /// <summary>What to begin with. When nothing happens for long, the duck points it out.</summary>
    public List<Transform> Guide = [];

    /// <summary>Whether a hand shows how <see cref="Guide"/> is touched, or dragged along.</summary>
    public bool HasHand;

    private readonly Rest rest = new();
    private SceneObject? duck;
    private SceneObject? ending;
    private PointingHand? hand;
    private bool isOver;

    /// <summary>The duck shakes her head.</summary>
    public void Refuse() => Answer(static duck => duck.ShakePosition(new Vector3(0.12f, 0, 0), 0.7f));

    /// <summary>The player has done what the hand shows.</summary>
    public void PutHandAway()
    {
        if (hand != null)
            hand.Object.Destroy();
        hand = null;
    }

    protected override void OnCreate()
    {
        EventManager.Instance.AddListener(EventDefine.LEVEL_PASSED, End);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Progress);
    }

    protected override void OnStart()
    {
        duck = Object.FindChild("Duck");
        Prepare(Object);
        ResMgr.Instance.LoadAsync<SceneObject>($"End/{GameDataMgr.LevelInfo.Index}", loaded => ending = loaded);
        if (HasHand)
            UIManager.Instance.Create("Hand", UILayer.bot, Point);
    }

    protected override void OnUpdate()
    {
        if (rest.Count() < Patience || isOver)
            return;

        rest.Restart();
        Hop();
        var first = Guide.Count > 0 && Guide[0] != null ? Guide[0].Find<Prop>(In.Parents) : null;
        if (first != null)
            first.Wobble();
    }

    protected override void OnDestroy()
    {
        EventManager.Instance.RemoveListener(EventDefine.LEVEL_PASSED, End);
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Progress);
        PutHandAway();
    }

    /// <summary>
    /// All that is seen can be touched; what is drawn later lies nearer to the finger. What can only wobble lies behind the
    /// rest, so that a thing that was dropped there can be taken back.
    /// </summary>
    private static void Prepare(SceneObject group)
    {
        foreach (var thing in group.Children)
        {
            if (thing.Name == "Place")
                continue;

            var picture = thing.Find<SpriteRenderer>();
            var figure = thing.Find<SortingGroup>();
            if (figure == null && (picture == null || thing.Find<Decor>() != null))
                Prepare(thing);
            if ((figure == null && picture == null) || thing.Find<Decor>() != null)
                continue;

            var place = thing.Transform.Position;
            var depth = thing.Find<IHandled>() != null ? Depth : Depth * Behind;
            thing.Transform.Position = place with { Z = -depth * (figure != null ? figure.SortingOrder : picture!.SortingOrder) };
            thing.GetOrAdd<Prop>();
        }
    }

    private void Point(SceneObject? made)
    {
        if (made == null)
            return;

        if (Object == null || isOver)
        {
            UIManager.Instance.Destory(made);
            return;
        }

        hand = made.Get<PointingHand>();
        hand.Show([.. Guide]);
    }

    private void Progress(TargetController.TargetInfo piece) => PutHandAway();

    private void End()
    {
        isOver = true;
        PutHandAway();
        if (ending != null)
            Add<Ending>().Play(ending);
    }

    private void Hop()
    {
        if (duck != null)
            duck.Transform.PunchPosition(new Vector3(0, 0.3f, 0), 0.6f, 2).Id(this);
    }

    private void Answer(Func<Transform, Tween> move)
    {
        if (duck == null || Tweens.IsRunning(this) || isOver)
            return;

        var picture = duck.Get<SpriteRenderer>();
        var usual = picture.Sprite;
        picture.Sprite = GameMgr.Instance.DuckNo;
        move(duck.Transform).Id(this).OnComplete(() => picture.Sprite = usual);
    }
}
