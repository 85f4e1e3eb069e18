using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.Componet;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Goes to and fro until a press anywhere, except on what the finger can move, lets it fall.</summary>
public sealed class MoveBothPoint : Component, IHandled
{
    public List<Vector3> Poses = [Vector3.Zero, Vector3.Zero];
    public float Speed = 1;

    /// <summary>How strongly it falls.</summary>
    public float DownScale = 2.5f;
    public bool IsListenClick;

    /// <summary>Whether it looks where it goes; its picture looks to the right.</summary>
    public bool Turns;

    private Body2D rb2 = null!;
    private MoveOnPanthPhyComp path = null!;
    private bool isFalling;

    /// <summary>It has fallen on something.</summary>
    public Action? CollisionCallBack { get; set; }

    private bool IsPressed => Input.WasPressed(Key.MouseLeft) && !Pointers.IsOverUi() && Scene.FindAll<DragBehavior>().TrueForAll(static drag => !Touch.ColliderOf(drag.Object).Contains(Touch.Pointer));

    protected override void OnStart()
    {
        rb2 = Get<Body2D>();
        rb2.GravityScale = 0;
        var components = Add<ComponentMgr>();
        components.AddData(new MoveableData(0) { Speed = Speed });
        path = new MoveOnPanthPhyComp(components, rb2) { Path = [.. Poses] };
        components.AddComponent(path);
    }

    protected override void OnUpdate()
    {
        if (Turns && path.Enable)
            Get<SpriteRenderer>().FlipX = path.IsBack;
        if (!IsListenClick || !IsPressed)
            return;

        (IsListenClick, path.Enable, isFalling) = (false, false, true);
        rb2.Velocity = Vector2.Zero;
        rb2.GravityScale = DownScale;
        GameMgr.Instance.PlaySound(false, "PickUp", 0);
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (!isFalling)
            return;

        isFalling = false;
        rb2.GravityScale = 0;
        rb2.Velocity = Vector2.Zero;
        CollisionCallBack?.Invoke();
    }
}

/// <summary>Two things that move have to meet.</summary>
public sealed class ItemMoveLevelBehavior : LevelBehavior
{
    private const float LookAtMiss = 0.9f;

    /// <summary>What is seen of a miss, at the first thing's place, before the level begins again.</summary>
    public SceneObject? Ani;
    public MoveBothPoint Item1 = null!;
    public MoveBothPoint Item2 = null!;

    /// <summary>What they look like when they have met.</summary>
    public Sprite? Win1;
    public Sprite? Win2;
    public float Threshold = 0.1f;

    /// <summary>Where they go then.</summary>
    public Transform? CompletePos1;
    public Transform? CompletePos2;
    public bool winHide1;
    public bool winHide2;
    public Vector3 offset2;

    /// <summary>Whether their heights count, not their widths.</summary>
    public bool vertical = true;

    protected override void OnCreate()
    {
        base.OnCreate();
        Item1.CollisionCallBack = Judge;
    }

    private void Judge()
    {
        Item1.CollisionCallBack = null;
        var (first, second) = (Touch.BoundsOf(Item1.Object), Touch.BoundsOf(Item2.Object));
        var reach = (vertical ? first.Height + second.Height : first.Width + second.Width) / 2;
        var way = first.Center - second.Center - Touch.Flat(offset2);
        if (way.Length() <= reach + Threshold)
            Meet();
        else
            Miss();
    }

    private void Meet()
    {
        Item2.Get<ComponentMgr>().Enabled = false;
        Change(Item1.Object, Win1);
        Change(Item2.Object, Win2);
        var goes1 = Go(Item1.Object, winHide1 ? null : CompletePos1, Pass);
        var goes2 = Go(Item2.Object, winHide2 ? null : CompletePos2, goes1 ? null : Pass);
        if (!goes1 && !goes2)
            Pass();
        Item1.Object.Active = !winHide1;
        Item2.Object.Active = !winHide2;
    }

    private void Miss()
    {
        if (Ani != null)
        {
            Ani.Transform.Place(Touch.Flat(Item1.Transform.Position));
            Ani.Active = true;
            Item1.Object.Active = false;
        }

        Refuse(Item1.Transform.Position);
        Tweens.CallLater(LookAtMiss, Restart).For(this);
    }

    private static void Change(SceneObject item, Sprite? picture)
    {
        if (picture != null)
            item.Get<SpriteRenderer>().Sprite = picture;
    }

    private static bool Go(SceneObject item, Transform? goal, Action? arrived)
    {
        if (goal == null)
            return false;

        item.Get<Body2D>().Simulated = false;
        var mover = item.Add<MoveToTarget>();
        (mover.Target, mover.Speed, mover.CallBack) = (goal, 5, arrived);
        return true;
    }
}

