using System.Globalization;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>All actors' bars, on the canvas on which it stands.</summary>
public sealed class BattleHudManager : BattleComponent
{
    private const float NotchHeight = 50;

    public BattleHudStyle? style;

    /// <summary>How far the bars have appeared, see <see cref="FadeInBar"/>.</summary>
    [NotStored]
    public float alpha;

    private CanvasScaler? scaler;

    public enum AreaType
    {
        Area_Up = 0,
        Area_Down = 1,
    }

    public List<BattleHud> huds { get; } = [];

    /// <summary>By places, what holds the icons of buffs, if the stage keeps them apart from the bars.</summary>
    public Dictionary<int, Transform> buffListDict { get; } = [];

    /// <summary>By how much the canvas reaches further than usual, above and below.</summary>
    internal float RoomAbove => scaler != null && Transform is UiRect place ? (place.Rect.Size.Y - scaler.ReferenceSize.Y) / 2 : 0;

    /// <summary>The usual one, if there is no other.</summary>
    internal BattleHudStyle Style => style != null ? style : style = new BattleHudStyle();

    public void RegisterHud(BattleHud hud) => huds.Add(hud);

    public override void InitializeAfterLoad() => Reset();

    public override void Reset()
    {
        foreach (var hud in huds)
        {
            hud.ClearAllBuff();
            hud.ResetNegativeHp();
            if (hud.isSkipResetHud)
            {
                hud.ResetSp();
                hud.RefreshMpEffect();
                hud.RefreshHpEffect();
                continue;
            }

            hud.Object.Active = hud.HasData();
            hud.SetAlpha(1);
            hud.ResetHud();
        }
    }

    public override void Clear()
    {
        foreach (var hud in huds)
            hud.Clear();
    }

    /// <summary>A prelude that was broken off may have left the bars faint.</summary>
    public override void NotifyBattleEnd()
    {
        var group = Find<CanvasGroup>();
        if (group != null)
            group.Alpha = 1;
    }

    public override void NotifyDead(Role role)
    {
        if (role.node == null || role.node.Hud == null)
            return;

        role.node.Hud.Object.Active = false;
        role.node.Hud.NotifyDead();
    }

    public override void NotifyRevive(Role role)
    {
        if (role.node == null || role.node.Hud == null)
            return;

        role.node.Hud.Object.Active = true;
        role.node.Hud.AnimateHp(0, 0, role.id, 0);
    }

    public void SetBarColor(Color color)
    {
        foreach (var hud in huds)
            hud.SetBarColor(color);
    }

    public void SetAlpha(float alpha)
    {
        foreach (var hud in huds)
            hud.SetAlpha(alpha);
    }

    /// <summary>Lets the bars appear, once; then again only after <see cref="alpha"/> has been set back.</summary>
    public void FadeInBar() => StartRoutine(FadeIn());

    public static AreaType GetAreaType(Transform hud) => hud.LocalPosition.Y > 0 ? AreaType.Area_Up : AreaType.Area_Down;

    /// <summary>Moves the bars apart on screens that are higher than usual.</summary>
    /// <returns>By how much, in units of the canvas.</returns>
    public float MatchingScreen()
    {
        if (scaler == null || Transform is not UiRect)
        {
            Log.Error(scaler == null ? "BattleHudManager需要绑定 CanvasScaler 组件" : "BattleHudManager需要绑定 UiRect 组件");
            return 0;
        }

        var notch = UtilityTool.HasNotchScreen?.Invoke() == true ? NotchHeight : 0;
        Spread(RoomAbove - notch, -RoomAbove);
        return RoomAbove;
    }

    internal void Spread(float upper, float lower)
    {
        foreach (var hud in huds)
            hud.Transform.LocalPosition += new System.Numerics.Vector3(0, GetAreaType(hud.Transform) == AreaType.Area_Up ? upper : lower, 0);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        scaler = Find<CanvasScaler>();
        if (hub != null && scaler != null)
            hub.scalers.Add(scaler);
        var lists = Object.Parent != null ? Object.Parent.FindChild("CanvasBuff") : null;
        if (lists == null)
            return;

        foreach (var list in lists.Children)
            if (list.Name.Contains('_') && int.TryParse(list.Name.AsSpan(list.Name.LastIndexOf('_') + 1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var place))
                buffListDict.Add(place, list.Transform);
    }

    private IEnumerator<Wait> FadeIn()
    {
        while (alpha < 1)
        {
            alpha = Math.Min(alpha + (Style.fadeSpeed * Time.Step), 1);
            SetBarColor(Color.White with { A = alpha });
            yield return Wait.Frame;
        }
    }
}
