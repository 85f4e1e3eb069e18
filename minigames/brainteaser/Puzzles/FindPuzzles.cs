using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Hidden things have to be tapped. A hint lets those blink that are still missing.</summary>
public sealed class FindLevelBehavior0 : LevelBehavior
{
    private const float Blink = 0.2f;
    private const float Blinking = 3;

    /// <summary>The list, with a child "Done" in each entry.</summary>
    public Transform Item = null!;

    /// <summary>The hidden things in the same order, with a child "Done" each.</summary>
    public Transform Target = null!;

    private float timer2 = Blinking;
    private int findCount;

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < Target.Object.Children.Count; i++)
        {
            var target = Target.Object.Children[i].Add<ClickBehavior>();
            var entry = Item.Object.Children[i];
            (target.id, target.CallBack) = (i, found => Find(found, entry));
        }

        EventManager.Instance.AddListener(EventDefine.SHOW_HINT, Hint);
    }

    protected override void OnUpdate()
    {
        if (timer2 >= Blinking)
            return;

        timer2 += Time.Step;
        ShowMissing(timer2 < Blinking && timer2 % (2 * Blink) < Blink);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener(EventDefine.SHOW_HINT, Hint);
    }

    private void Hint()
    {
        if (timer2 >= Blinking)
            timer2 = 0;
    }

    private void ShowMissing(bool on)
    {
        foreach (var target in Target.Object.Children)
            if (!target.Get<SpriteRenderer>().Enabled)
                target.GetChild("Done").Active = on;
    }

    private void Find(SceneObject target, SceneObject entry)
    {
        var picture = target.Get<SpriteRenderer>();
        if (picture.Enabled)
            return;

        picture.Enabled = true;
        entry.GetChild("Done").Active = target.GetChild("Done").Active = true;
        GameMgr.Instance.PlaySound(false, "Found", 1);
        if (++findCount == Target.Object.Children.Count)
            Pass();
    }
}

/// <summary>Missing things appear where the player taps.</summary>
public sealed class FindLevelBehavior1 : LevelBehavior
{
    public Transform Target = null!;

    private int findCount;

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var target in Target.Object.Children)
            target.Add<ClickBehavior>().CallBack = Find;
    }

    private void Find(SceneObject target)
    {
        var picture = target.Get<SpriteRenderer>();
        if (picture.Enabled)
            return;

        picture.Enabled = true;
        GameMgr.Instance.PlaySound(false, "Found", 1);
        if (++findCount == Target.Object.Children.Count)
            Pass();
    }
}

/// <summary>A mask has to be held right over something.</summary>
public sealed class SearchLevelBehavior1 : LevelBehavior
{
    public SpriteRenderer Mask = null!;
    public Transform Target = null!;
    public float limit = 0.1f;

    protected override void OnStart()
    {
        var drag = Mask.Add<DragBehavior>();
        drag.OnMouseDragCallBack = () =>
        {
            if (System.Numerics.Vector2.Distance(Touch.BoundsOf(Mask.Object).Center, Touch.Flat(Target.Position)) > limit)
                return;

            drag.Enabled = false;
            Pass();
        };
    }
}

/// <summary>A lens shows what is hidden, and lets go over it, it comes out.</summary>
public sealed class SerachLevelBehavior0 : LevelBehavior
{
    private const float Shrunk = 0.6f;

    public SpriteRenderer Glass = null!;

    /// <summary>What is dragged.</summary>
    public SceneObject Find = null!;

    /// <summary>Each has a <see cref="MoveToTarget"/>.</summary>
    public List<SpriteRenderer> Arms = [];

    private readonly Dictionary<SpriteRenderer, System.Numerics.Vector3> sizes = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var arm in Arms)
        {
            sizes[arm] = arm.Transform.LocalScale;
            arm.Get<MoveToTarget>().StopMove();
        }

        var drag = Find.Add<DragBehavior>();
        (drag.OnMouseDragCallBack, drag.OnMouseUpCallBack) = (Look, Judge);
    }

    private bool IsSeen(SpriteRenderer arm) => Touch.Meet(arm.Object, Glass.Object);

    private void Look()
    {
        foreach (var arm in Arms)
            if (arm.MaskInteraction != MaskInteraction.None)
                arm.Transform.LocalScale = sizes[arm] * (IsSeen(arm) ? Shrunk : 1);
    }

    private void Judge()
    {
        var isAny = false;
        foreach (var arm in Arms)
        {
            if (arm.MaskInteraction == MaskInteraction.None || !IsSeen(arm))
                continue;

            isAny = true;
            arm.MaskInteraction = MaskInteraction.None;
            arm.Transform.LocalScale = sizes[arm];
            arm.Get<MoveToTarget>().StartMove();
            GameMgr.Instance.PlaySound(false, "Found", 1);
        }

        if (Arms.TrueForAll(static arm => arm.MaskInteraction == MaskInteraction.None))
            Pass();
        else if (!isAny)
            Refuse(CenterOf(Glass.Object));
    }
}