/// <summary>Tells others whom an object bumps into, and who comes into its triggers.</summary>
public sealed class PhysicsCB : Component
{
    public Action<SceneObject, Contact2D>? CEnter { get; set; }

    public Action<SceneObject, Contact2D>? CStay { get; set; }

    public Action<SceneObject, Contact2D>? CExit { get; set; }

    public Action<SceneObject, Collider2D>? TEnter { get; set; }

    public Action<SceneObject, Collider2D>? TStay { get; set; }

    public Action<SceneObject, Collider2D>? TExit { get; set; }

    protected override void OnContactBegin2D(Contact2D contact) => CEnter?.Invoke(Object, contact);

    protected override void OnContactStay2D(Contact2D contact) => CStay?.Invoke(Object, contact);

    protected override void OnContactEnd2D(Contact2D contact) => CExit?.Invoke(Object, contact);

    protected override void OnTriggerBegin2D(Collider2D other) => TEnter?.Invoke(Object, other);

    protected override void OnTriggerStay2D(Collider2D other) => TStay?.Invoke(Object, other);

    protected override void OnTriggerEnd2D(Collider2D other) => TExit?.Invoke(Object, other);
}

/// <summary>Tells others what the finger does to an object.</summary>
public sealed class MouseCB : Component, IHandled
{
    public Action<SceneObject>? Enter { get; set; }

    public Action<SceneObject>? Over { get; set; }

    public Action<SceneObject>? Exit { get; set; }

    public Action<SceneObject>? Down { get; set; }

    public Action<SceneObject>? Drag { get; set; }

    public Action<SceneObject>? Up { get; set; }

    protected override void OnMouseEnter() => Enter?.Invoke(Object);

    protected override void OnMouseOver() => Over?.Invoke(Object);

    protected override void OnMouseExit() => Exit?.Invoke(Object);

    protected override void OnMouseDown() => Down?.Invoke(Object);

    protected override void OnMouseDrag() => Drag?.Invoke(Object);

    protected override void OnMouseUp()
    {
        if (!Input.IsCanceled)
            Up?.Invoke(Object);
    }
}

/// <summary>Things are taken away until something else drops, on layer 12 safely, on layer 11 not.</summary>
public sealed class DropLevelBehavior0 : LevelBehavior
{
    private const string Gone = "PS_BaoZa02";
    private const int SafeLayer = 12;
    private const int HardLayer = 11;
    private const float LookAtMiss = 0.9f;

    public PhysicsCB MainItem = null!;

    /// <summary>Has all that can be taken away.</summary>
    public Transform OtherItem = null!;

    /// <summary>What is seen of a hard landing, at that place, before the level begins again.</summary>
    public SceneObject? Ani;
    public Sprite? MainSpriteWin;

    protected override void OnCreate()
    {
        base.OnCreate();
        MainItem.CEnter = Land;
        foreach (var item in OtherItem.Object.Children)
            foreach (var part in item.FindAll<Collider2D>(In.AllChildren))
                part.Add<MouseCB>().Up = _ => Take(item);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Settle);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, Lift);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Settle);
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, Lift);
    }

    /// <summary>What the player puts down catches things only where it belongs, not in his hand.</summary>
    private static void Settle(TargetController.TargetInfo piece) => piece.owner.Get<Collider2D>().IsTrigger = false;

    private static void Lift(TargetController.TargetInfo piece) => piece.owner.Get<Collider2D>().IsTrigger = true;

    private void Take(SceneObject item)
    {
        ParticleMgr.Instance.Play(Gone, item.Transform.Position);
        item.Active = false;
    }

    private void Land(SceneObject item, Contact2D contact)
    {
        var layer = contact.Other.Object.Layer;
        if (layer is not (SafeLayer or HardLayer))
            return;

        MainItem.CEnter = null;
        foreach (var part in OtherItem.FindAll<MouseCB>(In.AllChildren))
            part.Up = null;
        if (layer == SafeLayer)
        {
            Stop(item);
            Pass();
            return;
        }

        ParticleMgr.Instance.Play(Gone, item.Transform.Position);
        if (Ani != null)
        {
            Ani.Transform.Place(Touch.Flat(item.Transform.Position));
            Ani.Active = true;
        }

        item.Active = false;
        if (contact.Other.Find<Reply>() != null)
            Refuse(contact.Other.Object);
        else
            Refuse(item.Transform.Position);
        Tweens.CallLater(LookAtMiss, Restart).For(this);
    }

    private void Stop(SceneObject item)
    {
        item.Get<Body2D>().Simulated = false;
        if (MainSpriteWin == null)
            return;

        item.Get<SpriteRenderer>().Sprite = MainSpriteWin;
        item.Transform.Rotation = Quaternion.Identity;
    }
}
