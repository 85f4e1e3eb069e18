using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

/// <summary>Bars of life and numbers of damage, over the units in the world. All are used again.</summary>
public sealed class Tower_Hud : OneInLevel<Tower_Hud>
{
    private const float LeastPause = 0.1f; // between two changes of a bar
    private const int Prepared = 20;

    private static readonly Vector3 normalSize = new(0.01f, 0.01f, 1);

    /// <summary>Whether numbers fly.</summary>
    public bool NeedHpFly = true;

    /// <summary>Whether bars shrink bit by bit.</summary>
    public bool NeedHpBarEffect = true;

    // A bar for each style. Its "lbl_value", if it has one, tells the life as a number, and "img_boss" is a boss's sign.
    public SceneObject HpBar = null!;
    public SceneObject? HpBar_Role;
    public SceneObject? HpBar_Boss;

    // Where the number stands, from the target.
    public Vector3 HpBarTextOffset;
    public Vector3 HpBar_RoleTextOffset;
    public Vector3 HpBar_BossTextOffset;

    // By how much the sign moves right, and how much of the bar's left end makes room for it.
    public float BossHp_bossIconPosOffset = 20;
    public float BossHp_widthOffset = 24;
    public float Hp_bossIconPosOffset = 6;
    public float Hp_widthOffset = 10;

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

    private readonly List<HpBarData> bars = [];
    private readonly List<HpFlyData> numbers = [];
    private readonly List<RoundTipData> tips = [];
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
                bar.HpBar.Transform.LocalScale = isShow ? normalSize : Vector3.Zero;
    }

    /// <summary>Shows how many rounds a target has left.</summary>
    public void UpdateRoundTip(Transform target, int value, int style)
    {
        var tip = tips.Find(tip => tip.Target == target && tip.Style == style) ?? tips.Find(tip => tip.Target == null && tip.Style == style);
        if (tip == null)
            tips.Add(tip = new RoundTipData(Scene.Create(RoundTip!, Object), style));
        tip.Target = target;
        tip.lbl_value.Content = $"{value}";
        tip.lbl_value.Color = value == 1 ? color1 : color0;
        tip.lbl_value.Object.Active = true;
        Place(tip);
    }

    public void DespawnRoundTip(Transform target)
    {
        foreach (var tip in tips)
            if (tip.Target == target)
                (tip.Target, tip.lbl_value.Object.Active) = (null, false);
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

    internal static SceneObject Hide(SceneObject widget)
    {
        widget.Active = false;
        return widget;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        colors = [color0, color1, color2, color3, color4, color5, color6, color7, color8];
        view = Get<Canvas>().Camera!;
        for (var i = 0; i < Prepared; i++)
        {
            MakeBar(0);
            numbers.Add(new HpFlyData(Scene.Create(HpFly, Object)));
        }

        if (NumText == null)
            return;

        counter = Scene.Create(NumText, Object).Get<Text>(In.AllChildren);
        counter.Object.Active = false;
    }

    protected override void OnLateUpdate()
    {
        foreach (var number in numbers)
            if (number.HpFly.Active)
                Fly(number);
        foreach (var bar in bars)
            if (bar.Target != null)
            {
                Place(bar);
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

        var number = numbers.Find(number => !number.HpFly.Active);
        if (number == null)
            numbers.Add(number = new HpFlyData(Scene.Create(HpFly, Object)));
        number.Text.Content = WriteDamage(damage, isCrit);
        number.Text.Color = damage < 0 && isCrit == 0 ? color7 : colors[colorIndex];
        (number.Start, number.CurrentTime, number.Animation) = (place, 0, animations[Chance.Range(0, animations.Count)]);
        number.HpFly.Active = true;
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

    private void Fly(HpFlyData number)
    {
        number.CurrentTime += Time.Step;
        var part = number.CurrentTime / number.Animation.DurationTime;
        if (part > 1)
        {
            number.HpFly.Active = false;
            return;
        }

        Stand(number.HpFly.Transform, number.Start + new Vector3(number.Animation.OffsetXCurve.At(part), 0, number.Animation.OffsetYCurve.At(part)));
        number.HpFly.Transform.LocalScale = normalSize * new Vector3(new Vector2(number.Animation.ScaleCurve.At(part)), 1);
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
            bar ??= MakeBar(style);
            bar.Begin(target);
            Place(bar);
        }

        var ratio = Math.Max(hp / maxHp, 0);
        if (ratio != 0 && NeedHpBarEffect && Time.RealNow - bar.Time < LeastPause)
            return;

        bar.ShrinkTo(ratio, hp, barStyle);
    }

    private HpBarData MakeBar(int style)
    {
        var (template, signOffsets) = style switch
        {
            1 when HpBar_Role != null => (HpBar_Role, Vector2.Zero),
            2 when HpBar_Boss != null => (HpBar_Boss, new Vector2(BossHp_bossIconPosOffset, BossHp_widthOffset)),
            _ => (HpBar, new Vector2(Hp_bossIconPosOffset, Hp_widthOffset)),
        };
        var bar = new HpBarData(Scene.Create(template, Object), style, signOffsets);
        bars.Add(bar);
        return bar;
    }

    private void Place(HpBarData bar)
    {
        Stand(bar.HpBar.Transform, bar.Target!.Position);
        if (bar.lbl_value != null)
            bar.lbl_value.Transform.Position = bar.Target.Position + bar.Style switch { 1 => HpBar_RoleTextOffset, 2 => HpBar_BossTextOffset, _ => HpBarTextOffset };
    }

    private void Place(RoundTipData tip)
    {
        if (tip.Style != 1)
            Stand(tip.lbl_value.Transform, tip.Target!.Position + (tip.Style == 2 ? BossRoundTipOffset : RoundTipOffset));
    }

    /// <summary>Facing the camera.</summary>
    private void Stand(Transform widget, Vector3 place) => (widget.Position, widget.Rotation) = (place, view.Transform.Rotation);
}
