/*
 * Picks the crash reporter's app ID for the client's channel and platform. At the start, Begin
 * waits for the player's consent; then InitCrashReporterCfg reads the channel tag from the game's
 * configuration and looks its entry up in the asset's list, and SetAppID puts the ID in the
 * platform's field. If there is no entry, or it is meant for another platform, the ID fields keep
 * what they had.
 */
using Engine;

/// <summary>By which name the crash reporter's service knows a package of one channel.</summary>
public sealed class CrashReporterChannelCfg
{
    public string channelTag = "";
    public string appID = "";
    public string appKey = "";
    public string debugAppID = "";
    public string debugAppKey = "";

    /// <summary>8 for iPhones, 11 for Android.</summary>
    public int platform;
}

public sealed class CrashReporterCfg
{
    public List<CrashReporterChannelCfg> channelCfgLst = [];

    /// <summary>Null, and an error in the log, if there is none for the channel.</summary>
    public CrashReporterChannelCfg? GetCrashReporterChannelCfg(string channelTag)
    {
        // The case of the tag matters, and the first of several equal tags wins.
        var found = channelCfgLst.Find(channel => channel.channelTag == channelTag);
        if (found == null)
            Log.Error(channelCfgLst.Count == 0 ? "未配置 CrashReporter 渠道数据" : "CrashReporterCfg channelTag 配置错误:" + channelTag);
        return found;
    }
}

public sealed class CrashReporterChannelAsset : DataAsset
{
    public CrashReporterCfg crashReporterCfg = new();

    public CrashReporterChannelCfg? GetCrashReporterChannelCfg(string channelTag) => crashReporterCfg.GetCrashReporterChannelCfg(channelTag);
}

/// <summary>Chooses by which name crashes are reported, once the player has agreed. A desktop's log has them; nobody else is told.</summary>
public sealed class CrashReporterInitializerEx : Component
{
    public string CrashReporterAppIDForiOS = "";
    public string CrashReporterAppIDForAndroid = "";
    public CrashReporterChannelAsset? crashReporterChannelAsset;
    public string defaultAndroidChannelTag = App.Identifier;

    private const int IPhone = 8;
    private const int Android = 11;

    /// <summary>
    /// Stays "" until the player has agreed. Until then currentCrashReporterCfg is null, and
    /// afterwards too if no entry was found.
    /// </summary>
    public string currentChannelTag { get; private set; } = "";

    public CrashReporterChannelCfg? currentCrashReporterCfg { get; private set; }

    protected override void OnStart() => StartRoutine(Begin());

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.Until(static () => TovanSDK.Instance.GetIsAgreePri());
        Log.Info("CrashReporterInitializer Start()");
        InitCrashReporterCfg();
        Log.Info($"TovanSDK.Instance.GetUUID()={TovanSDK.Instance.GetUUID()}   deviceModel={Device.Model}");
        TovanSDK.Instance.StartEvent("openSDK", "ver=CrashReporter");
        Log.Warning("Init crash reporter sdk done");
    }

    private void InitCrashReporterCfg()
    {
        var build = GameConfig.Instance();
        // Despite its name the default serves on iPhones as well; falling back to it is logged as
        // an error, but the search goes on.
        currentChannelTag = build.TryGetString("CHANNEL_TAG", null) ?? defaultAndroidChannelTag;
        if (build.TryGetString("CHANNEL_TAG", null) == null)
            Log.Error("未配置 CHANNEL_TAG，使用:" + currentChannelTag);
        Log.Info("channel tag:" + currentChannelTag);
        // Without an asset the result is null and no error is logged, unlike for a tag that isn't
        // in the list.
        currentCrashReporterCfg = crashReporterChannelAsset != null ? crashReporterChannelAsset.GetCrashReporterChannelCfg(currentChannelTag) : null;
        if (currentCrashReporterCfg is not { } channel)
            return;

        // Whatever isn't an iPhone counts as Android, so on a desktop an entry with platform 11
        // passes and one with 8 is refused. The debug mode only chooses between the entry's two
        // IDs.
        if (channel.platform == (Device.Platform == Platform.IPhone ? IPhone : Android))
            SetAppID(build.TryGetBool("ENABLE_Tovan_DEBUG_MODE", false) ? channel.debugAppID : channel.appID);
        else
            Log.Error($"选择的渠道:{currentChannelTag}与当前平台不一致:{Device.Platform}");
    }

    private void SetAppID(string appID)
    {
        // The other platform's field keeps its value, and the log shows both.
        if (Device.Platform == Platform.IPhone)
            CrashReporterAppIDForiOS = appID;
        else
            CrashReporterAppIDForAndroid = appID;
        Log.Info($"crash reporter, android id:{CrashReporterAppIDForAndroid}, ios id;{CrashReporterAppIDForiOS}");
    }
}
