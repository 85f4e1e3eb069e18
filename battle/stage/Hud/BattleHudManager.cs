using Engine;
using War.Base;

namespace War.Battle;

/// <summary>All actors' bars, on the canvas on which it stands.</summary>
public sealed class BattleHudManager : BattleComponent
{
    private const float NotchHeight = 50;

    public BattleHudStyle? style;

    public List<BattleHud> huds { get; } = [];

    public void RegisterHud(BattleHud hud) => huds.Add(hud);

    public override void InitializeAfterLoad() => Reset();

    public override void Reset()
    {
        foreach (var hud in huds)
        {
            hud.ClearAllBuff();
            hud.Object.Active = hud.HasData();
            hud.ResetHud();
        }
    }

    public override void Clear()
    {
        foreach (var hud in huds)
            hud.Clear();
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

    /// <summary>Moves the bars apart on screens that are higher than usual.</summary>
    /// <returns>By how much, in units of the canvas.</returns>
    public float MatchingScreen()
    {
        var scaler = Find<CanvasScaler>();
        if (scaler == null || Transform is not UiRect place)
        {
            Log.Error(scaler == null ? "BattleHudManager需要绑定 CanvasScaler 组件" : "BattleHudManager需要绑定 UiRect 组件");
            return 0;
        }

        var notch = UtilityTool.HasNotchScreen?.Invoke() == true ? NotchHeight : 0;
        var offset = (place.Rect.Size.Y - scaler.ReferenceSize.Y) / 2;
        foreach (var hud in huds)
            hud.Transform.LocalPosition += new System.Numerics.Vector3(0, hud.Transform.LocalPosition.Y > 0 ? offset - notch : -offset, 0);
        return offset;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var scaler = Find<CanvasScaler>();
        if (hub != null && scaler != null)
            hub.scalers.Add(scaler);
    }
}
