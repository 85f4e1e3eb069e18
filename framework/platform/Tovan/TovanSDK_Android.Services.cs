using Engine;

// What the device does for the game: pages, pictures, names, questions to the player, and the customer service.
public sealed partial class TovanSDK_Android
{
    private Action<string>? activityListener;
    private Action? configurationListener;
    private Action? pointListener;

    /// <summary>Whether the customer service may be called.</summary>
    public bool isEnableSupportChat { get; set; } = true;

    public bool isSupportMicroblog { get; set; } = true;

    public void EnterGameMain() => Call("enterGameMain", []);

    public void ReviewStart() => Call("reviewStart", []);

    public void ChannelCustomer() => Call("showCustomerService", []);

    public void requestRateView() => Call("requestRateView", []);

    /// <summary>Addresses other than those of http and https aren't opened.</summary>
    public void OpenUrl(string url) => Open("openUrl", url);

    public void OpenH5Url(string url) => Open("openH5Url", url);

    public void OpenH5Url_IsFullScreen(string url, bool showTitle) => Open("openH5Url", url, !showTitle);

    public void OpenUrlLoading(string url, bool closable, bool loadable) => Open("openUrlAddLoading", url, closable, loadable);

    public void ShareSocial(string url, Action<bool, int, string?>? callback = null) => Share([url], callback, "ShareSocial: " + url);

    public void SocialShareWithURLAndQuote(string url, string quote, Action<bool, int, string?>? callback = null) =>
        Share([url, quote], callback, $"SocialShareWithURLAndQuote url: {url}  quote: {quote}");

    public string? GetUUID() => Ask<string>(GetPluginInstance, "uuid", [], null);

    public string? GetImeiMD5() => Ask<string>(GetPluginInstance, "imeiMD5", [], null);

    public string? GetRadid() => Ask<string>(GetPluginInstance, "radid", [], null);

    public string? GetRsid() => Ask<string>(GetPluginInstance, "rsid", [], null);

    public string GetPackageName() => Ask(CurrrentActivity, "getPackageName", [], "") ?? "";

    public bool CheckDevicePermission(string permissionStr) => Ask(CurrrentActivity, "checkDevicePermission", [permissionStr], false);

    public int GetLocalRegionID() => Ask(CurrrentActivity, "getSaveRegionID", [], 0);

    public void SaveLocalRegionID(int regionCode) => Call(CurrrentActivity, "saveLocalRegionID", [regionCode]);

    public void SetRegion(int regionCode)
    {
        Log.Warning($"setRegion: {regionCode}");
        if (!isMajia)
            Call("setRegion", [regionCode]);
        SaveLocalRegionID(regionCode);
    }

    /// <summary>What the platform's servers have set for this client, as JSON; "not support" if there is nothing. Answers at once.</summary>
    public void GetExtParams(Action<string>? callback)
    {
        var text = Ask(GetPluginInstance, "getSPStr", ["extKeys"], "");
        callback?.Invoke(string.IsNullOrEmpty(text) ? "not support" : text);
    }

    public void OpenProlicy(Action<string>? prolicyCb)
    {
        var callback = new TovanPrivacyCallback(prolicyCb);
        if (!Call("OpenPrivacyPolicy", [callback]))
            callback.Refuse();
    }

    public void ImageSave(byte[] bytes, int length, Action<bool>? callback)
    {
        var saved = new ImageSaveCallback(callback);
        if (!Call(GetScreenShotUtilInstance, "imageSave", [CurrrentActivity, bytes, saved]))
            saved.Refuse();
    }

    public void CheckNetworkStateByHost(string url)
    {
        Log.Warning("CheckNetworkStateByHost");
        Call(GetPluginClassInstance(Network), "checkNetWorkByUrl", [url]);
    }

    public void CheckNetworkStateByIp(string ip, int port)
    {
        Log.Warning("CheckNetworkStateByIp");
        Call(GetPluginClassInstance(Network), "checkNetWorkByIp", [ip, port]);
    }

    public bool GetIsAgreePri() => true;

    public bool isSupportH5Url() => true;

    public bool IsV3() => true;

    public void RegisterOnUserActivity(Action<string>? listener) => activityListener = listener;

    public void RegisterOnConfigurationChanged(Action? listener) => configurationListener = listener;

    public void RegisterOnStorePointData(Action? listener) => pointListener = listener;

    public void RegisterAndroidDeepLink() => Call(CurrrentActivity, "RegisterDeepLink", [new DeepLinkCallback(() => activityListener)]);

    public void RegisterAndroidCommonCallback() =>
        Call(CurrrentActivity, "RegisterCommonCallback", [new CommonCallback(() => configurationListener, () => pointListener)]);

    public bool SupportChatInit(string appKey, string domain, string appId, Action? callback, Action<int>? msgCallback) =>
        isEnableSupportChat && Call("supportChatInit", [
            CurrrentActivity, appKey, domain, appId,
            new SupportChatCallback(() => Answer(() => callback?.Invoke(), "TovanSdkSupportChatInitCallBack_success_catch_e"), null),
            new SupportChatCallback(null, count => Answer(() => msgCallback?.Invoke(count), "TovanSdkSupportChatUnReadMsgCallBack_success_catch_e")),
        ]);

    public void SupportChatUnReadMsgListen(string userId) => Chat("supportChatInitializedCallback", userId);

    public void SupportChatShowConversation(int type, string openingTopic, string welcomeHelp, bool showAgentButton) =>
        Chat("supportChatShowConversation", type, openingTopic, welcomeHelp, showAgentButton);

    public void SupportChatConversation(int type) => Chat("supportChatShowConversation", type);

    public void SupportChatUserInfo(string gameUserId, int roleId, string roleName, int vipLevel, int serverId, string ip, string device, string totalRecharge, string tag) =>
        Chat("supportChatUserInfo", gameUserId, roleId, roleName, vipLevel, serverId, ip, device, totalRecharge, tag);

    public void SupportChatCreateRole(string gameUserId, int roleId, string roleName, int serverId, string ip, string device, string createRoleTime, string tag) =>
        Chat("supportChatCreateRole", gameUserId, roleId, roleName, serverId, ip, device, createRoleTime, tag);

    public void SupportChatLogin(string gameUserId, int roleId, string roleName, int vipLevel, int serverId, string ip, string device, string tag) =>
        Chat("supportChatLogin", gameUserId, roleId, roleName, vipLevel, serverId, ip, device, tag);

    public void SupportChatUpdateUserInfo(string userId) => Chat("supportChatUpdateUserInfo", userId);

    public void SupportChatUpdateLanguage(string lan) => Chat("supportChatUpdateLanguage", lan);

    public void SupportChatSetUploadLogPath(string logPath) => Chat("supportChatSetUploadLogPath", logPath);

    public void SupportChatHelpEnableDebug(bool isDebug) => Chat("supportChatEnableDebug", isDebug);

    private void Chat(string method, params object?[] arguments)
    {
        if (isEnableSupportChat)
            Call(method, arguments, name: method);
    }

    private void Open(string method, string url, params object?[] options)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
            Call(method, [url, .. options], $"{method}: {url}");
        else
            Log.Warning($"\"{url}\" isn't opened: it is no http or https address.");
    }

    private void Share(object?[] what, Action<bool, int, string?>? callback, string log)
    {
        var shared = new TovanShareCallback(callback);
        if (!Call("socialShareUrL", [.. what, shared], log))
            shared.Refuse();
    }
}
