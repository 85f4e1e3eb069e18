using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace WexoShadowTrick;

/// <summary>Lets the player turn a level's toy, and its shadow with it, until that is an animal.</summary>
public sealed class PropController : Component
{
    private const float LampDelay = 0.6f;
    private const float TurnPerUnit = 0.2f; // degrees for each unit of the canvas
    private const float TiltPerUnit = 0.6f;
    private const float TiltHeight = 1334; // of the screen whose pixels are meant by that
    private const float CloseEnough = 5;
    private const float FinestStep = 1; // a quick finger doesn't jump over the right place
    private const float Click = 15; // the turntable ticks this often
    private const float UsualBlackZ = -6.04f;

    // A toy that is left alone while the number says that it is close enough rolls to its place.
    private const float Stillness = 0.25f;
    private const float RollingSpeed = 12;

    private const float Boredom = 6;
    private const float Jerk = 7;

    private static readonly Vector2 usualCanvas = new(720, 1280);

    /// <summary>The toy.</summary>
    public Transform whiteNode = null!;

    /// <summary>The same toy as seen by the lamp, flat on the cloth.</summary>
    public Transform blackNode = null!;

    /// <summary>How far before the cloth the shadow lies, in its flat parent.</summary>
    public float blackZ = UsualBlackZ;

    /// <summary>Whether the animal looks to the right, where it will go.</summary>
    public bool looksRight;

    private Vector3 rightRotationEuerAngel;
    private LevelEnter stage = null!;
    private Guidance guidance = null!;
    private bool isStart = true;
    private bool isFlip;
    private bool isPress;
    private bool isEnd;
    private bool isTilting;
    private float turned;
    private float still;
    private float jerked;
    private int shownAngle = -1;

    /// <summary>
    /// How far it still has to be turned, in degrees. How it is tilted doesn't matter. Each rotation can be told by two sets of angles;
    /// that with less to go counts, else a toy that is turned on over its head would suddenly seem to be far away.
    /// </summary>
    public float Remaining
    {
        get
        {
            var angles = blackNode.Angles;
            return MathF.Min(RemainingFrom(angles.X, angles.Y), RemainingFrom(180 - angles.X, angles.Y + 180));
        }
    }

    private bool IsHome => IsClose(blackNode.Angles.X, rightRotationEuerAngel.X) && IsClose(blackNode.Angles.Y, rightRotationEuerAngel.Y);

    protected override void OnStart()
    {
        stage = WexoShadowTrickEnter.Instance.levelEnter;
        guidance = stage.Get<Guidance>();
        UIManager.Instance.OnFlipEvent += flipImg;
        GameManager.Instance.OnGameOver += PutOutLamp;

        blackNode.Position = stage.blackNode.Position;
        blackNode.LocalPosition = blackNode.LocalPosition with { Z = blackZ };
        blackNode.LocalScale = stage.blackNode.LocalScale;
        ShowShadow(false);
        Object.NewDelay(LampDelay, LightLamp, dontTriggerAfterGameOver: false);
    }

    protected override void OnUpdate()
    {
        if (guidance.isGuide)
            return;

        ShowAngle();
        if (isStart || isEnd || isFlip)
            return;

        if (Input.Touches.Count > 0)
            Follow(Input.Touches[0]);
        else
            isPress = false;
        if (!isEnd && (still += Time.Step) > Stillness)
            Rest();
    }

    private float RemainingFrom(float x, float y)
    {
        var dot = MathF.Abs(Quaternion.Dot(Euler.ToRotation(new Vector3(x, -y, rightRotationEuerAngel.Z)), Euler.ToRotation(rightRotationEuerAngel)));
        return dot > 0.999999f ? 0 : 2 * MathF.Acos(MathF.Min(dot, 1)) * 180 / MathF.PI;
    }

    private static bool IsClose(float angle, float right) => MathF.Abs(angle - right) <= CloseEnough;

    private void LightLamp()
    {
        isStart = false;
        ShowShadow(true);
        AudioManager.Instance.PlayFX("dakaideng");
        guidance.Begin();
    }

    private void PutOutLamp(bool won)
    {
        if (!won)
            ShowShadow(false);
    }

    private void ShowShadow(bool shown)
    {
        stage.SetLightActive(shown);
        blackNode.Object.Active = shown;
    }

