using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>
/// Bars for somebody with much life: it is cut into layers, which lie one upon another. For a boss, they show instead how much
/// damage he has taken, in the ranges of his record.
/// </summary>
public sealed class BattleHudBoss : BattleHud
{
    private static readonly Color below = new(0.37f, 0.37f, 0.37f);

    /// <summary>A picture for each layer, again and again: for life, and for what follows it.</summary>
    public List<Image> bar = [];
    public List<Image> bar_di = [];
    public Image? hp_indicator;
    public Image? mp_indicator;
    public Text? layerText;

    /// <summary>Where the indicators are, and how high, when a bar is filled so far.</summary>
    public Curve hp_indicator_height_curve = new();
    public Curve hp_indicator_posy_curve = new();
    public Curve mp_indicator_height_curve = new();
    public Curve mp_indicator_posy_curve = new();
    public Curve indicator_posx_curve = new();

    private readonly List<(float Order, Image? Image)> sortinglist = [];
    private double totalDamage; // in the unit of hits, as the ranges are
    private bool needSort;
    private float hpSpeed = 1;
    private float mpSpeed = 1;

    /// <summary>Where the bar is that follows, and where life is.</summary>
    public int currentLayer { get; private set; }

    public float currentPercent { get; private set; }

    public int targetLayer { get; private set; }

    public float targetPercent { get; private set; }

    public double hpPerLayer => data!.hp_max / Math.Max(data.layerCount, 1);

    /// <summary>It stands in the header.</summary>
    internal override bool GoesWithCard => false;

    private protected override double Life => IsBoss ? data!.hp_max - hp : hp;

    private bool IsBoss => data!.bossHpData.IsBoss();

    public override void ResetHud()
    {
        if (data == null)
            return;

        RestoreRecord();
        ResetMp();
        ResetHp();
        UpdateLevel(data.level);
        if (!IsBoss)
            return;

        if (buffList != null && (manager == null || manager.buffListDict.Count <= 1))
            buffList.LocalPosition = new Vector3(-111, -173, 0);
        if (level != null && level.Object.Parent != null)
            level.Object.Parent.Active = false;
    }

    public void ResetMp()
    {
        mp = data!.mp;
        mp_size = mp / data.mp_max;
        SetMp(mp_size);
    }

    public void ResetHp()
    {
        hp = IsBoss ? 0 : data!.hp;
        totalDamage = 0;
        Jump();
        hp_size = currentPercent;
    }

    /// <summary>There is no shield here.</summary>
    public override void ResetSp()
    {
    }

    public override void AnimateSp(int deltaSp)
    {
    }

    public override void SetScale(Vector3 scale)
    {
    }

    public override void AnimateHp(int deltaHp, uint from, uint caster, int dmg)
    {
        if (IsBoss)
        {
            hp = Math.Clamp(hp - (deltaHp * HpUnit), 0, data!.hp_max);
            totalDamage += Math.Abs((double)deltaHp);
            Jump();
            BattleEvent.Raise(BattleEvent.OnBattleBossHpChange, tell => tell(deltaHp, hp, data.hp_max));
            return;
        }

        hp = Math.Clamp(hp + (deltaHp * HpUnit), 0, data!.hp_max);
        if (deltaHp >= 0)
        {
            Jump();
            return;
        }

        GetLayerAndPercent(hp, out var layer, out var percent);
        SetTargetLayer(layer, percent);
        hpSpeed = SpeedFor(GetDistance(currentLayer, currentPercent, layer, percent), Style.bossHpAnimSpeed, Style.bossHpAnimMaxTime);
    }

    public override void AnimateMp(int deltaMp)
    {
        ChangeMp(deltaMp);
        mp_size = mp / data!.mp_max;
        if (mp_bar != null)
            mpSpeed = SpeedFor(mp_size - mp_bar.FillAmount, Style.bossMpAnimSpeed, Style.bossMpAnimMaxTime);
    }

    public void SetMp(float percent)
    {
        if (mp_bar != null)
            mp_bar.FillAmount = percent;
        UpdateIndicator(mp_indicator, mp_indicator_height_curve, mp_indicator_posy_curve, percent);
    }

    /// <summary>An empty layer is rather a full one below. What is too little to be seen counts as nothing, or rounding would add a layer.</summary>
    public void GetLayerAndPercent(double hp, out int layer, out float percent)
    {
        var layers = hp / hpPerLayer;
        layer = (int)layers;
        percent = MathF.Round((float)(layers - layer), 5);
        if (percent == 0 && layer > 0)
            (layer, percent) = (layer - 1, 1);
    }

    public void GetBossLayerAndPercent(double damage, out int layer, out float percent)
    {
        var ranges = data!.bossHpData.data;
        (layer, percent) = (ranges.Count - 1, 1);
        for (var i = 0; i < ranges.Count - 1; i++)
            if (ranges[i].hpStart <= damage && damage < ranges[i].hpEnd)
            {
                (layer, percent) = (i, (float)((damage - ranges[i].hpStart) / (ranges[i].hpEnd - ranges[i].hpStart)));
                return;
            }
    }

