using System.Globalization;
using Engine;

namespace War.Battle;

/// <summary>
/// Plays a battle that is decided already. Scripts describe the stage, the actors and the whole report, call <see cref="Load"/>
/// and then <see cref="Play"/>; they hear through <see cref="BattleEvent"/> how it goes.
/// </summary>
[Needs(typeof(Director))]
public sealed partial class BattlePlayer : StagePlayer
{
    /// <summary>Weapons have this number or a higher one as actors, fighters a lower one.</summary>
    internal const uint FirstWeapon = 13;

    /// <summary>Something on the stage that scripts show and hide.</summary>
    public SceneObject? mask;

    [NotStored]
    public double predictTimeOfBattle;

    /// <summary>How many seconds the played episodes have taken.</summary>
    [NotStored]
    public double realTimeOfBattle;

    [NotStored]
    public double startTime;

    [NotStored]
    public int battleStageType;

    [NotStored]
    public int CurrentRound;

    public delegate void InternalEventHandler(string param, Episode ep);

    /// <summary>All that there are, in the order in which they were made.</summary>
    public static List<BattlePlayer> activeList => Statics<List<BattlePlayer>>.Now;

    /// <summary>The last of them.</summary>
    public static BattlePlayer? Instance => activeList.Count > 0 ? activeList[^1] : null;

    /// <summary>Plays what concerns the whole stage.</summary>
    public Director eventDirector { get; set; } = null!;

    /// <summary>What happens at the events of skills' timelines, by their names.</summary>
    public Dictionary<string, InternalEventHandler> internalHandlers { get; set; } = [];

    /// <summary>For scripts that want an object; the events belong to the class.</summary>
    public BattleEvent battleEvent { get; set; } = new();

    public Factory factory { get; set; } = new();

    public Dictionary<uint, Role> roles { get; set; } = [];

    public Dictionary<uint, Role> weapons { get; set; } = [];

    public List<Episode> prelude { get; set; } = [];

    public List<Episode> episodes { get; set; } = [];

    public List<Episode> postlude { get; set; } = [];

    /// <summary>For scripts to note which ones they set back.</summary>
    public List<Episode> resetEpisodes { get; set; } = [];

    public BattleLayoutLoader layoutLoader { get; set; } = new();

    public BattleBackgroundLoader backgroundLoader { get; set; } = new();

    /// <summary>The one that gets what is appended.</summary>
    public Episode? CurrentAction { get; set; }

    /// <summary>The same, for scripts that know it by this name.</summary>
    public Episode? currentAction { get => CurrentAction; set => CurrentAction = value; }

    public void SetCurrentAction(EpisodeAction? action) => CurrentAction = action;

    public Role? GetRole(uint id, bool warn) => roles.GetValueOrDefault(id);

    public Role? GetWeapon(uint id, bool warn) => weapons.GetValueOrDefault(id);

    public int RandomRange(int min, int max) => random!.Range(min, max);

    public void SetMaskEnable(bool enable)
    {
        if (mask != null)
            mask.Active = enable;
    }

    /// <summary>A skill's timeline has come to an event.</summary>
    public void OnEventEpisode(string eventName, string param, Episode ep)
    {
        if (internalHandlers.TryGetValue(eventName, out var handler))
            handler(param, ep);
    }

    public void FireRoundStart(int round)
    {
        CurrentRound = round;
        BattleEvent.Raise(BattleEvent.OnRoundBegin, tell => tell(round));
    }

    public void FireWeaponPowerChanged(int value, uint sid) => BattleEvent.Raise(BattleEvent.OnWeaponPowerChange, tell => tell($"{value}#{sid}"));

    public void RolePropChanged(uint caster, double propId, double prop1, double prop2, double prop3) =>
        BattleEvent.Raise(BattleEvent.OnBattleRolePropChanged, tell => tell(caster, propId, prop1, prop2, prop3));

    public override void RoleLoaded(Role role) => BattleEvent.Raise(BattleEvent.OnBattleRoleLoaded, tell => tell(role));

    internal Role? GetActor(uint id) => (id < FirstWeapon ? roles : weapons).GetValueOrDefault(id);

    internal BattleHud? FindHud(uint fighter)
    {
        var node = roles.GetValueOrDefault(fighter)?.node;
        return node != null && node.Hud != null && node.Hud.HasData() ? node.Hud : null;
    }

    internal void TellScripts(string text) => BattleEvent.Raise(BattleEvent.OnBattleLuaCallBack, tell => tell(text));

    protected override void OnCreate()
    {
        activeList.Add(this);
        eventDirector = Get<Director>();
        layoutLoader.player = backgroundLoader.player = this;
        if (UICanvas == null)
        {
            var below = Scene.Find("UIRoot/CanvasBelowHUD");
            UICanvas = below != null ? below.Find<Canvas>() : null;
        }

        internalHandlers["OnHit"] = static (param, ep) => (ep as EpisodeAction)?.OnHit(SegmentOf(param));
        internalHandlers["OnDie"] = static (_, ep) => (ep as EpisodeAction)?.OnDie();
        internalHandlers["OnRevive"] = static (param, ep) => (ep as EpisodeAction)?.OnRevive(SegmentOf(param));
        internalHandlers["OnNext"] = (_, ep) => canPlayNext |= ep == playingAction;
        internalHandlers["OnLuaCallback"] = OnLuaCallback;
        FindDimPlane();
    }

    protected override void OnLateUpdate()
    {
        foreach (var role in roles.Values)
            role.LateUpdate();
    }

    protected override void OnDestroy() => Close();

    private static int SegmentOf(string param) => int.TryParse(param, NumberStyles.Integer, CultureInfo.InvariantCulture, out var segment) ? segment : 0;

    private void OnLuaCallback(string param, Episode ep)
    {
        var text = param;
        if (ep is EpisodeAction action)
        {
            text += $"#{action.role?.id ?? action.caster}";
            if (action.targets.Count > 0)
                text += $"#{string.Join(',', action.targets[0])}";
        }

        TellScripts(text);
    }

    private void FindDimPlane()
    {
        var plane = Object.FindChild("DimPlane");
        if (plane == null)
        {
            Log.Error("BattlePlayer 在子节点中未找到 DimPlane 节点，请手动创建");
            return;
        }

        plane.Active = false;
        dimPlaneRenderer = plane.Find<DimPlaneRenderer>();
        if (dimPlaneRenderer == null)
            Log.Error("子节点 DimPlane 未找到 DimPlaneRenderer 组件");
    }
}