    private void Follow(in Touch finger)
    {
        if (!isPress || finger.Phase == TouchPhase.Began) // it may be down since before the toy could be turned
        {
            if (TollinToolKit.Instance.IsOnUI(finger.Position))
                return;

            isPress = true;
            isTilting = finger.Position.X < Screen.Width * 0.25f;
            guidance.EndTips();
            if (isTilting)
                AudioManager.Instance.PlayFX("tilt");
        }

        if (finger.Delta == Vector2.Zero)
            return;

        (still, jerked) = (0, 0);
        if (isTilting)
        {
            Turn(Vector3.UnitZ, finger.Delta.Y * TiltPerUnit * TiltHeight / Screen.Height);
            guidance.ShowTilt(finger.Delta.Y);
            return;
        }

        var way = finger.Delta * TurnPerUnit / Math.Min(Screen.Width / usualCanvas.X, Screen.Height / usualCanvas.Y);
        var steps = Math.Max(1, (int)MathF.Ceiling(way.Length() / FinestStep));
        for (var i = 0; i < steps && !isEnd; i++)
        {
            Turn(Vector3.UnitX, way.Y / steps);
            Turn(Vector3.UnitY, -way.X / steps);
            if (IsHome)
                StartRoutine(GoHome());
        }

        Tick(way.Length());
    }

    private void Turn(Vector3 axis, float degrees)
    {
        var turn = Quaternion.CreateFromAxisAngle(axis, degrees * MathF.PI / 180);
        whiteNode.Rotation = Quaternion.Normalize(turn * whiteNode.Rotation);
        blackNode.Rotation = whiteNode.Rotation;
    }

    private void Tick(float way)
    {
        turned += way;
        if (turned < Click)
            return;

        turned %= Click;
        AudioManager.Instance.PlayFX("tick");
    }

    private void Rest()
    {
        if ((int)Remaining <= CloseEnough)
        {
            Roll();
            return;
        }

        if (isPress || still < Boredom)
            return;

        // The turntable jerks to and fro: it wants to be turned.
        var to = still > Boredom + 1 ? 0 : Jerk * MathF.Sin((still - Boredom) * MathF.Tau * 2) * (1 - (still - Boredom));
        Turn(Vector3.UnitY, to - jerked);
        jerked = to;
        if (still > Boredom + 1)
            still = 0;
    }

    private void Roll()
    {
        var goal = Euler.ToRotation(rightRotationEuerAngel with { Z = blackNode.Angles.Z });
        var part = Math.Min(1, RollingSpeed * Time.Step / Math.Max(Remaining, 0.01f));
        whiteNode.Rotation = blackNode.Rotation = Quaternion.Slerp(blackNode.Rotation, goal, part);
        if (part == 1 || IsHome)
            StartRoutine(GoHome());
    }

    private IEnumerator<Wait> GoHome()
    {
        isEnd = true;
        guidance.EndWord();
        UIManager.Instance.EndGame();
        MiniVibration.PlayPreset(MiniVibration.PresetType.Success);

        var tilt = blackNode.Angles.Z;
        yield return Wait.For(TurnTo(rightRotationEuerAngel with { Z = tilt }, 0.5f));
        yield return Wait.For(TurnTo(rightRotationEuerAngel, MathF.Max(0.1f, MathF.Min(tilt, 360 - tilt) * 0.01f)));

        stage.winpar.Active = true;
        AudioManager.Instance.PlayFX("Win");
        stage.Get<Farewell>(In.Children).Begin(blackNode.Object, UIManager.Instance.nowSprite, looksRight);
        yield return Wait.Seconds(1);
        GameManager.Instance.GameOver(true);
    }

    private Tween TurnTo(Vector3 angles, float duration)
    {
        whiteNode.TurnTo(angles, duration);
        return blackNode.TurnTo(angles, duration);
    }

    private void flipImg()
    {
        if (isStart || isFlip || isEnd)
            return;

        isFlip = true;
        AudioManager.Instance.PlayFX("zhuan");
        MiniVibration.PlayPreset(MiniVibration.PresetType.Warning);
        guidance.EndFlipTip();

        var start = whiteNode.Rotation;
        Tweens.Number(0, MathF.PI, 1, angle => whiteNode.Rotation = blackNode.Rotation = start * Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle))
            .Ease(Ease.InOutQuad).For(this).OnComplete(() =>
            {
                isFlip = false;
                still = 0;
                guidance.GoOn();
            });
    }

    private void ShowAngle()
    {
        var angle = isEnd ? 0 : Math.Max(1, (int)Remaining);
        if (angle == shownAngle)
            return;

        shownAngle = angle;
        stage.angleText.Content = $"{angle}°";
        guidance.ShowNearness(angle);
    }
}
