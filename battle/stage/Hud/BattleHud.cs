using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>The bars of one actor. Life jumps to its new value, and a second bar behind it follows.</summary>
public partial class BattleHud : Component
{
    private const float LeastSeen = 0.01f; // of those who live

    /// <summary>Counts instead of the style's, unless it is the default.</summary>
    public BattleHudStyle.Direction directionOverride;

    /// <summary>Effects hang here.</summary>
    public Transform? root;

    /// <summary>A bar is full when it is as long as its background.</summary>
    public Image? hp_bg;
    public Image? hp_di;
    public Image? hp_bar;
    public Image? mp_bg;
    public Image? mp_bar;
    public Image? sp_bg;
    public Image? sp_bar;

    /// <summary>What can't be healed. Made of the shield's bar if there is none, where bars are filled.</summary>
    public Image? nHp_bar;
    public Color negativeHpColor = new(214 / 255f, 181 / 255f, 150 / 255f);
    public Text? level;

    /// <summary>Holds the icons of buffs, unless the stage has a place for them.</summary>
    public Transform? buffList;

    private BattleHudStyle? ownStyle;
    private ((double Hp, double Most) From, (double Hp, double Most) To)? change; // of the actor's record, by the battle

    public static int BattleHudVersion => 2;

    public BattleHudManager? manager { get; private set; }

    /// <summary>The actor's, or null while nobody is there.</summary>
    public BattleHudData? data { get; private set; }

    public double hp { get; protected set; }

    public float mp { get; protected set; }

    public float sp { get; private set; }

    public double negativeHp { get; private set; }

    /// <summary>How long the bars are when they have come to rest: in units, or as a part where they are filled.</summary>
    public float hp_size { get; protected set; }

    public float mp_size { get; protected set; }

    public float sp_size { get; private set; }

    public float nHp_size { get; private set; }

    /// <summary>Fills the shield's bar.</summary>
    public ImageFillHelp? spFillHelp { get; private set; }

    /// <summary>Whether the next battle goes on with the bars as they are.</summary>
    public bool isSkipResetHud { get; private set; }

    /// <summary>Whether the bars move and tilt as the card does.</summary>
    internal virtual bool GoesWithCard => true;

    private protected BattleHudStyle Style => manager != null ? manager.Style : ownStyle != null ? ownStyle : ownStyle = new BattleHudStyle();

    private protected double HpUnit => data!.isLargeHp ? 0.001 : 1;

    /// <summary>What is left; <see cref="hp"/> may count what is lost.</summary>
    private protected virtual double Life => hp;

    private BattleHudStyle.Direction Way => directionOverride != BattleHudStyle.Direction.Default ? directionOverride : Style.direction;

    private bool IsFilled => Way == BattleHudStyle.Direction.Fill;

    private Image? ShieldRoom => sp_bg != null ? sp_bg : hp_bg;

    public void SetData(BattleHudData? data)
    {
        RestoreRecord();
        this.data = data;
        Object.Active = data != null;
    }

    public bool HasData() => data != null;

    public void SetIsSkipResetHud(bool skip) => isSkipResetHud = skip;

    public bool GetIsSkipResetHud() => isSkipResetHud;

    /// <summary>Shows what the actor has at the battle's beginning.</summary>
    public virtual void ResetHud()
    {
        if (data == null)
            return;

        RestoreRecord();
        (hp, mp) = (data.hp, data.mp);
        hp_size = LengthOf(hp_bg, (float)(hp / data.hp_max));
        mp_size = LengthOf(mp_bg, mp / data.mp_max);
        Show(hp_bar, hp_size);
        Show(hp_di, hp_size);
        Show(mp_bar, mp_size);
        ResetSp();
        UpdateLevel(data.level);
        RefreshMpEffect();
        RefreshHpEffect();
    }

    public virtual void ResetSp()
    {
        if (data == null)
            return;

        sp = data.sp;
        sp_size = LengthOf(ShieldRoom, sp / data.sp_max);
        if (IsFilled)
            AimShield();
        else
            Show(sp_bar, sp_size);
        UpdateSpActive();
    }

    public void ResetNegativeHp()
    {
        (nHp_size, negativeHp) = (0, 0);
        ShowNegativeHp();
    }

    public void UpdateLevel(int level)
    {
        if (this.level != null)
            this.level.Content = $"{level}";
    }

    /// <summary>Bars don't show sides.</summary>
    public void UpdateFaction(string? faction)
    {
    }

    public virtual void AnimateHp(int deltaHp, uint from, uint caster, int dmg)
    {
        hp = Math.Clamp(hp + (deltaHp * HpUnit), 0, data!.hp_max);
        var part = (float)(hp / data.hp_max);
        hp_size = Rounded(hp_bg, hp > 0 ? Math.Max(part, LeastSeen) : part);
        Show(hp_bar, hp_size);
        if (IsFilled)
            AimShield();
        RefreshHpEffect();
    }

    public virtual void AnimateMp(int deltaMp)
    {
        ChangeMp(deltaMp);
        mp_size = Rounded(mp_bg, Math.Min(mp / data!.mp_max, 1));
        RefreshMpEffect();
    }