    public void SetCurrentLayer(int layer, float percent)
    {
        (currentLayer, currentPercent, needSort) = (layer, percent, true);
        Show(bar_di, layer, percent);
    }

    public void SetTargetLayer(int layer, float percent)
    {
        (targetLayer, targetPercent, needSort) = (layer, percent, true);
        Show(bar, layer, percent);
        UpdateIndicator(hp_indicator, hp_indicator_height_curve, hp_indicator_posy_curve, percent);
        if (layerText != null)
            layerText.Content = !IsBoss ? $"x{layer + 1}" : layer != 0 ? $"x{layer}" : "";
    }

    public static float GetDistance(int startLayer, float startPercent, int endLayer, float endPercent) => endLayer - startLayer + (endPercent - startPercent);

    public Image? GetHpBar(int layer) => Of(bar, layer);

    public Image? GetDiBar(int layer) => Of(bar_di, layer);

    /// <summary>Draws the layers over one another, each after what follows it, and the texts last.</summary>
    public void Sort()
    {
        Tint(GetHpBar(targetLayer), Color.White);
        Tint(GetHpBar(targetLayer - 1), below);
        sortinglist.Clear();
        sortinglist.Add((targetLayer + 0.5f, GetHpBar(targetLayer)));
        sortinglist.Add((targetLayer - 0.5f, GetHpBar(targetLayer - 1)));
        sortinglist.Add((currentLayer, GetDiBar(currentLayer)));
        sortinglist.Add((currentLayer - 1, GetDiBar(currentLayer - 1)));
        sortinglist.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        foreach (var (_, image) in sortinglist)
            MoveToFront(image);
        MoveToFront(layerText);
        MoveToFront(hp_indicator);
        MoveToFront(mp_indicator);
    }

    protected override void Follow()
    {
        if (currentLayer != targetLayer)
        {
            var left = Math.Max(currentPercent - (hpSpeed * Time.Step), 0);
            if (left > 0)
                SetCurrentLayer(currentLayer, left);
            else
                SetCurrentLayer(currentLayer - 1, 1);
        }
        else if (currentPercent != targetPercent)
        {
            SetCurrentLayer(currentLayer, MoveTowards(currentPercent, targetPercent, hpSpeed));
        }

        if (mp_bar != null && mp_bar.FillAmount != mp_size)
            SetMp(MoveTowards(mp_bar.FillAmount, Math.Clamp(mp_size, 0, 1), mpSpeed));
        if (needSort)
            Sort();
        needSort = false;
    }

    /// <summary>A boss's bar counts damage, so life that is left is told as what he has lost.</summary>
    private protected override void SetHp(double value, double most, uint caster)
    {
        if (!IsBoss)
        {
            base.SetHp(value, most, caster);
            return;
        }

        if (most == data!.hp_max)
            totalDamage = (hp = most - value) / HpUnit;
        ChangeRecord(data.hp, most);
        AnimateHp(0, 0, caster, 0);
    }

    private static Image? Of(List<Image> images, int layer) => layer < 0 || images.Count == 0 ? null : images[layer % images.Count];

    /// <summary>Fills the picture of a layer, with that of the full one below.</summary>
    private static void Show(List<Image> images, int layer, float percent)
    {
        var (top, next) = (Of(images, layer), percent != 1 ? Of(images, layer - 1) : null);
        foreach (var image in images)
            image.Object.Active = image == top || image == next;
        if (next != null)
            next.FillAmount = 1;
        if (top != null)
            top.FillAmount = percent;
    }

    private static void Tint(Image? image, Color color)
    {
        if (image != null)
            image.Color = color with { A = image.Color.A };
    }

    private static void MoveToFront(Graphic? graphic)
    {
        if (graphic != null)
            graphic.Object.MoveToFront();
    }

    private static float MoveTowards(float now, float goal, float speed) =>
        now > goal ? Math.Max(now - (speed * Time.Step), goal) : Math.Min(now + (speed * Time.Step), goal);

    /// <summary>At the usual speed, or faster if that would take too long.</summary>
    private static float SpeedFor(float distance, float usual, float longest) => Math.Max(usual, Math.Abs(distance) / longest);

    private void Jump()
    {
        int layer;
        float percent;
        if (IsBoss)
            GetBossLayerAndPercent(totalDamage, out layer, out percent);
        else
            GetLayerAndPercent(hp, out layer, out percent);
        SetCurrentLayer(layer, percent);
        SetTargetLayer(layer, percent);
    }

    private void UpdateIndicator(Graphic? indicator, Curve heightCurve, Curve posCurve, float percent)
    {
        if (indicator == null)
            return;

        var place = indicator.UiRect;
        place.SizeDelta = place.SizeDelta with { Y = heightCurve.At(percent) };
        place.AnchorOffset = new Vector2(indicator_posx_curve.At(percent), posCurve.At(percent));
    }
}
