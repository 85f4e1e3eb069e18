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

/// <summary>Under which names a service finds what goes with an event, and some of the values.</summary>
public static class AnalysisConst
{
    public const string ParamCustom = "ParamType";
    public const string ParamGUID = nameof(ParamGUID);
    public const string ParamOpenID = nameof(ParamOpenID);
    public const string ParamLevel = nameof(ParamLevel);
    public const string ParamIsMultiple = nameof(ParamIsMultiple);
    public const string ParamLevelTime = nameof(ParamLevelTime);
    public const string ParamRes = nameof(ParamRes);
    public const string ParamSex = nameof(ParamSex);
    public const string ParamScore = nameof(ParamScore);
    public const string ParamGold = nameof(ParamGold);
    public const string ParamCity = nameof(ParamCity);
    public const string ParamPhoneNum = nameof(ParamPhoneNum);
    public const string ParamADSDK = nameof(ParamADSDK);
    public const string ParamADPlacement = nameof(ParamADPlacement);
    public const string ParamRegisterMethod = nameof(ParamRegisterMethod);
    public const string ParamTutorialID = nameof(ParamTutorialID);
    public const string ParamTutorialRes = nameof(ParamTutorialRes);
    public const string ActionId = nameof(ActionId);
    public const string Param1 = nameof(Param1);
    public const string Param2 = nameof(Param2);
    public const string Param3 = nameof(Param3);
    public const string SexUnknown = "0";
    public const string SexMale = "1";
    public const string SexFemale = "2";
    public const string YES = FrameworkConst.YES;
    public const string NO = FrameworkConst.NO;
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
        Tell(AnalysisType.CompletedRegistration, (AnalysisConst.ParamGUID, guid), (AnalysisConst.ParamOpenID, openid), (AnalysisConst.ParamRegisterMethod, method));

    public void OnLoginSuccess(string guid, string openid, int level, int gold) =>
        Tell(AnalysisType.LoginSuccess, (AnalysisConst.ParamGUID, guid), (AnalysisConst.ParamOpenID, openid), (AnalysisConst.ParamLevel, level), (AnalysisConst.ParamGold, gold));

    public void OnLevelStart(int level) => Tell(AnalysisType.LevelStart, (AnalysisConst.ParamLevel, level));

    public void OnLevelStart(string level) => Tell(AnalysisType.LevelStart, (AnalysisConst.ParamLevel, level));

    public void OnLevelRestart(int level, int time) => Tell(AnalysisType.LevelRestart, (AnalysisConst.ParamLevel, level), (AnalysisConst.ParamLevelTime, time));

    public void OnLevelEnd(int level, bool isWin, double time) =>
        Tell(AnalysisType.LevelEnd, (AnalysisConst.ParamLevel, level), (AnalysisConst.ParamLevelTime, time), (AnalysisConst.ParamRes, isWin));

    public void OnLevelTip(int level, int time) => Tell(AnalysisType.LevelTip, (AnalysisConst.ParamLevel, level), (AnalysisConst.ParamLevelTime, time));

    public void OnLevelSkip(int level, int time) => Tell(AnalysisType.LevelSkip, (AnalysisConst.ParamLevel, level), (AnalysisConst.ParamLevelTime, time));

    public void OnLevelGetReward(int level, bool isADReward) =>
        Tell(AnalysisType.LevelGetReward, (AnalysisConst.ParamLevel, level), (AnalysisConst.ParamIsMultiple, isADReward));

    public void OnCompletedTutorial(string tutorialID, bool isSuccess) =>
        Tell(AnalysisType.CompletedTutorial, (AnalysisConst.ParamTutorialID, tutorialID), (AnalysisConst.ParamTutorialRes, isSuccess));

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
        Tell(AnalysisType.ActionEvent, (AnalysisConst.ActionId, action), (AnalysisConst.Param1, p1), (AnalysisConst.Param2, p2), (AnalysisConst.Param3, p3));

    /// <summary>A step of an update.</summary>
    /// <param name="name">Of the value that goes with it.</param>
    internal void OnStep(string step, string name = "", string value = "")
    {
        if (name != "")
            SetOtherInfo(name, value);
        SetOtherInfo(AnalysisConst.ParamCustom, step);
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
            SetOtherInfo(name, value is bool flag ? flag ? AnalysisConst.YES : AnalysisConst.NO : Convert.ToString(value, CultureInfo.InvariantCulture)!);
        OnCustomEvent(kind);
    }
}