    public virtual void AnimateSp(int deltaSp)
    {
        if (data!.sp_max == 0)
        {
            Log.Error("Invalid sp max value");
            return;
        }

        sp = Math.Clamp(sp + deltaSp, 0, data.sp_max);
        sp_size = Rounded(ShieldRoom, sp / data.sp_max);
        if (IsFilled)
            AimShield();
        UpdateSpActive();
    }

    public virtual void AnimateNegativeHp(double nHp)
    {
        if (data!.hp_max == 0)
            return;

        negativeHp = Math.Max(negativeHp + nHp, 0);
        nHp_size = (float)Math.Min(negativeHp / data.hp_max, 1);
    }

    public void ModifyHp(uint caster, double hp)
    {
        var value = Math.Clamp(hp * HpUnit, 0, data!.hp_max);
        if (value != Life)
            SetHp(value, data.hp_max, caster);
    }

    /// <summary>More room for life brings as much life.</summary>
    public void ModifyMaxHp(uint caster, double maxhp)
    {
        var most = Math.Max(maxhp * HpUnit, 1);
        if (most != data!.hp_max)
            SetHp(most <= hp ? most : Math.Clamp(hp + (most - data.hp_max), 0, most), most, caster);
    }

    public void UpdateSpActive()
    {
        if (sp_bar != null)
            sp_bar.Object.Active = sp > 0;
    }

    public virtual void NotifyDead() => ClearAllBuff();

    public virtual void Clear()
    {
        ClearAllBuff();
        ClearEffects();
        isSkipResetHud = false;
        ResetNegativeHp();
    }

    /// <summary>Gives everything that is seen of it a colour.</summary>
    public void SetBarColor(Color color)
    {
        foreach (var graphic in FindAll<Graphic>(In.Children))
            graphic.Color = color;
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
        if (sp_bar != null)
            spFillHelp = new ImageFillHelp(sp_bar) { animateSpeed = Style.animatSpeed, animateMaxLimit = Style.spAnimateMaxLimit };
    }

    protected override void OnUpdate()
    {
        if (data != null)
            Follow();
    }

    /// <summary>Moves what follows by one frame.</summary>
    protected virtual void Follow()
    {
        Move(hp_di, hp_bg, hp_size);
        Move(mp_bar, mp_bg, mp_size);
        if (!IsFilled)
        {
            Move(sp_bar, ShieldRoom, sp_size);
            return;
        }

        spFillHelp?.UpdateFill();
        ShowNegativeHp();
    }

    /// <summary>Sets the life that is left, and the most that there can be.</summary>
    private protected virtual void SetHp(double value, double most, uint caster)
    {
        ChangeRecord(hp = value, most);
        AnimateHp(0, 0, caster, 0);
    }

    private protected void ChangeMp(int deltaMp)
    {
        mp += deltaMp;
        if (mp < 0)
            Log.Error($"异常扣除能量，能量为负:{mp}");
        mp = Math.Max(mp, 0);
    }

    private protected void ChangeRecord(double life, double most)
    {
        RestoreRecord();
        change = ((data!.hp, data.hp_max), (life, most));
        (data.hp, data.hp_max) = (life, most);
    }

    /// <summary>The next battle begins with what scripts have told, perhaps anew since then.</summary>
    private protected void RestoreRecord()
    {
        if (data != null && change is var (from, to) && (data.hp, data.hp_max) == to)
            (data.hp, data.hp_max) = from;
        change = null;
    }

    private void AimShield()
    {
        if (spFillHelp != null)
            (spFillHelp.fillTarget, spFillHelp.horizontalChangeOriginLimit) = (sp_size + hp_size, hp_size);
    }

    private void ShowNegativeHp()
    {
        if (nHp_bar == null)
        {
            if (nHp_size == 0 || sp_bar == null || hp_bar == null)
                return;

            nHp_bar = Scene.Create(sp_bar, hp_bar.Object.Parent);
            nHp_bar.Color = negativeHpColor;
            nHp_bar.Object.MoveToBack();
        }

        nHp_bar.Object.Active = nHp_size > 0;
        nHp_bar.FillAmount = nHp_size;
    }

    private float LengthOf(Image? full, float part) => IsFilled ? part : full != null ? Length(full) * part : 0;

    private float Rounded(Image? full, float part) => IsFilled ? part : MathF.Ceiling(LengthOf(full, part));

    private float Length(Image bar) => Way switch
    {
        BattleHudStyle.Direction.Fill => bar.FillAmount,
        BattleHudStyle.Direction.Vertical => bar.UiRect.SizeDelta.Y,
        _ => bar.UiRect.SizeDelta.X,
    };

    private void Show(Image? bar, float length)
    {
        if (bar == null)
            return;

        if (Way == BattleHudStyle.Direction.Fill)
            bar.FillAmount = length;
        else
            bar.UiRect.SizeDelta = Way == BattleHudStyle.Direction.Vertical ? bar.UiRect.SizeDelta with { Y = length } : bar.UiRect.SizeDelta with { X = length };
    }

    private void Move(Image? bar, Image? full, float goal)
    {
        if (bar == null || (full == null && !IsFilled))
            return;

        var (now, step) = (Length(bar), Style.animatSpeed * (IsFilled ? 1 : Length(full!)) * Time.Step);
        if (now != goal)
            Show(bar, now > goal ? Math.Max(now - step, goal) : Math.Min(now + step, goal));
    }
}
