using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>A hoop with its board.</summary>
public sealed class Backboard : Goal
{
    /// <summary>Swings when a ball falls through.</summary>
    public Transform Net = null!;

    public GlassBarrier GlassBarrier = null!;

    public void setNeedGlass(bool need) => GlassBarrier.Object.Active = need;

    public void OnGoalTrigger(Ball ball)
    {
        ShowGoal();
        Tweens.Kill(Net);
        Net.LocalScale = Vector3.One;
        Net.PunchScale(new Vector3(-0.15f, 0.45f, -0.15f), 0.7f, 4, 0.5f);
    }

    public void OnReSet()
    {
        Fx_Goal.Active = false;
        GlassBarrier.OnReSet();
    }
}

/// <summary>A pane before a hoop: the first ball cracks it, the second breaks it.</summary>
public sealed class GlassBarrier : Component
{
    private const int Strength = 2;

    public SceneObject FxBoom = null!;
    public SceneObject Glass_01 = null!;
    public SceneObject Crack_01 = null!;
    public Collider3D Pane = null!;

    private int canHitNum = Strength;

    public void OnReSet()
    {
        canHitNum = Strength;
        Fresh();
    }

    protected override void OnStart() => Fresh();

    protected override void OnContactEnd3D(Contact3D contact)
    {
        if (canHitNum <= 0 || contact.Other == null || !contact.Other.Object.Name.Contains("Ball"))
            return;

        canHitNum--;
        Fresh();
        if (canHitNum > 0)
        {
            SoundManager.Instance.PlayGlass_crack();
            return;
        }

        SoundManager.Instance.PlayGlass_break();
        Scene.Create(FxBoom, Pane.Bounds.Center, Quaternion.Identity, TrampolineRaceEnter.Instance.gameObj).Destroy(2);
    }

    private void Fresh()
    {
        Pane.Enabled = canHitNum > 0;
        Glass_01.Active = canHitNum > 0;
        Crack_01.Active = canHitNum == 1;
    }
}

/// <summary>A part with a hoop.</summary>
public abstract class BackboardPart : BasePart
{
    public bool NeedGlass;
    public Backboard Backboard = null!;

    public override void OnReSet()
    {
        base.OnReSet();
        onFresh();
        Backboard.OnReSet();
    }

    protected override void OnStart() => onFresh();

    protected virtual void onFresh() => Backboard.setNeedGlass(NeedGlass);
}

/// <summary>A hoop that moves without end.</summary>
public abstract class MovingBackboard : BackboardPart
{
    /// <summary>Seconds a way.</summary>
    public float mTime = 2;

    private float clock;

    protected float Ways(float later = 0) => (clock + later) / mTime;

    protected override void onFresh()
    {
        base.onFresh();
        clock = 0;
    }

    protected override void OnUpdate()
    {
        clock += Time.Step;
        Move();
    }

    protected abstract void Move();
}

/// <summary>Between its place and one farther up or back.</summary>
public abstract class SlidingBackboard : MovingBackboard, IShuttle
{
    protected abstract Vector3 Range { get; }

    public Vector3 WayIn(float seconds) => Range * (Shuttle.FromEnd(Ways(seconds)) - Shuttle.FromEnd(Ways()));

    protected override void Move() => Transform.Position = Init_Pos + (Range * Shuttle.FromEnd(Ways()));
}

public sealed class BackboardFrontBack : SlidingBackboard
{
    public float mDef = 1;

    protected override Vector3 Range => new(0, 0, mDef);
}

public sealed class BackboardUpDown : SlidingBackboard
{
    public float mDef = 2;

    protected override Vector3 Range => new(0, mDef, 0);
}

/// <summary>Looks to the left and to the right.</summary>
public sealed class BackboardRotateLR : MovingBackboard
{
    public float mAngle = 30;

    public BackboardRotateLR() => mTime = 1;

    protected override void Move() => Transform.Angles = new Vector3(0, mAngle * Shuttle.FromMiddle(Ways()), 0);
}

/// <summary>A hoop that hangs on balloons, or stands on boxes.</summary>
public sealed class BackboardWithStackBox : BackboardPart
{
    public StackBoxType[] CurNorMals = [];
    public BoxCtrl BoxCtrl = null!;

    /// <summary>Rests on the boxes, and the hoop sinks with it.</summary>
    public Transform Follow = null!;

    /// <summary>Seen only without boxes.</summary>
    public SceneObject Balloons = null!;

    /// <summary>Seen only with boxes.</summary>
    public SceneObject Stand = null!;

    public override bool HasBoxes => CurNorMals.Length > 0;

    protected override void onFresh()
    {
        base.onFresh();
        BoxCtrl.FreshBox(CurNorMals);
        Backboard.Transform.LocalPosition = new Vector3(0, BoxCtrl.mHeight + 1.5f, 1.5f);
        Balloons.Active = !HasBoxes;
        Stand.Active = HasBoxes;
        Follow.Object.Active = HasBoxes;
        if (!HasBoxes)
            return;

        Follow.LocalPosition = new Vector3(0, BoxCtrl.mHeight + 1, 0);
        Backboard.setFollow(Follow);
    }
}
