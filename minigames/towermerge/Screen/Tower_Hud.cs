using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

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

/// <summary>Bars of life and numbers of damage, over the units in the world. All are used again.</summary>
public sealed class Tower_Hud : OneInLevel<Tower_Hud>
{
    private const float ShrinkTime = 0.2f;
    private const float BackDelay = 0.05f;
    private const float LeastPause = 0.1f; // between two changes of a bar
    private const int Prepared = 20;

    private static readonly Vector3 normalSize = new(0.01f, 0.01f, 1);

    /// <summary>Whether numbers fly.</summary>
    public bool NeedHpFly = true;

    /// <summary>Whether bars shrink bit by bit.</summary>
    public bool NeedHpBarEffect = true;

    public SceneObject HpBar = null!;
    public SceneObject? HpBar_Role;
    public SceneObject? HpBar_Boss;
    public SceneObject? RoundTip;
    public SceneObject HpFly = null!;
    public SceneObject? NumText;
    public Vector3 RoundTipOffset;
    public Vector3 BossRoundTipOffset;
    public Vector3 NumPosOffset;
    public List<HpFlyAnimation> NormalHpFlyAnimations = [];
    public List<HpFlyAnimation> CritHpFlyAnimations = [];
    public List<HpFlyAnimation> SmallCritHpFlyAnimations = [];
    public List<HpFlyAnimation> BigCritHpFlyAnimations = [];
    public Color color0 = new(1, 1, 1);
    public Color color1 = new(1, 0, 0);
    public Color color2 = new(0, 0, 0);
    public Color color3 = new(1, 0, 1);
    public Color color4 = new(0, 1, 1);
    public Color color5 = new(1, 0.4f, 0);
    public Color color6 = new(1, 0.6f, 0);
    public Color color7 = new(0, 1, 0);
    public Color color8 = new(0.47f, 0.47f, 0.47f);

    private readonly List<Bar> bars = [];
    private readonly List<Number> numbers = [];
    private readonly List<Tip> tips = [];
    private Color[] colors = [];
    private Camera view = null!;
    private Text? counter;
    private Transform? counted;

    public Transform GetHudCanvas() => Transform;

    public Camera GetHudCamera() => view;

    /// <summary>Shows what a unit has lost or, below 0, won.</summary>
    /// <param name="isCrit">0 for a usual hit, 1 a critical one, 2 a small and 3 a big one.</param>
    /// <param name="barStyle">0 for no bar, 2 for one with the boss's sign.</param>
    /// <param name="style">Which kind of bar: 0 to 2.</param>
    /// <param name="languageID">If not 0, a number is shown even for no damage.</param>
    public void FlyHp(Transform target, float hp, float maxHp, int damage, int isCrit, int barStyle, int style, int colorIndex, int languageID)
    {
        if ((damage != 0 || languageID != 0) && NeedHpFly)
            ShowNumber(target.Position, damage, isCrit, isCrit > 0 || (colorIndex == 0 && style == 1) ? 1 : colorIndex);
        if (barStyle != 0)
            ShowBar(target, hp, maxHp, damage, barStyle, style);
    }

    /// <summary>A target has no bar any more.</summary>
    public void Despawn(Transform target)
    {
        foreach (var bar in bars)
            if (bar.Target == target)
                bar.Release();
    }

    public void SetHpVisible(Transform target, bool isShow)
    {
        foreach (var bar in bars)
            if (bar.Target == target)
                bar.Object.Transform.LocalScale = isShow ? normalSize : Vector3.Zero;
    }

    /// <summary>Shows how many rounds a target has left.</summary>
    public void UpdateRoundTip(Transform target, int value, int style)
    {
        var tip = tips.Find(tip => tip.Target == target && tip.Style == style) ?? tips.Find(tip => tip.Target == null && tip.Style == style);
        if (tip == null)
            tips.Add(tip = new Tip(Scene.Create(RoundTip!, Object), style));
        tip.Target = target;
        tip.Label.Content = $"{value}";
        tip.Label.Color = value == 1 ? color1 : color0;
        tip.Label.Object.Active = true;
        Place(tip);
    }

