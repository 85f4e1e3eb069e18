using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>The bars of one actor. Life jumps to its new value, and a second bar behind it follows.</summary>
public class BattleHud : Component
{
    private const float LeastSeen = 0.01f; // of those who live

    public Image? hp_bg;
    public Image? hp_di;
    public Image? hp_bar;
    public Image? mp_bg;
    public Image? mp_bar;
    public Image? sp_bar;
    public Text? level;

    /// <summary>Holds the icons of buffs.</summary>
    public Transform? buffList;

    private readonly Dictionary<(uint Role, int Buff), (SceneObject Icon, int Count)> buffs = [];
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

    /// <summary>A buff that is there already counts once more.</summary>
    public void AddBuff(Role role, int buffID, string? icon)
    {
        if (buffs.TryGetValue((role.id, buffID), out var known))
        {
            ShowBuff(role.id, buffID, known.Icon, icon, known.Count + 1);
            return;
        }

        var style = manager != null ? manager.style : null;
        var shown = style == null || style.buffTemplate == null ? null : SceneObjectPool.GetTemplatePoolSceneObject(style.buffTemplate, PoolType.BuffIcon, buffList, instantiateInWorldSpace: false);
        if (shown == null)
            return;

        shown.Transform.LocalScale = Vector3.One;
        shown.Active = true;
        ShowBuff(role.id, buffID, shown, icon, 1);
    }

    public void RemoveBuff(uint roleID, int buffID)
    {
        if (!buffs.TryGetValue((roleID, buffID), out var known))
            return;

        if (known.Count > 1)
        {
            ShowBuff(roleID, buffID, known.Icon, null, known.Count - 1);
            return;
        }

        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffIcon, known.Icon);
        buffs.Remove((roleID, buffID));
    }

    public void ClearAllBuff()
    {
        foreach (var (icon, _) in buffs.Values)
            SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffIcon, icon);
        buffs.Clear();
    }

    public virtual void NotifyDead() => ClearAllBuff();

    public virtual void Clear() => ClearAllBuff();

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

        var speed = manager != null && manager.style != null ? manager.style.animatSpeed : 0.5f;
        Move(hp_di, hp_bg, hpWidth, speed);
        Move(mp_bar, mp_bg, mpWidth, speed);
        Move(sp_bar, hp_bg, spWidth, speed);
    }

    private static void SetWidth(Image? bar, float width)
    {
        if (bar != null)
            ((UiRect)bar.Transform).SizeDelta = ((UiRect)bar.Transform).SizeDelta with { X = width };
    }

    private static void Move(Image? bar, Image? full, float width, float speed)
    {
        if (bar == null || full == null)
            return;

        var (now, step) = (((UiRect)bar.Transform).SizeDelta.X, speed * ((UiRect)full.Transform).SizeDelta.X * Time.Step);
        if (now != width)
            SetWidth(bar, now > width ? Math.Max(now - step, width) : Math.Min(now + step, width));
    }

    private void ShowBuff(uint role, int buff, SceneObject shown, string? icon, int count)
    {
        buffs[(role, buff)] = (shown, count);
        var image = shown.Find<Image>();
        if (image != null && icon != null && manager!.style!.buffIcons.TryGetValue(icon, out var sprite))
            image.Sprite = sprite;
        var number = shown.Find<Text>(In.Children);
        if (number == null)
            return;

        number.Enabled = count > 1;
        number.Content = $"{count}";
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
