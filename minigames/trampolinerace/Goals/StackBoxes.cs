using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>Levels store the numbers.</summary>
public enum StackBoxType
{
    /// <summary>Two units high; the others are one.</summary>
    NorMal_Long,
    NorMal_Short,
    NorMal_TNT,
}

/// <summary>A pile of boxes. Each ball knocks away one of them at most.</summary>
public sealed class BoxCtrl : Component
{
    public SceneObject Ori_NorMal_Long = null!;
    public SceneObject Ori_NorMal_Short = null!;
    public SceneObject Ori_NorMal_TNT = null!;

    private readonly List<Ball> collisionBalls = [];

    public float mHeight { get; private set; }

    /// <summary>Piles them up anew.</summary>
    /// <param name="boxes">The top one first.</param>
    public void FreshBox(StackBoxType[] boxes)
    {
        collisionBalls.Clear();
        while (Object.Children.Count > 0)
            Object.Children[0].DestroyNow();

        mHeight = 0;
        for (var i = boxes.Length - 1; i >= 0; i--)
        {
            var (original, height) = boxes[i] switch
            {
                StackBoxType.NorMal_Long => (Ori_NorMal_Long, 2),
                StackBoxType.NorMal_Short => (Ori_NorMal_Short, 1),
                _ => (Ori_NorMal_TNT, 1),
            };
            Scene.Create(original, Object).Transform.LocalPosition = new Vector3(0, mHeight + (height / 2f), 0);
            mHeight += height;
        }
    }

    /// <returns>False if the ball has already done so.</returns>
    public bool Knock(Ball ball)
    {
        if (collisionBalls.Contains(ball))
            return false;

        collisionBalls.Add(ball);
        return true;
    }
}

/// <summary>What happens when a ball hits a box.</summary>
public abstract class HitBox : Component
{
    private BoxCtrl pile = null!;
    private bool wasHit;

    protected override void OnCreate() => pile = Get<BoxCtrl>(In.Parents);

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var ball = contact.Other.Object.Find<Ball>();
        if (wasHit || ball == null || !pile.Knock(ball))
            return;

        wasHit = true;
        Fly();
    }

    protected abstract void Fly();
}

public sealed class StackBox : HitBox
{
    protected override void Fly()
    {
        var body = Get<Body3D>();
        body.Frozen = Frozen.None;
        body.AddImpulse(new Vector3(0, 0, -20));
        Transform.ScaleTo(0, 0.5f).Delay(2).OnComplete(() => Object.Destroy());
    }
}

/// <summary>Takes its neighbours along.</summary>
public sealed class StackBoxTNT : HitBox
{
    private const float Radius = 1;

    public SceneObject FxBoom = null!;

    protected override void Fly()
    {
        var reached = new List<Collider3D>();
        Physics3D.FindIn(Area3D.Sphere(Transform.Position, Radius), reached);
        foreach (var other in reached)
            if (other.Object.Name.Contains("StackBox_"))
                other.Object.Destroy();

        Object.Destroy();
        Scene.Create(FxBoom, Transform.Position, Quaternion.Identity, TrampolineRaceEnter.Instance.gameObj).Destroy(2);
        SoundManager.Instance.PlayTNT_explode();
    }
}

/// <summary>A cup on a pile of boxes.</summary>
public sealed class CupWithStackBox : BasePart
{
    public StackBoxType[] CurNorMals = [];
    public BoxCtrl BoxCtrl = null!;
    public Cup Cup = null!;

    /// <summary>Rests on the boxes, and the cup sinks with it.</summary>
    public Transform Follow = null!;

    public override bool HasBoxes => CurNorMals.Length > 0;

    public override void OnReSet()
    {
        base.OnReSet();
        onFresh();
    }

    protected override void OnStart() => onFresh();

    private void onFresh()
    {
        BoxCtrl.FreshBox(CurNorMals);
        Cup.Transform.LocalPosition = new Vector3(0, BoxCtrl.mHeight + 0.05f, 0);
        Follow.LocalPosition = new Vector3(0, BoxCtrl.mHeight + 0.5f, 0);
        Cup.setFollow(Follow);
    }
}
