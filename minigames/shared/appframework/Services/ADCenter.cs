namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;

public abstract class ADSDK : ISDK
{
    public virtual bool IsRewardADLoaded(string adName) => false;

    public virtual void PlayRewardAD()
    {
    }

    public virtual bool IsInterstitialADLoaded(string adName) => false;

    public virtual void PlayInterstitialAD()
    {
    }

    public virtual bool IsBannerADLoaded(string adName) => false;

    public virtual void PlayBannerAD()
    {
    }

    public virtual void RemoveBannerAD()
    {
    }

    public virtual void OnCustomEvent(int eCustomEvent)
    {
    }
}

/// <summary>Adverts. Without a service for them, each counts as watched at once.</summary>
public sealed class ADCenter : BaseCenter<ADCenter>
{
    private Action<Error?>? rewardFinished;
    private Action<Error?>? interstitialFinished;

    public enum ADEvent
    {
        LoadedSuccess,
        LoadedFail,
        PlayStart,
        PlayFail,
        PlayEnd,
        Click,
        Reward,
        CallFinish,
    }

    private ADSDK? Service => GetDefault() as ADSDK;

    public void PreloadRewardAD(string adName) => Begin(adName, isPreload: true)?.PlayRewardAD();

    public void PreloadInterstitialAD(string adName) => Begin(adName, isPreload: true)?.PlayInterstitialAD();

    public bool IsRewardADLoaded(string adName) => Service?.IsRewardADLoaded(adName) ?? true;

    public bool IsInterstitialADLoaded(string adName) => Service?.IsInterstitialADLoaded(adName) ?? true;

    public bool IsBannerADLoaded(string adName) => Service?.IsBannerADLoaded(adName) ?? true;

    /// <param name="finished">Called once: without an error if the player has earned the reward.</param>
    public void PlayRewardAD(string adName, bool isHorizontal, string userId, Action<Error?> finished)
    {
        rewardFinished -= finished;
        rewardFinished += finished;
        SetOtherInfo("ParamVideoOrientation", isHorizontal ? "true" : "false");
        SetOtherInfo("ParamUserID", userId);
        if (Begin(adName, isPreload: false) is { } service)
            service.PlayRewardAD();
        else
            CallDidGameRewardADEvent(ADEvent.CallFinish, null, isReport: true);
    }

    public void PlayInterstitialAD(string adName, Action<Error?> finished)
    {
        interstitialFinished -= finished;
        interstitialFinished += finished;
        if (Begin(adName, isPreload: false) is { } service)
            service.PlayInterstitialAD();
        else
            CallDidGameInterstitialADEvent(ADEvent.CallFinish, null, isReport: true);
    }

    public void PlayBannerAD(string adName) => Begin(adName, isPreload: false)?.PlayBannerAD();

    public void RemoveBannerAD(string adName, bool isDestroy)
    {
        SetOtherInfo("ParamVideoName", adName);
        SetOtherInfo("ParamBannerDestroy", isDestroy.ToString());
        Service?.RemoveBannerAD();
    }

    /// <summary>Forgets the callbacks of somebody who goes.</summary>
    public void ClearByTarget(object target)
    {
        rewardFinished = Without(rewardFinished, target);
        interstitialFinished = Without(interstitialFinished, target);
    }

    public void CallDidGameRewardADEvent(ADEvent adEvent, Error? error, bool isReport)
    {
        Report(adEvent, isReport, AnalysisType.RewardADLoaded, AnalysisType.RewardADPlayStart, AnalysisType.RewardADPlayEnd, AnalysisType.RewardADClick);
        if (adEvent == ADEvent.CallFinish)
            Interlocked.Exchange(ref rewardFinished, null)?.Invoke(error);
    }

    public void CallDidGameInterstitialADEvent(ADEvent adEvent, Error? error, bool isReport)
    {
        Report(adEvent, isReport, AnalysisType.InterstitialLoaded, AnalysisType.InterstitialPlayStart, AnalysisType.InterstitialPlayEnd, AnalysisType.InterstitialClick);
        if (adEvent == ADEvent.CallFinish)
            Interlocked.Exchange(ref interstitialFinished, null)?.Invoke(error);
    }

    public void CallDidGameBannerADEvent(ADEvent adEvent, Error? error, bool isReport) =>
        Report(adEvent, isReport, AnalysisType.BannerLoaded, AnalysisType.BannerPlayStart, null, AnalysisType.BannerClick);

    private static Action<Error?>? Without(Action<Error?>? all, object target)
    {
        foreach (var callback in all?.GetInvocationList() ?? [])
            if (callback.Target == target)
                all -= (Action<Error?>)callback;
        return all;
    }

    private static void Report(ADEvent adEvent, bool isReport, AnalysisType loaded, AnalysisType start, AnalysisType? end, AnalysisType click)
    {
        AnalysisType? kind = adEvent switch
        {
            ADEvent.LoadedSuccess => loaded,
            ADEvent.PlayStart => start,
            ADEvent.PlayEnd => end,
            ADEvent.Click => click,
            _ => null,
        };
        if (isReport && kind is { } known)
            AnalysisCenter.Instance.OnCustomEvent(known);
    }

    private ADSDK? Begin(string adName, bool isPreload)
    {
        SetOtherInfo("ParamVideoName", adName);
        SetOtherInfo("ParamVideoInit", isPreload ? "true" : "false");
        return Service;
    }
}
