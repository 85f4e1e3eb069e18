using BraskG;
using Engine;

namespace Bridges;

/// <summary>A control that clicks, and can say for a while what it does.</summary>
public abstract class SpanUIControl : BraskNode<BraskGame>
{
    /// <summary>Its words, which are seen only after a click.</summary>
    public CanvasGroup? showTextRect;

    /// <summary>How long they take to fade.</summary>
    public float waitTime = 1;

    private Tween? tween;

    public void ShowTextForAWhile()
    {
        if (showTextRect == null || !Object.ActiveInScene)
            return;

        foreach (var control in BraskGame.Controls.FindAll<SpanUIControl>(In.Children))
            control.Hide(); // the words would lie on each other
        showTextRect.Object.Active = true;
        showTextRect.Alpha = 1;
        tween = showTextRect.FadeTo(0, waitTime).Delay(waitTime).OnComplete(Hide);
    }

    protected static void PlaySound(string name)
    {
        BraskGame.Vibrate(HapticType.LightImpact);
        BraskGame.PlaySound(name == "" ? "default_ui_click" : name);
    }

    protected override void OnDisable() => Hide();

    private void Hide()
    {
        tween?.Kill();
        if (showTextRect != null)
            showTextRect.Object.Active = false;
    }
}

public sealed class SpanUIBtn : SpanUIControl
{
    public string soundFx = "";
    public Button btn = null!;

    /// <summary>The face, and what it costs, if it is a kind of bar.</summary>
    public Image? bg1;
    public Text? extraInfoText;

    public Event onClick => btn.Clicked;

    public void PlaySoundFx() => PlaySound(soundFx);

    protected override void OnCreate()
    {
        onClick.Add(ShowTextForAWhile);
        onClick.Add(PlaySoundFx);
    }
}

public sealed class SpanUIToggle : SpanUIControl
{
    public string soundFxOn = "";
    public string soundFxOff = "";
    public Toggle toggle = null!;

    /// <summary>The face, and what says whether it is on.</summary>
    public Image? bg1;
    public Text? showText;

    public Event<bool> onValueChanged => toggle.Changed;

    public bool isOn
    {
        get => toggle.IsOn;
        set => toggle.IsOn = value;
    }

    public void PlaySoundFx(bool isOn) => PlaySound(isOn ? soundFxOn : soundFxOff);

    protected override void OnCreate()
    {
        onValueChanged.Add(_ => ShowTextForAWhile());
        onValueChanged.Add(PlaySoundFx);
    }
}

/// <summary>A question or an explanation above all else.</summary>
public sealed class PopUIView : BraskNode<BraskGame>
{
    private const float Dimness = 0.4f;

    public Button? closeBtn;
    public Button? trueBtn;
    public Button? falseBtn;

    private Button? bg; // behind it
    private Action? trueFunc;
    private Action? falseFunc;
    private bool isClosing;

    private static float Duration => BraskGame.Config.gameConfig.popTranTime;

    /// <summary>Gives it a background, which closes it when it is touched.</summary>
    public void SetBg(Button background)
    {
        if (bg == background)
            return;

        bg = background;
        bg.Clicked.Add(Close);
    }

    public void Show(Action? onTrue = null, Action? onFalse = null)
    {
        (trueFunc, falseFunc, isClosing) = (onTrue, onFalse, false);
        Object.Active = true;
        Tweens.Kill(Transform); // it may still be closing
        Transform.LocalScale = default;
        Transform.ScaleTo(System.Numerics.Vector3.One, Duration).Ease(Ease.OutBack);
        if (bg == null)
            return;

        Tweens.Kill(bg.Get<Image>());
        bg.Object.Active = true;
        bg.Get<Image>().FadeTo(Dimness, Duration);
    }

    public void Close()
    {
        if (!Object.Active || isClosing)
            return;

        isClosing = true;
        trueFunc = falseFunc = null;
        Transform.ScaleTo(0, Duration).OnComplete(() => Object.Active = false);
        if (bg != null)
            bg.Get<Image>().FadeTo(0, Duration).OnComplete(() => bg.Object.Active = false);
    }

    protected override void OnCreate()
    {
        Listen(closeBtn, static () => null);
        Listen(trueBtn, () => trueFunc);
        Listen(falseBtn, () => falseFunc);
    }

    private void Listen(Button? button, Func<Action?> answer)
    {
        if (button != null)
            button.Clicked.Add(() =>
            {
                var action = answer();
                Close();
                action?.Invoke();
            });
    }
}