    public void DespawnRoundTip(Transform target)
    {
        foreach (var tip in tips)
            if (tip.Target == target)
                (tip.Target, tip.Label.Object.Active) = (null, false);
    }

    /// <summary>Counts at a target, as in "x3"; below 1, no more.</summary>
    public void SetNumText(Transform target, int num)
    {
        if (counter == null)
            return;

        counted = num < 1 ? null : target;
        counter.Object.Active = num >= 1;
        counter.Content = $"x{num}";
    }

    /// <summary>Shortens a number to thousands (K), millions (M), billions (G) or more (T).</summary>
    public static double ConvertToKMG(double data, out string unit, int decimalPlaces)
    {
        var steps = 0;
        while (steps < 4 && Math.Abs(data) >= 1000)
            (data, steps) = (data / 1000, steps + 1);
        unit = steps == 0 ? "" : "KMGT"[steps - 1].ToString();
        return Math.Round(data, decimalPlaces, MidpointRounding.ToEven);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        colors = [color0, color1, color2, color3, color4, color5, color6, color7, color8];
        view = Get<Canvas>().Camera!;
        for (var i = 0; i < Prepared; i++)
        {
            bars.Add(new Bar(Scene.Create(HpBar, Object), 0));
            numbers.Add(new Number(Scene.Create(HpFly, Object)));
        }

        if (NumText == null)
            return;

        counter = Scene.Create(NumText, Object).Get<Text>(In.AllChildren);
        counter.Object.Active = false;
    }

    protected override void OnLateUpdate()
    {
        foreach (var number in numbers)
            if (number.Object.Active)
                Fly(number);
        foreach (var bar in bars)
            if (bar.Target != null)
            {
                Stand(bar.Object.Transform, bar.Target.Position);
                bar.Shrink(NeedHpBarEffect);
            }
        foreach (var tip in tips)
            if (tip.Target != null)
                Place(tip);
        if (counter != null && counted != null)
            Stand(counter.Transform, counted.Position + NumPosOffset);
    }

    private void ShowNumber(Vector3 place, int damage, int isCrit, int colorIndex)
    {
        var animations = isCrit switch { 1 => CritHpFlyAnimations, 2 => SmallCritHpFlyAnimations, 3 => BigCritHpFlyAnimations, _ => NormalHpFlyAnimations };
        if (animations.Count == 0)
            return;

        var number = numbers.Find(number => !number.Object.Active);
        if (number == null)
            numbers.Add(number = new Number(Scene.Create(HpFly, Object)));
        number.Label.Content = WriteDamage(damage, isCrit);
        number.Label.Color = damage < 0 && isCrit == 0 ? color7 : colors[colorIndex];
        (number.Start, number.Time, number.Way) = (place, 0, animations[Chance.Range(0, animations.Count)]);
        number.Object.Active = true;
        Fly(number);
    }

    private static string WriteDamage(int damage, int isCrit)
    {
        var size = Math.Abs((double)damage);
        var unit = "";
        if (size >= 10000)
            size = ConvertToKMG(size, out unit, 1);
        return (isCrit > 0 ? "!" : "") + (damage < 0 ? "+" : "-") + size.ToString(CultureInfo.InvariantCulture) + unit;
    }

    private void Fly(Number number)
    {
        number.Time += Time.Step;
        var part = number.Time / number.Way.DurationTime;
        if (part > 1)
        {
            number.Object.Active = false;
            return;
        }

        Stand(number.Object.Transform, number.Start + new Vector3(number.Way.OffsetXCurve.At(part), 0, number.Way.OffsetYCurve.At(part)));
        number.Object.Transform.LocalScale = normalSize * new Vector3(new Vector2(number.Way.ScaleCurve.At(part)), 1);
    }

