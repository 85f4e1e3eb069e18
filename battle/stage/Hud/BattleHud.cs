using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>The bars of one actor. Life jumps to its new value, and a second bar behind it follows.</summary>
public class BattleHud : Component
{
    private const float Speed = 0.5f; // of a full bar, in a second
    private const float LeastSeen = 0.01f; // of those who live

    public Image? hp_bg;
    public Image? hp_di;
    public Image? hp_bar;
    public Image? mp_bg;
    public Image? mp_bar;
    public Image? sp_bar;
    public Text? level;

    private float hpWidth;
    private float mpWidth;
    private float spWidth;

    public BattleHudManager? manager { get; private set; }

    /// <summary>The actor's, or null while nobody is there.</summary>
    public BattleHudData? data { get; private set; }

    public double hp { get; private set; }

    public float mp { get; private set; }

    public float sp { get; private set; }

    public double negativeHp { get; private set; }

    private double HpUnit => data!.isLargeHp ? 0.001 : 1;

    public void SetData(BattleHudData? data)
    {
        this.data = data;
        Object.Active = data != null;
    }

    public bool HasData() => data != null;

    /// <summary>Shows what the actor has at the battle's beginning.</summary>
    public virtual void ResetHud()
    {
        if (data == null)
            return;

        (hp, mp, sp, negativeHp) = (data.hp, data.mp, data.sp, 0);
        Aim();
        SetWidth(hp_bar, hpWidth);
        SetWidth(hp_di, hpWidth);
        SetWidth(mp_bar, mpWidth);
        SetWidth(sp_bar, spWidth);
        if (level != null)
            level.Content = $"{data.level}";
    }

    public virtual void AnimateHp(int deltaHp, uint from, uint caster, int dmg) => ShowHp(hp + (deltaHp * HpUnit));

    public virtual void AnimateMp(int deltaMp)
    {
        mp += deltaMp;
        if (mp < 0)
            Log.Error($"异常扣除能量，能量为负:{mp}");
        mp = Math.Max(mp, 0);
        Aim();
    }

    public virtual void AnimateSp(int deltaSp)
    {
        sp = Math.Clamp(sp + deltaSp, 0, data!.sp_max);
        Aim();
    }

    public virtual void AnimateNegativeHp(double nHp) => negativeHp = Math.Max(negativeHp + nHp, 0);

    public void ModifyHp(uint caster, double hp) => ShowHp(hp * HpUnit);

    public void ModifyMaxHp(uint caster, double maxhp)
    {
        var old = data!.hp_max;
        data.hp_max = Math.Max(maxhp * HpUnit, 1);
        ShowHp(data.hp_max <= hp ? data.hp_max : hp + (data.hp_max - old));
    }

    public virtual void AddBuff(Role role, int buffID, string? icon)
    {
    }

    public virtual void RemoveBuff(uint roleID, int buffID)
    {
    }

    public virtual void NotifyDead()
    {
    }

    public virtual void Clear()
    {
    }

    public void SetAlpha(float alpha)
    {
        foreach (var graphic in FindAll<Graphic>(In.Children))
            graphic.Color = graphic.Color with { A = alpha };
    }

    public virtual void SetScale(Vector3 scale) => Transform.LocalScale = scale;

    protected override void OnCreate()
    {
        manager = Find<BattleHudManager>(In.Parents);
        if (manager != null)
            manager.RegisterHud(this);
    }

    protected override void OnUpdate()
    {
        if (data == null)
            return;

        Move(hp_di, hp_bg, hpWidth);
        Move(mp_bar, mp_bg, mpWidth);
        Move(sp_bar, hp_bg, spWidth);
    }

    private static void SetWidth(Image? bar, float width)
    {
        if (bar != null)
            ((UiRect)bar.Transform).SizeDelta = ((UiRect)bar.Transform).SizeDelta with { X = width };
    }

    private static void Move(Image? bar, Image? full, float width)
    {
        if (bar == null || full == null)
            return;

        var (now, step) = (((UiRect)bar.Transform).SizeDelta.X, Speed * ((UiRect)full.Transform).SizeDelta.X * Time.Step);
        if (now != width)
            SetWidth(bar, now > width ? Math.Max(now - step, width) : Math.Min(now + step, width));
    }

    private void ShowHp(double value)
    {
        hp = Math.Clamp(value, 0, data!.hp_max);
        Aim();
        SetWidth(hp_bar, hpWidth);
    }

    /// <summary>Finds how long the bars have to be.</summary>
    private void Aim()
    {
        var life = (float)(hp / data!.hp_max);
        hpWidth = WidthOf(hp_bg, hp > 0 ? Math.Max(life, LeastSeen) : 0);
        mpWidth = WidthOf(mp_bg, Math.Min(mp / data.mp_max, 1));
        spWidth = WidthOf(hp_bg, sp / data.sp_max);
        if (sp_bar != null)
            sp_bar.Object.Active = sp > 0;
    }

    private static float WidthOf(Image? full, float part) => full != null ? MathF.Ceiling(((UiRect)full.Transform).SizeDelta.X * part) : 0;
}
