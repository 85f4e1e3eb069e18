using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;

public abstract class AccountSDK : ISDK
{
    public virtual void Login()
    {
    }

    public virtual void Logout()
    {
    }

    public virtual void OnCustomEvent(int eCustomEvent)
    {
    }
}

/// <summary>Who the player is.</summary>
public sealed class AccountCenter : BaseCenter<AccountCenter>
{
    private const string KeyOfId = "account_udid";

    private Action<Error?>? loginFinished;
    private Action? loginCancel;
    private Action<int>? logoutFinished;
    private Action<ECustomEvent>? otherFinished;

    public enum ECustomEvent
    {
        SwitchAccount,
        GotoUserCenter,
        GotoBBS,
        GotoAPPCenter,
        ShowToolbar,
        ShowSDKExitWindow,
        BindingAccount,
        ShowDealView,
        GotoServiceCenter,
        GotoComment,
        Other,
    }

    private AccountSDK? Service => GetDefault() as AccountSDK;

    public void BindCallBack(Action<Error?>? didLoginFinished, Action? didLoginCancel, Action<int>? didLogoutFinished, Action<ECustomEvent>? didOtherFinished)
    {
        UnBindCallBack(didLoginFinished, didLoginCancel, didLogoutFinished, didOtherFinished);
        loginFinished += didLoginFinished;
        loginCancel += didLoginCancel;
        logoutFinished += didLogoutFinished;
        otherFinished += didOtherFinished;
    }

    public void UnBindCallBack(Action<Error?>? didLoginFinished, Action? didLoginCancel, Action<int>? didLogoutFinished, Action<ECustomEvent>? didOtherFinished)
    {
        loginFinished -= didLoginFinished;
        loginCancel -= didLoginCancel;
        logoutFinished -= didLogoutFinished;
        otherFinished -= didOtherFinished;
    }

    public void ClearCallBack() => (loginFinished, loginCancel, logoutFinished, otherFinished) = (null, null, null, null);

    public void CallDidLoginFinished(Error? error) => loginFinished?.Invoke(error);

    public void CallDidLoginCancel() => loginCancel?.Invoke();

    public void CallDidLogoutFinished(int from) => logoutFinished?.Invoke(from);

    public void CallDidOtherFinished(ECustomEvent eCustomEvent) => otherFinished?.Invoke(eCustomEvent);

    public void Login() => Service?.Login();

    public void Logout() => Service?.Logout();

    public bool HasExitWindow() => GetSDKInfo("NativeParamHasExitWindow") == "1";

    public void ShowExitWindow() => Service?.OnCustomEvent((int)ECustomEvent.ShowSDKExitWindow);

    /// <summary>An id for this device, made up when it is first asked for.</summary>
    public string GetAccountUDID()
    {
        var known = Preferences.GetText(KeyOfId);
        if (known != "")
            return known;

        var made = Guid.NewGuid().ToString();
        Preferences.SetText(KeyOfId, made);
        Preferences.Save();
        AnalysisCenter.Instance.OnRegisterSuccess(made, made, "auto");
        return made;
    }
}
