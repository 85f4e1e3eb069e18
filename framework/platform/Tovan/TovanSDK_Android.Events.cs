using Engine;

// What is told to those who count and to the shops: events, the player's properties, and what the player's role does.
public sealed partial class TovanSDK_Android
{
    public void StartEvent(string action, string? msg) => Call("startEvent", [action, msg], $"startEvent: {action} {msg ?? "msg is null"}");

    public void UserEvent(int serverId, int roleId, string roleName, int roleLevel, string user, string action, string msg) =>
        Call("userEvent", [serverId, roleId, roleName, roleLevel, user, action, msg], $"userEvent: {serverId} {roleId} {roleName} {roleLevel} {user} {action} {msg}");

    public void ReportGameLogin(string roleId, string roleName, int roleLevel) =>
        Call("reportGameLogin", [roleId, roleName, roleLevel], $"reportGameLogin: {roleId} {roleName} {roleLevel}");

    public void ReportOldRoleOnlineTime() => Call("reportOldRoleOnlineTime", []);

    public void RoleCreate(int serverId, int roleId, string roleName, int level, string user) => Call("roleCreate", [serverId, roleId, roleName, level, user]);

    public void RoleLogin(int serverId, int roleId, string roleName, int level, string user) => Call("roleLogin", [serverId, roleId, roleName, level, user]);

    public void ReportPayment(int serverID, string userIdStr, int payNum, string orderItem, string orderNO, string orderSign) =>
        Call("reportPayment", [serverID, userIdStr, payNum, orderItem, orderNO, orderSign]);

    public void LevelUp(int serverId, int roleId, string roleName, int roleLevel, string user) =>
        Call("levelUp", [serverId, roleId, roleName, roleLevel, user], $"LevelUp: {serverId}  {roleId}  {roleName}  {roleLevel}  {user}");

    public void InitPlayAnalytics(string analyticsAppId, string serverUrl) =>
        Call("initPlayAnalytics", [analyticsAppId, serverUrl], $"initPlayAnalytics: {analyticsAppId} {serverUrl}");

    public void TrackCreateRole(int serverId, string serverName, double roleId, string roleName, int level, int vipLevel, int num, int gameUserId, string user) =>
        TrackCreateRoleWithUniqueId(serverId, serverName, roleId, roleName, level, vipLevel, num, gameUserId, user, "");

    public void TrackCreateRoleWithUniqueId(int serverId, string serverName, double roleId, string roleName, int level, int vipLevel, int num, int gameUserId, string user, string uniqueId) =>
        Call("trackCreateRole", [serverId, serverName, roleId, roleName, level, vipLevel, num, gameUserId, user, uniqueId], $"trackCreateRole: {serverId} {serverName} {roleId} {roleName} {level}");

    public void StartTrack(int gameUserId, double roleId, string roleName, int level, int vipLevel, int serverID) =>
        StartTrackWithUniqueId(gameUserId, roleId, roleName, level, vipLevel, serverID, "");

    public void StartTrackWithUniqueId(int gameUserId, double roleId, string roleName, int level, int vipLevel, int serverID, string uniqueId) =>
        Call("startTrack", [gameUserId, roleId, roleName, level, vipLevel, serverID, uniqueId], $"startTrack: {gameUserId} {roleId} {roleName} {level} {vipLevel} {serverID}");

    public void EndTrack() => Call("endTrack", [], "endTrack");

    public void EndTrackWithoutEvent() => Call("endTrackWithoutEvent", [], "endTrackWithoutEvent");

    public void TrackUpdateTotalRevenue(int num) => Call("trackUpdateTotalRevenue", [num], $"trackUpdateTotalRevenue: {num}");

    public void TrackLevelUp(int level) => Call("trackLevelUp", [level], $"trackLevelUp: {level}");

    public void TrackVipLevelUp(int vipLevel) => Call("trackVipLevelUp", [vipLevel], $"trackVipLevelUp: {vipLevel}");

    public void TrackUpdateName(string newName) => Call("trackUpdateName", [newName], "trackUpdateName: " + newName);

    /// <param name="properties">As JSON.</param>
    public void TrackEvent(string eventName, string properties) => Call("trackEvent", [eventName, properties]);

    public void UserSetOnce(string properties) => Call("userSetOnce", [properties], "userSetOnce: " + properties);

    public void UserSetOnceSingle(string name, string value) => Call("userSetOnce", [name, value], $"userSetOnce: {name} {value}");

    public void SetSuperProperties(string properties) => Call("setSuperProperties", [properties], "setSuperProperties: " + properties);

    public void UserSet(string properties) => Call("userSet", [properties], "userSet: " + properties);

    public void UserSetSingle(string name, string value) => Call("userSet", [name, value], $"userSet: {name} {value}");

    public void UserAdd(string properties) => Call("userAdd", [properties], "userAdd: " + properties);

    public void UserAddSingle(string name, long value) => Call("userAdd", [name, value], $"userAdd: {name} {value}");

    public void VideoAdTrackEvent(string eventName, string properties) => Call("videoadTrackEvent", [eventName, properties]);

    public void ChannelSDKReport(string eventName, string properties) => Call(CurrrentActivity, "channelSDKReport", [eventName, properties]);

    public void ChannelAnalyticsReport(string eventName, string properties) => Call(CurrrentActivity, "channelCloudServiceReport", [eventName, properties]);

    public void ChannelAttributionReport(string eventName, string properties) => Call(CurrrentActivity, "channelAttributionReport", [eventName, properties]);

    public void logAddPaymentInfoEvent(bool success, double sumCents) => PluginLogInstCallStatic("logAddPaymentInfoEvent", success, sumCents);

    public void logPurchaseWithUSD(double amount, string id) => PluginLogInstCallStatic("logPurchaseWithUSD", amount, id);

    // What the social network counts of players is told by its own bridge.
    public void logAchieveLevelEvent(params object?[] arguments)
    {
    }

    public void logCompleteRegistrationEvent(params object?[] arguments)
    {
    }

    public void logCompleteTutorialEvent(params object?[] arguments)
    {
    }

    public void logUnlockAchievementEvent(params object?[] arguments)
    {
    }

    public void logCustomEvent(params object?[] arguments)
    {
    }

    public void TrackUpdateBegin() => TellForeign();

    public void TrackUpdateEnd() => TellForeign();

    public void TrackUpdateError(string message) => TellForeign();

    public void TrackSelectServer() => TellForeign();

    public void TrackUserLoginSession() => TellForeign();

    public void TrackUserLoginSessionError(string message) => TellForeign();

    /// <summary>These are only counted by another edition of the platform.</summary>
    private static void TellForeign() => Log.Info("overseas 不支持");
}
