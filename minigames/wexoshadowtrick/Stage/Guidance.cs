using System.Numerics;
using Engine;

namespace WexoShadowTrick;

/// <summary>What the stage explains: how to turn in the first levels, how to tilt later, and how near the toy is to its place.</summary>
public sealed class Guidance : Component
{
    private const int FirstTiltLevel = 5;
    private const int Near = 20;
    private const float PulseTime = 1;

    private static readonly Color far = Color.White;
    private static readonly Color close = new(1, 0.78f, 0.17f);

    public Transform turntable = null!;

    /// <summary>Shows that the left side tilts.</summary>
    public SceneObject tiltArrow = null!;

    private LevelEnter stage = null!;
    private bool isNeedTip;
    private float rim;

    /// <summary>The second level begins with its button; nothing else works until that is pressed.</summary>
    public bool isGuide { get; private set; }

    private static int Level => WexoShadowTrickEnter.Instance.levelId;

    /// <summary>The lamp is on.</summary>
    internal void Begin()
    {
        switch (Level)
        {
            case 1:
                ShouGuide();
                break;
            case 2:
                isGuide = true;
                stage.circle.Transform.LocalScale = new Vector3(0.75f);
                Show(stage.hand2, stage.circle, stage.tipText3.Object);
                Pulse(stage.tipText3, 1.1f);
                stage.circle.Transform.ScaleTo(0.5f, PulseTime).Ease(Ease.Linear).Loops(-1, Loop.BackAndForth);
                break;
            case 3:
                isNeedTip = true;
                Show(stage.hand3, stage.tipText4.Object, stage.tipImage);
                Pulse(stage.tipText4, 1.1f);
                break;
            case >= FirstTiltLevel:
                tiltArrow.Active = true;
                break;
        }
    }

    /// <summary>The player turns the toy.</summary>
    internal void EndTips()
    {
        if (!isNeedTip)
            return;

        isNeedTip = false;
        Hide(stage.hand, stage.tipText.Object, stage.hand3, stage.tipText4.Object, stage.tipImage);
    }

    /// <summary>The shadow is found: nobody needs a word any more.</summary>
    internal void EndWord()
    {
        StopRoutines();
        Hide(stage.tipText2.Object);
    }

    internal void EndFlipTip()
    {
        if (isGuide)
            Hide(stage.hand2, stage.circle, stage.tipText3.Object);
    }

    /// <summary>The toy has been turned round.</summary>
    internal void GoOn()
    {
        if (!isGuide)
            return;

        isGuide = false;
        ShouGuide();
    }

    /// <summary>The turntable tips with the toy.</summary>
    internal void ShowTilt(float way)
    {
        rim = Math.Clamp(rim + (way * 0.1f), -8, 8);
        tiltArrow.Active = false;
    }

    internal void ShowNearness(int angle)
    {
        var text = stage.angleText;
        text.Color = Color.Lerp(close, far, Math.Clamp((angle - Near) / 100f, 0, 1));
        if (angle is > 0 and < Near && !Tweens.IsRunning(text.Transform))
            text.Transform.PunchScale(new Vector3(0.2f), 0.5f, swings: 1);
    }

    protected override void OnCreate() => stage = Get<LevelEnter>();

    protected override void OnUpdate()
    {
        rim *= MathF.Exp(-6 * Time.Step);
        turntable.LocalAngles = new Vector3(0, 0, rim);
    }

    private static void Pulse(Text text, float size) =>
        text.Transform.ScaleTo(size, PulseTime).Ease(Ease.Linear).Loops(-1, Loop.BackAndForth);

    private static void Show(params ReadOnlySpan<SceneObject> tips)
    {
        foreach (var tip in tips)
            tip.Active = true;
    }

    private static void Hide(params ReadOnlySpan<SceneObject> tips)
    {
        foreach (var tip in tips)
            tip.Active = false;
    }

    private void ShouGuide()
    {
        isNeedTip = true;
        Show(stage.hand, stage.tipText.Object);
        Pulse(stage.tipText, 1.1f);
        StartRoutine(SayWord());
    }

    /// <summary>A word about the game, for those who still look.</summary>
    private IEnumerator<Wait> SayWord()
    {
        yield return Wait.Seconds(5);
        var word = stage.tipText2;
        word.Get<TinyLocalizationText>().id = Level == 1 ? 30300004 : 30300005;
        word.Color = Color.White;
        word.Object.Active = true;
        yield return Wait.Seconds(2);
        yield return Wait.For(word.FadeTo(0, 2));
        word.Object.Active = false;
    }
}
