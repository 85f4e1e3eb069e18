using System.Globalization;
using System.Text.Json.Nodes;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.QeltAnalysis;

/// <summary>What a report is about.</summary>
public enum EQeltGAType
{
    None = 0,
    Init = 100,
    OpenLoading = 101,
    OpenMain = 102,
    LoginSuccess = 103,
    LevelStart = 200,
    LevelEnd = 201,
    LevelTip = 202,
    EndlessLevelStart = 203,
    EndlessLevelEnd = 204,
    LevelSkip = 205,
    LevelGetReward = 206,
    OnlineTime = 300,
    RewardADLoaded = 500,
    RewardADPlayStart = 501,
    RewardADClick = 502,
    RewardADPlayEnd = 503,
    InterstitialADLoaded = 510,
    InterstitialADPlayStart = 511,
    InterstitialADClick = 512,
    InterstitialADPlayEnd = 513,
    BannerADLoaded = 520,
    BannerADPlayStart = 521,
    BannerADClick = 522,
    ActionEvent = 600,
    EXIT = 9000,
}

/// <summary>Reports to a server of one's own what the analysis centre is told. Nothing is reported unless it is added there.</summary>
/// <param name="url">The server's address; reports go to its /api/report/log.</param>
public sealed class QeltAnalysis(string url, string appKey) : AnalysisSDK
{
    private const float ReportEvery = 30;
    private const string KeyOfTime = "qeltdata_online_time";

    private float onlineTime;

    public override void OnEnter()
    {
        onlineTime = Preferences.GetFloat(KeyOfTime);
        Commit(EQeltGAType.Init, []);
        GameTimers.Instance.Add(5, 0, CountTime);
    }

    public override void OnCustomEvent(AnalysisType analysisType)
    {
        if (analysisType == AnalysisType.LevelRestart)
        {
            Commit(EQeltGAType.LevelEnd, ["openid", "level", "levelDuration"], ("res", "0"));
            analysisType = AnalysisType.LevelStart;
        }

        var (type, keys) = ReportOf(analysisType);
        if (type != EQeltGAType.None)
            Commit(type, keys);
    }

    private static (EQeltGAType Type, string[] Keys) ReportOf(AnalysisType kind) => kind switch
    {
        AnalysisType.OpenLoading => (EQeltGAType.OpenLoading, []),
        AnalysisType.OpenMain => (EQeltGAType.OpenMain, ["openid"]),
        AnalysisType.LoginSuccess => (EQeltGAType.LoginSuccess, ["openid", "level", "gold"]),
        AnalysisType.LevelStart => (EQeltGAType.LevelStart, ["openid", "level"]),
        AnalysisType.LevelEnd => (EQeltGAType.LevelEnd, ["openid", "level", "res", "levelDuration"]),
        AnalysisType.LevelTip => (EQeltGAType.LevelTip, ["openid", "level", "levelDuration"]),
        AnalysisType.LevelSkip => (EQeltGAType.LevelSkip, ["openid", "level", "levelDuration"]),
        AnalysisType.LevelGetReward => (EQeltGAType.LevelGetReward, ["openid", "level", "isMultiple"]),
        >= AnalysisType.RewardADLoaded and <= AnalysisType.RewardADPlayEnd => (EQeltGAType.RewardADLoaded + (kind - AnalysisType.RewardADLoaded), ["openid"]),
        >= AnalysisType.InterstitialLoaded and <= AnalysisType.InterstitialPlayEnd => (EQeltGAType.InterstitialADLoaded + (kind - AnalysisType.InterstitialLoaded), ["openid"]),
        >= AnalysisType.BannerLoaded and <= AnalysisType.BannerClick => (EQeltGAType.BannerADLoaded + (kind - AnalysisType.BannerLoaded), ["openid"]),
        AnalysisType.ActionEvent => (EQeltGAType.ActionEvent, ["openid", "actionId", "param1", "param2", "param3"]),
        AnalysisType.Exit => (EQeltGAType.EXIT, ["openid"]),
        _ => (EQeltGAType.None, []),
    };

    /// <summary>Under which name the centre knows a value.</summary>
    private static string SourceOf(string key) => key switch
    {
        "openid" => AnalysisConst.ParamOpenID,
        "level" => AnalysisConst.ParamLevel,
        "gold" => AnalysisConst.ParamGold,
        "res" => AnalysisConst.ParamRes,
        "levelDuration" => AnalysisConst.ParamLevelTime,
        "isMultiple" => AnalysisConst.ParamIsMultiple,
        "actionId" => AnalysisConst.ActionId,
        _ => char.ToUpperInvariant(key[0]) + key[1..],
    };

    private void CountTime(object? param)
    {
        onlineTime += 5;
        if (onlineTime >= ReportEvery)
            Commit(EQeltGAType.OnlineTime, []);
        else
            Preferences.SetFloat(KeyOfTime, onlineTime);
    }

    /// <summary>Each report tells how long the player has been there since the last one.</summary>
    private void Commit(EQeltGAType type, string[] keys, params ReadOnlySpan<(string Key, string Value)> others)
    {
        var message = new JsonObject();
        foreach (var key in keys)
            message[key] = AnalysisCenter.Instance.GetOtherInfo(SourceOf(key));
        foreach (var (key, value) in others)
            message[key] = value;
        var seconds = (int)onlineTime;
        message["type"] = type.ToString("D");
        message["gamekey"] = appKey;
        message["appVersion"] = App.Version;
        message["timestamp"] = ParseUtil.GetTimestap().ToString(CultureInfo.InvariantCulture);
        message["duration"] = seconds.ToString(CultureInfo.InvariantCulture);
        if (Device.Network != NetworkKind.None)
            message["net"] = Device.Network == NetworkKind.Local ? "1" : "2";
        onlineTime -= seconds;
        Preferences.SetFloat(KeyOfTime, onlineTime);

        var data = HttpData.To(url, "/api/report/log");
        (data.method, data.isEncrypt) = (EHttpMethod.Post, false);
        data.AddPostData("version", 1);
        data.AddPostData("message", message.ToJsonString());
        new HTTPRequest(data, static response =>
        {
            if (response.error != "")
                Log.Info("QeltReport:" + response.error);
        }).Start();
    }
}
