namespace War.Battle;

// By these names, scripts come onto the lists of BattleEvent and leave them.
public sealed partial class BattlePlayer
{
    public void RegisterLoadingBeginHandler(BattleEvent.LoadingEventHandler handler) => BattleEvent.OnLoadingBegin += handler;

    public void UnRegisterLoadingBeginHandler(BattleEvent.LoadingEventHandler handler) => BattleEvent.OnLoadingBegin -= handler;

    public void RegisterLoadingCompleteHandler(BattleEvent.LoadingEventHandler handler) => BattleEvent.OnLoadingCompleted += handler;

    public void UnRegisterLoadingCompleteHandler(BattleEvent.LoadingEventHandler handler) => BattleEvent.OnLoadingCompleted -= handler;

    public void RegisterLoadingProgressChangedHandler(BattleEvent.LoadingProgressEventHandler handler) => BattleEvent.OnLoadingProgressChanged += handler;

    public void UnRegisterLoadingProgressChangedHandler(BattleEvent.LoadingProgressEventHandler handler) => BattleEvent.OnLoadingProgressChanged -= handler;

    public void RegisterBattleEventHandler(BattleEvent.BattleEventHandler handler) => BattleEvent.OnBattleEvent += handler;

    public void UnRegisterBattleEventHandler(BattleEvent.BattleEventHandler handler) => BattleEvent.OnBattleEvent -= handler;

    public void RegisterRoundEventHandler(BattleEvent.RoundEventHandler handler) => BattleEvent.OnRoundBegin += handler;

    public void UnRegisterRoundEventHandler(BattleEvent.RoundEventHandler handler) => BattleEvent.OnRoundBegin -= handler;

    public void RegisterWeaponPowerEventHandler(BattleEvent.WeaponPowerEventHandler handler) => BattleEvent.OnWeaponPowerChange += handler;

    public void UnRegisterWeaponPowerEventHandler(BattleEvent.WeaponPowerEventHandler handler) => BattleEvent.OnWeaponPowerChange -= handler;

    public void RegisterRequireBubbleTextHandler(BattleEvent.RequireBubbleTextHandler handler) => BattleEvent.OnRequireBubbleText += handler;

    public void UnRegisterRequireBubbleTextHandler(BattleEvent.RequireBubbleTextHandler handler) => BattleEvent.OnRequireBubbleText -= handler;

    public void RegisterClickNodeHandlerr(BattleEvent.ClickNodeHandler handler) => BattleEvent.OnClickNodeHandler += handler;

    public void UnRegisterClickNodeHandler(BattleEvent.ClickNodeHandler handler) => BattleEvent.OnClickNodeHandler -= handler;

    public void RegisterOnHitHandler(BattleEvent.BattleBossHpChangeInfo handler) => BattleEvent.OnBattleBossHpChange += handler;

    public void UnRegisterOnHitHandler(BattleEvent.BattleBossHpChangeInfo handler) => BattleEvent.OnBattleBossHpChange -= handler;

    public void RegisterOnHpChangedHandler(BattleEvent.BattleHpChangeInfo handler) => BattleEvent.OnBattleHpChange += handler;

    public void UnRegisterOnHpChangedHandler(BattleEvent.BattleHpChangeInfo handler) => BattleEvent.OnBattleHpChange -= handler;

    public void RegisterOnRoleDeadHandler(BattleEvent.BattleRoleDeadInfo handler) => BattleEvent.OnRoleDeadInfo += handler;

    public void UnRegisterOnRoleDeadHandler(BattleEvent.BattleRoleDeadInfo handler) => BattleEvent.OnRoleDeadInfo -= handler;

    public void RegisterOnLuaCallbackHandler(BattleEvent.BattleLuaCallBack handler) => BattleEvent.OnBattleLuaCallBack += handler;

    public void UnRegisterOnLuaCallbackHandler(BattleEvent.BattleLuaCallBack handler) => BattleEvent.OnBattleLuaCallBack -= handler;

    public void RegisterRolePropChangedHandler(BattleEvent.BattleRolePropChangedHandler handler) => BattleEvent.OnBattleRolePropChanged += handler;

    public void UnRegisterRolePropChangedHandler(BattleEvent.BattleRolePropChangedHandler handler) => BattleEvent.OnBattleRolePropChanged -= handler;

    public void RegisterRoleLoadedHandler(BattleEvent.BattleRoleLoaded handler) => BattleEvent.OnBattleRoleLoaded += handler;

    public void UnRegisterRoleLoadedHandler(BattleEvent.BattleRoleLoaded handler) => BattleEvent.OnBattleRoleLoaded -= handler;
}