    private void ShowBar(Transform target, float hp, float maxHp, int damage, int barStyle, int style)
    {
        var bar = bars.Find(bar => bar.Target == target && bar.Style == style);
        if (damage >= maxHp)
        {
            bar?.Release(); // one blow, and all is over
            return;
        }

        if (bar == null)
        {
            bar = bars.Find(bar => bar.Target == null && bar.Style == style);
            if (bar == null)
                bars.Add(bar = new Bar(Scene.Create(TemplateOf(style), Object), style));
            bar.Begin(target, barStyle);
            Stand(bar.Object.Transform, target.Position);
        }

        var ratio = Math.Max(hp / maxHp, 0);
        if (ratio != 0 && NeedHpBarEffect && Time.RealNow - bar.Changed < LeastPause)
            return;

        bar.ShrinkTo(ratio, hp);
    }

    private SceneObject TemplateOf(int style) => style switch
    {
        1 when HpBar_Role != null => HpBar_Role,
        2 when HpBar_Boss != null => HpBar_Boss,
        _ => HpBar,
    };

    private void Place(Tip tip)
    {
        if (tip.Style != 1)
            Stand(tip.Label.Transform, tip.Target!.Position + (tip.Style == 2 ? BossRoundTipOffset : RoundTipOffset));
    }

    /// <summary>Facing the camera.</summary>
    private void Stand(Transform widget, Vector3 place) => (widget.Position, widget.Rotation) = (place, view.Transform.Rotation);

    private sealed class Number(SceneObject widget)
    {
        public readonly SceneObject Object = Hide(widget);
        public readonly Text Label = widget.Get<Text>(In.AllChildren);
        public HpFlyAnimation Way = null!;
        public Vector3 Start;
        public float Time;
    }

    private sealed class Tip(SceneObject widget, int style)
    {
        public readonly Text Label = widget.Get<Text>(In.AllChildren);
        public readonly int Style = style;
        public Transform? Target;
    }

    /// <summary>The front shows at once what is left; the back follows, so that one sees how much it was.</summary>
    private sealed class Bar(SceneObject widget, int style)
    {
        public readonly SceneObject Object = Hide(widget);
        public readonly int Style = style;
        public Transform? Target;
        public float Changed;

        private readonly UiRect back = (UiRect)widget.GetChild("img_value_bg").Transform;
        private readonly UiRect front = (UiRect)widget.GetChild("img_value").Transform;
        private readonly Text? label = widget.FindAll<Text>(In.AllChildren).Find(static text => text.Object.Name == "lbl_value");
        private readonly SceneObject? boss = widget.FindChild("img_boss");
        private readonly float width = ((UiRect)widget.GetChild("img_value_bg").Transform).SizeDelta.X;
        private float goal;
        private float speed;
        private float delay;

        public void Begin(Transform target, int barStyle)
        {
            (Target, goal, delay, Changed) = (target, width, 0, float.NegativeInfinity);
            SetWidth(back, width);
            SetWidth(front, width);
            if (boss != null)
                boss.Active = barStyle == 2;
            Object.Active = true;
        }

        public void ShrinkTo(float ratio, float hp)
        {
            (Changed, goal) = (Time.RealNow, ratio * width);
            speed = MathF.Abs(front.SizeDelta.X - goal) / ShrinkTime;
            delay = delay > 0 ? delay : BackDelay;
            if (label != null)
                label.Content = ConvertToKMG(hp, out var unit, 1).ToString(CultureInfo.InvariantCulture) + unit;
        }

        public void Shrink(bool bitByBit)
        {
            if (back.SizeDelta.X != goal)
            {
                var step = bitByBit ? speed * Time.Step : width;
                SetWidth(front, Math.Max(front.SizeDelta.X - step, goal));
                delay -= Time.Step;
                if (delay <= 0 || !bitByBit)
                    SetWidth(back, Math.Max(back.SizeDelta.X - step, goal));
            }
            else if (goal == 0)
            {
                Release();
            }
        }

        public void Release()
        {
            Target = null;
            Object.Active = false;
        }

        private static void SetWidth(UiRect bar, float width) => bar.SizeDelta = bar.SizeDelta with { X = width };
    }

    private static SceneObject Hide(SceneObject widget)
    {
        widget.Active = false;
        return widget;
    }
}
