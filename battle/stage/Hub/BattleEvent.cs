using Engine;
using War.Script;

namespace War.Battle;

/// <summary>What battles tell the scripts. All battles share the listeners.</summary>
public partial class BattleEvent
{
    public delegate void LoadingEventHandler();

    public delegate void LoadingProgressEventHandler(float progress);

    public delegate void BattleEventHandler(string eventName);

    public delegate void RoundEventHandler(int round);

    public delegate void WeaponPowerEventHandler(string value);

    public delegate string RequireBubbleTextHandler(int bubbleId);

    public delegate void BattleCutsceneHandler(int langID);

    public delegate void BattleSuspendHandler(int heroSID);

    public delegate void ClickNodeHandler(BattleActorNode node);

    public delegate void ShowTalkingBubble(int soundID);

    public delegate void BattleBossHpChangeInfo(int deltaHp, double hp, double maxHp);

    public delegate void BattleHpChangeInfo(int deltaHp, uint from, uint caster);

    public delegate void BattleRoleDeadInfo(uint roleID);

    public delegate void BattleLuaCallBack(string param);

    public delegate void BattleRolePropChangedHandler(uint caster, double propId, double prop1, double prop2, double prop3);

    public delegate void BattleRoleLoaded(Role role);

    public delegate void BattleMpMaxCallback(BattleHud battleHud);

    public static LoadingEventHandler? OnLoadingBegin { get => Now.OnLoadingBegin; set => Now.OnLoadingBegin = value; }

    public static LoadingEventHandler? OnLoadingCompleted { get => Now.OnLoadingCompleted; set => Now.OnLoadingCompleted = value; }

    public static LoadingProgressEventHandler? OnLoadingProgressChanged { get => Now.OnLoadingProgressChanged; set => Now.OnLoadingProgressChanged = value; }

    /// <summary>For scripts among themselves, as are those that say so below.</summary>
    public static BattleEventHandler? OnBattleBegin { get => Now.OnBattleBegin; set => Now.OnBattleBegin = value; }

    /// <summary>For scripts.</summary>
    public static BattleEventHandler? OnBattleEnd { get => Now.OnBattleEnd; set => Now.OnBattleEnd = value; }

    /// <summary>For scripts.</summary>
    public static BattleEventHandler? OnBattleSkip { get => Now.OnBattleSkip; set => Now.OnBattleSkip = value; }

    /// <summary>Hears "BattleBegin", "BattleEnd", "BattleSkip", and "BattleError" for a report that contradicts itself or has no stage.</summary>
    public static BattleEventHandler? OnBattleEvent { get => Now.OnBattleEvent; set => Now.OnBattleEvent = value; }

    public static RoundEventHandler? OnRoundBegin { get => Now.OnRoundBegin; set => Now.OnRoundBegin = value; }

    /// <summary>For scripts.</summary>
    public static RoundEventHandler? OnRoundEnd { get => Now.OnRoundEnd; set => Now.OnRoundEnd = value; }

    /// <summary>The value and the weapon, as in "40#13".</summary>
    public static WeaponPowerEventHandler? OnWeaponPowerChange { get => Now.OnWeaponPowerChange; set => Now.OnWeaponPowerChange = value; }

    public static RequireBubbleTextHandler? OnRequireBubbleText { get => Now.OnRequireBubbleText; set => Now.OnRequireBubbleText = value; }

    public static BattleCutsceneHandler? OnBattleDialog { get => Now.OnBattleDialog; set => Now.OnBattleDialog = value; }

    /// <summary>For scripts.</summary>
    public static BattleCutsceneHandler? OnBattleNarration { get => Now.OnBattleNarration; set => Now.OnBattleNarration = value; }

    public static BattleSuspendHandler? OnBattleSuspend { get => Now.OnBattleSuspend; set => Now.OnBattleSuspend = value; }

    /// <summary>For scripts.</summary>
    public static ClickNodeHandler? OnClickNodeHandler { get => Now.OnClickNodeHandler; set => Now.OnClickNodeHandler = value; }

    public static BattleSuspendHandler? OnClickBattleSuspend { get => Now.OnClickBattleSuspend; set => Now.OnClickBattleSuspend = value; }

    public static ShowTalkingBubble? OnBubbleShow { get => Now.OnBubbleShow; set => Now.OnBubbleShow = value; }

    public static BattleBossHpChangeInfo? OnBattleBossHpChange { get => Now.OnBattleBossHpChange; set => Now.OnBattleBossHpChange = value; }

    public static BattleHpChangeInfo? OnBattleHpChange { get => Now.OnBattleHpChange; set => Now.OnBattleHpChange = value; }

    public static BattleRoleDeadInfo? OnRoleDeadInfo { get => Now.OnRoleDeadInfo; set => Now.OnRoleDeadInfo = value; }

    /// <summary>What a timeline tells the scripts, with the caster and his first targets, as in "shake#3#7,8".</summary>
    public static BattleLuaCallBack? OnBattleLuaCallBack { get => Now.OnBattleLuaCallBack; set => Now.OnBattleLuaCallBack = value; }

    public static BattleMpMaxCallback? OnBattleMpMaxCallback { get => Now.OnBattleMpMaxCallback; set => Now.OnBattleMpMaxCallback = value; }

    public static BattleRolePropChangedHandler? OnBattleRolePropChanged { get => Now.OnBattleRolePropChanged; set => Now.OnBattleRolePropChanged = value; }

    public static BattleRoleLoaded? OnBattleRoleLoaded { get => Now.OnBattleRoleLoaded; set => Now.OnBattleRoleLoaded = value; }

    private static State Now => Statics<State>.Now;

    /// <summary>Tells scripts something. If one fails, the others still hear it, and the battle goes on.</summary>
    internal static void Raise<T>(T? listeners, Action<T> call) where T : Delegate => Guarded.CallAll(listeners, call);

    private sealed partial class State
    {
        public LoadingEventHandler? OnLoadingBegin;
        public LoadingEventHandler? OnLoadingCompleted;
        public LoadingProgressEventHandler? OnLoadingProgressChanged;
        public BattleEventHandler? OnBattleBegin;
        public BattleEventHandler? OnBattleEnd;
        public BattleEventHandler? OnBattleSkip;
        public BattleEventHandler? OnBattleEvent;
        public RoundEventHandler? OnRoundBegin;
        public RoundEventHandler? OnRoundEnd;
        public WeaponPowerEventHandler? OnWeaponPowerChange;
        public RequireBubbleTextHandler? OnRequireBubbleText;
        public BattleCutsceneHandler? OnBattleDialog;
        public BattleCutsceneHandler? OnBattleNarration;
        public BattleSuspendHandler? OnBattleSuspend;
        public ClickNodeHandler? OnClickNodeHandler;
        public BattleSuspendHandler? OnClickBattleSuspend;
        public ShowTalkingBubble? OnBubbleShow;
        public BattleBossHpChangeInfo? OnBattleBossHpChange;
        public BattleHpChangeInfo? OnBattleHpChange;
        public BattleRoleDeadInfo? OnRoleDeadInfo;
        public BattleLuaCallBack? OnBattleLuaCallBack;
        public BattleMpMaxCallback? OnBattleMpMaxCallback;
        public BattleRolePropChangedHandler? OnBattleRolePropChanged;
        public BattleRoleLoaded? OnBattleRoleLoaded;
    }
}
