using System.Globalization;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;

public enum AnalysisType
{
    OpenLoading,
    OpenMain,
    CompletedRegistration,
    LoginSuccess,
    LevelStart,
    LevelRestart,
    LevelEnd,
    LevelTip,
    EndlessLevelStart,
    EndlessLevelEnd,
    LevelSkip,
    LevelGetReward,
    RewardADLoaded,
    RewardADPlayStart,
    RewardADClick,
    RewardADPlayEnd,
    InterstitialLoaded,
    InterstitialPlayStart,
    InterstitialClick,
    InterstitialPlayEnd,
    BannerLoaded,
    BannerPlayStart,
    BannerClick,
    CompletedTutorial,
    ActionEvent,
    Exit,
    Custom,
}

public abstract class AnalysisSDK : ISDK
{
    public virtual void OnCustomEvent(AnalysisType analysisType)
    {
    }
}

/// <summary>Tells its services what the player does. What goes with an event is set before, as "other info".</summary>
public sealed class AnalysisCenter : BaseCenter<AnalysisCenter>
{
    public void OnCustomEvent(AnalysisType analysisType)
    {
        foreach (var sdk in Services)
            (sdk as AnalysisSDK)?.OnCustomEvent(analysisType);
    }

    public void OnFirstEnterLoading() => OnCustomEvent(AnalysisType.OpenLoading);

    public void OnFirstEnterMain() => OnCustomEvent(AnalysisType.OpenMain);

    public void OnRegisterSuccess(string guid, string openid, string method) =>
        Tell(AnalysisType.CompletedRegistration, ("ParamGUID", guid), ("ParamOpenID", openid), ("ParamRegisterMethod", method));

    public void OnLoginSuccess(string guid, string openid, int level, int gold) =>
        Tell(AnalysisType.LoginSuccess, ("ParamGUID", guid), ("ParamOpenID", openid), ("ParamLevel", level), ("ParamGold", gold));

    public void OnLevelStart(int level) => Tell(AnalysisType.LevelStart, ("ParamLevel", level));

    public void OnLevelStart(string level) => Tell(AnalysisType.LevelStart, ("ParamLevel", level));

    public void OnLevelRestart(int level, int time) => Tell(AnalysisType.LevelRestart, ("ParamLevel", level), ("ParamLevelTime", time));

    public void OnLevelEnd(int level, bool isWin, double time) =>
        Tell(AnalysisType.LevelEnd, ("ParamLevel", level), ("ParamLevelTime", time), ("ParamRes", isWin));

    public void OnLevelTip(int level, int time) => Tell(AnalysisType.LevelTip, ("ParamLevel", level), ("ParamLevelTime", time));

    public void OnLevelSkip(int level, int time) => Tell(AnalysisType.LevelSkip, ("ParamLevel", level), ("ParamLevelTime", time));

    public void OnLevelGetReward(int level, bool isADReward) =>
        Tell(AnalysisType.LevelGetReward, ("ParamLevel", level), ("ParamIsMultiple", isADReward));

    public void OnCompletedTutorial(string tutorialID, bool isSuccess) =>
        Tell(AnalysisType.CompletedTutorial, ("ParamTutorialID", tutorialID), ("ParamTutorialRes", isSuccess));

    public void OnRewardADLoaded() => OnCustomEvent(AnalysisType.RewardADLoaded);

    public void OnRewardADPlayStart() => OnCustomEvent(AnalysisType.RewardADPlayStart);

    public void OnRewardADClick() => OnCustomEvent(AnalysisType.RewardADClick);

    public void OnRewardADPlayEnd() => OnCustomEvent(AnalysisType.RewardADPlayEnd);

    public void OnInterstitialADLoaded() => OnCustomEvent(AnalysisType.InterstitialLoaded);

    public void OnInterstitialADPlayStart() => OnCustomEvent(AnalysisType.InterstitialPlayStart);

    public void OnInterstitialADClick() => OnCustomEvent(AnalysisType.InterstitialClick);

    public void OnInterstitialADPlayEnd() => OnCustomEvent(AnalysisType.InterstitialPlayEnd);

    public void OnBannerLoaded() => OnCustomEvent(AnalysisType.BannerLoaded);

    public void OnBannerPlayStart() => OnCustomEvent(AnalysisType.BannerPlayStart);

    public void OnBannerClick() => OnCustomEvent(AnalysisType.BannerClick);

    public void OnActionEvent(string action, string p1, string p2, string p3) =>
        Tell(AnalysisType.ActionEvent, ("ActionId", action), ("Param1", p1), ("Param2", p2), ("Param3", p3));

    /// <summary>A step of an update.</summary>
    /// <param name="name">Of the value that goes with it.</param>
    internal void OnStep(string step, string name = "", string value = "")
    {
        if (name != "")
            SetOtherInfo(name, value);
        SetOtherInfo("ParamType", step);
        OnCustomEvent(AnalysisType.Custom);
    }

    public override void OnApplicationQuit()
    {
        base.OnApplicationQuit();
        OnCustomEvent(AnalysisType.Exit);
    }

    private void Tell(AnalysisType kind, params ReadOnlySpan<(string Name, object Value)> parameters)
    {
        foreach (var (name, value) in parameters)
            SetOtherInfo(name, value is bool flag ? flag ? FrameworkConst.YES : FrameworkConst.NO : Convert.ToString(value, CultureInfo.InvariantCulture)!);
        OnCustomEvent(kind);
    }
}
