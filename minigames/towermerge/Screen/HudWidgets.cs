using System.Globalization;
using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>How a number flies: curves over its time, from 0 to 1.</summary>
public sealed class HpFlyAnimation
{
    public float DurationTime = 0.5f;
    public Curve ScaleCurve = new();
    public Curve OffsetXCurve = new();

    /// <summary>Up on the screen, which is away from the camera.</summary>
    public Curve OffsetYCurve = new();
}

/// <summary>A number that flies off a unit.</summary>
internal sealed class HpFlyData(SceneObject widget)
{
    public readonly SceneObject HpFly = Tower_Hud.Hide(widget);
    public readonly Text Text = widget.Get<Text>(In.AllChildren);
    public HpFlyAnimation Animation = null!;
    public Vector3 Start;
    public float CurrentTime;
}

/// <summary>How many rounds a target has left.</summary>
internal sealed class RoundTipData(SceneObject widget, int style)
{
    public readonly Text lbl_value = widget.Get<Text>(In.AllChildren);
    public readonly int Style = style;
    public Transform? Target;
}

/// <summary>A bar of life. Its front shows at once what is left; the back follows, so that one sees how much it was.</summary>
internal sealed class HpBarData
{
    private const float ShrinkTime = 0.2f;
    private const float BackDelay = 0.05f;

    private readonly UiRect img_value_bg;
    private readonly UiRect img_value;
    private readonly UiRect? img_boss;
    private readonly Vector2 signOffsets;
    private readonly Vector2 signPlace;
    private readonly Vector2 leftEnd;
    private readonly float fullWidth;
    private float width;
    private float toValue;
    private float changeValue; // in a second
    private float delayTime;

    /// <param name="signOffsets">By how much the boss's sign moves right when it is shown, and the left end of the bar.</param>
    public HpBarData(SceneObject widget, int style, Vector2 signOffsets)
    {
        (HpBar, Style, this.signOffsets) = (Tower_Hud.Hide(widget), style, signOffsets);
        img_value_bg = (UiRect)widget.GetChild("img_value_bg").Transform;
        img_value = (UiRect)widget.GetChild("img_value").Transform;
        lbl_value = widget.FindAll<Text>(In.AllChildren).Find(static text => text.Object.Name == "lbl_value");
        if (widget.FindChild("img_boss") is var sign && sign != null)
            (img_boss, signPlace) = ((UiRect)sign.Transform, ((UiRect)sign.Transform).AnchorOffset);
        (leftEnd, fullWidth) = (img_value_bg.AnchorOffset, img_value_bg.SizeDelta.X);
    }

    public SceneObject HpBar { get; }
    public Text? lbl_value { get; }
    public int Style { get; }
    public Transform? Target { get; private set; }

    /// <summary>When it changed last.</summary>
    public float Time { get; private set; }

    public void Begin(Transform target)
    {
        (Target, Time, delayTime) = (target, float.NegativeInfinity, 0);
        width = toValue = fullWidth;
        SetWidths(fullWidth, fullWidth);
        HpBar.Active = true;
    }

    /// <param name="barStyle">2 for one with the boss's sign, which takes some of the width.</param>
    public void ShrinkTo(float ratio, float hp, int barStyle)
    {
        ChangeWidthByBarStyle(barStyle);
        (Time, toValue) = (Engine.Time.RealNow, ratio * width);
        changeValue = MathF.Abs(img_value.SizeDelta.X - toValue) / ShrinkTime;
        delayTime = delayTime > 0 ? delayTime : BackDelay;
        if (lbl_value != null)
            lbl_value.Content = Tower_Hud.ConvertToKMG(hp, out var unit, 1).ToString(CultureInfo.InvariantCulture) + unit;
    }

    public void Shrink(bool bitByBit)
    {
        var (front, back) = (img_value.SizeDelta.X, img_value_bg.SizeDelta.X);
        if (front == toValue && back == toValue)
        {
            if (toValue == 0)
                Release();
            return;
        }

        var step = bitByBit ? changeValue * Engine.Time.Step : width;
        delayTime -= Engine.Time.Step;
        SetWidths(Math.Max(front - step, toValue), delayTime <= 0 || !bitByBit ? Math.Max(back - step, toValue) : back);
    }

    public void Release()
    {
        Target = null;
        HpBar.Active = false;
    }

    private void ChangeWidthByBarStyle(int barStyle)
    {
        if (img_boss == null)
            return;

        var offsets = barStyle == 2 ? signOffsets : Vector2.Zero;
        img_boss.Object.Active = barStyle == 2;
        img_boss.AnchorOffset = signPlace + new Vector2(offsets.X, 0);
        img_value.AnchorOffset = img_value_bg.AnchorOffset = leftEnd + new Vector2(offsets.Y, 0);
        width = fullWidth - offsets.Y;
        SetWidths(Math.Min(img_value.SizeDelta.X, width), Math.Min(img_value_bg.SizeDelta.X, width));
    }

    private void SetWidths(float front, float back)
    {
        img_value.SizeDelta = img_value.SizeDelta with { X = front };
        img_value_bg.SizeDelta = img_value_bg.SizeDelta with { X = back };
    }
}
