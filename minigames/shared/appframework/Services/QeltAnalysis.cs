using System.Globalization;
using System.Text.Json.Nodes;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.QeltAnalysis;

/// <summary>Reports to a server of one's own what the analysis centre is told. Nothing is reported unless it is added there.</summary>
/// <param name="url">The server's address; reports go to its /api/report/log.</param>
public sealed class QeltAnalysis(string url, string appKey) : AnalysisSDK
{
    private const int OnlineTime = 300;
    private const float ReportEvery = 30;
    private const string KeyOfTime = "qeltdata_online_time";

    private float onlineTime;

    public override void OnEnter()
    {
        onlineTime = Preferences.GetFloat(KeyOfTime);
        Commit(100, []);
        GameTimers.Instance.Add(5, 0, CountTime);
    }

    public override void OnCustomEvent(AnalysisType analysisType)
    {
        if (analysisType == AnalysisType.LevelRestart)
        {
            Commit(201, ["openid", "level", "levelDuration"], ("res", "0"));
            analysisType = AnalysisType.LevelStart;
        }

        var (type, keys) = ReportOf(analysisType);
        if (type != 0)
            Commit(type, keys);
    }

    private static (int Type, string[] Keys) ReportOf(AnalysisType kind) => kind switch
    {
        AnalysisType.OpenLoading => (101, []),
        AnalysisType.OpenMain => (102, ["openid"]),
        AnalysisType.LoginSuccess => (103, ["openid", "level", "gold"]),
        AnalysisType.LevelStart => (200, ["openid", "level"]),
        AnalysisType.LevelEnd => (201, ["openid", "level", "res", "levelDuration"]),
        AnalysisType.LevelTip => (202, ["openid", "level", "levelDuration"]),
        AnalysisType.LevelSkip => (205, ["openid", "level", "levelDuration"]),
        AnalysisType.LevelGetReward => (206, ["openid", "level", "isMultiple"]),
        >= AnalysisType.RewardADLoaded and <= AnalysisType.RewardADPlayEnd => (500 + kind - AnalysisType.RewardADLoaded, ["openid"]),
        >= AnalysisType.InterstitialLoaded and <= AnalysisType.InterstitialPlayEnd => (510 + kind - AnalysisType.InterstitialLoaded, ["openid"]),
        >= AnalysisType.BannerLoaded and <= AnalysisType.BannerClick => (520 + kind - AnalysisType.BannerLoaded, ["openid"]),
        AnalysisType.ActionEvent => (600, ["openid", "actionId", "param1", "param2", "param3"]),
        AnalysisType.Exit => (9000, ["openid"]),
        _ => (0, []),
    };

    /// <summary>Under which name the centre knows a value.</summary>
    private static string SourceOf(string key) => key switch
    {
        "openid" => "ParamOpenID",
        "level" => "ParamLevel",
        "gold" => "ParamGold",
        "res" => "ParamRes",
        "levelDuration" => "ParamLevelTime",
        "isMultiple" => "ParamIsMultiple",
        "actionId" => "ActionId",
        _ => char.ToUpperInvariant(key[0]) + key[1..],
    };

    private void CountTime(object? param)
    {
        onlineTime += 5;
        if (onlineTime >= ReportEvery)
            Commit(OnlineTime, []);
        else
            Preferences.SetFloat(KeyOfTime, onlineTime);
    }

    /// <summary>Each report tells how long the player has been there since the last one.</summary>
    private void Commit(int type, string[] keys, params ReadOnlySpan<(string Key, string Value)> others)
    {
        var message = new JsonObject();
        foreach (var key in keys)
            message[key] = AnalysisCenter.Instance.GetOtherInfo(SourceOf(key));
        foreach (var (key, value) in others)
            message[key] = value;
        var seconds = (int)onlineTime;
        message["type"] = type.ToString(CultureInfo.InvariantCulture);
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
