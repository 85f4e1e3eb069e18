using System.Numerics;
using Engine;

namespace BallMaze;

/// <summary>A bar that goes once enough marbles lie on it.</summary>
public sealed class UnlockDoor : Component
{
    private const float FallTime = 2;

    private static readonly Color red = new(1, 0.35f, 0.4f);
    private static readonly Color green = new(0.45f, 0.95f, 0.5f);

    public int unlockNum = 100;
    public TextMesh numTxt = null!;

    /// <summary>Seconds between two colours of the label.</summary>
    public float fxTime = 0.2f;

    /// <summary>Seconds until the bar goes.</summary>
    public float delayTime = 0.5f;

    /// <summary>The bar.</summary>
    public SceneObject chainTrigger = null!;

    private readonly List<BallTrigger> balls = [];
    private Color? blink;
    private float time;
    private bool isOpen;

    protected override void OnCreate() => UpdateLabel();

    protected override void OnUpdate()
    {
        if (balls.RemoveAll(static ball => !ball.Object.ActiveInScene) > 0)
            UpdateLabel();
        if (blink is not { } color)
            return;

        time += Time.Step;
        if (time <= fxTime)
            return;

        numTxt.Color = numTxt.Color == color ? Color.White : color;
        time = 0;
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (!BallTrigger.IsBall(other, out var ball) || balls.Contains(ball))
            return;

        balls.Add(ball);
        UpdateLabel();
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (BallTrigger.IsBall(other, out var ball) && balls.Remove(ball))
            UpdateLabel();
    }

    private void UpdateLabel()
    {
        numTxt.Content = $"{balls.Count}/{unlockNum}";
        Color? wanted = balls.Count == 0 ? null : balls.Count < unlockNum ? red : green;
        if (wanted != blink)
            (blink, time, numTxt.Color) = (wanted, 0, wanted ?? Color.White);
        if (isOpen || balls.Count < unlockNum)
            return;

        isOpen = true;
        Tweens.CallLater(delayTime, DropBar).For(this);
    }

    /// <summary>It jumps out of its place and falls past everything.</summary>
    private void DropBar()
    {
        SoundMgr.Instance.PlayAudio(SoundMgr.Unlocked);
        chainTrigger.SetParent(GameMgr.Instance.levelObj);
        chainTrigger.Layer = Layers.Find(PhysicsSetting.ChainSegmentLayer);
        var body = chainTrigger.Add<Body3D>();
        body.Velocity = new Vector3(Chance.Range(-2f, 2f), 6, -5);
        body.AngularVelocity = new Vector3(200, 0, 300);
        chainTrigger.Destroy(FallTime);
    }
}
