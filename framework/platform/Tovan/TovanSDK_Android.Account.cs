using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;
using Android;
using Engine;

/// <param name="errorCode">0 for success, 1 if the player has cancelled, 2 for anything else.</param>
public delegate void LoginAction(int errorCode, string? errMsg, string? token, string? userID, string? openInfo, bool isNewUser);

/// <param name="errCode">0 for success, 1 if the account is bound already, 2 for anything else.</param>
public delegate void BindAction(bool success, int errCode, string? msg, string? userInfo);

// Accounts.
public sealed partial class TovanSDK_Android
{
    private readonly Dictionary<string, string> context = [];
    private readonly TovanSDKLoginCallback login = new();
    private string userId = "0";

    /// <summary>Logs in by the method that is named. A second login takes the place of one that has no answer yet.</summary>
    public void Login(LoginAction? callback, string ways)
    {
        login.Answer = (success, code, message, user) => Receive(callback, ways, success, code, message, user);
        if (!Call(ways, [login]))
            login.Refuse();
    }

    public void PlatformLogin(LoginAction? callback) => Login(callback, "platformLogin");

    public void ThirdLogin(LoginAction? callback) => Login(callback, "thridLogin");

    public void ChannelSwitchAccount(LoginAction? callback) => Login(callback, "channelSwitchAccount");

    public void Logout() => Call("logout", []);

    public void ClearPlatformAccountCache() => Call("clearCache", []);

    public void LogoutAccountAction() => Call("logoutAccountAction", []);

    public bool Visitor() => Ask(GetPluginInstance, "visitor", [], false);

    public string GetCurrentUser() => Ask(GetPluginInstance, "currentUserOpenInfo", [], "") ?? "";

    public string GetThirdUserInfo() => Ask(GetPluginInstance, "getThirdUserInfo", [], "") ?? "";

    public void getLatestSession(Action<bool, int, string?>? callback)
    {
        var session = new TovanSdkLastSessionCallback((success, id, text) =>
            Answer(() => callback?.Invoke(success, id, text), "last_session_valid", $"TovanCallback getLatestSession{(success ? "" : " Error")}: {{0}}"));
        if (!Call("getLatestSession", [session]))
            session.Refuse();
    }

    /// <param name="platform">Counted from 1.</param>
    public void UserBind(int platform, BindAction? callback) =>
        Bind("userBind", [platform - 1], callback, () => JsonSerializer.Serialize(new { user = long.Parse(userId, CultureInfo.InvariantCulture), partner_id = platform }));

    public void UserBindingCallback(BindAction? callback) => Bind("userBindingCallback", [], callback, static () => "");

    /// <param name="switchCallback">Told when the player has changed to another account.</param>
    public void ChannelInitCallback(Action<string>? switchCallback)
    {
        login.Switched = switchCallback;
        Call("initSDKCallback", [new TovanSDKLoginCallback { Switched = switchCallback }]); // what it answers is no login
    }

    public void ChannelBindAccount() => PluginInstCallStatic("channelBindAccount");

    public void SetIsChannel(bool value) => Call("isChannel", [value]);

    public void SetContext(string key, string value) => context[key] = value;

    public int GetIdAuth()
    {
        Log.Info("nothing to do");
        return 0;
    }

    /// <summary>Only says that it isn't needed here.</summary>
    public void IdAuth(bool closeable, Action? callback) => Log.Info("nothing to do");

    // What only the platform's other edition has: it is never answered.
    public void IdAuth(string name, string idNumber, Action? callback) => Decline();

    public void OneKeyLogin(params object?[] arguments) => Decline();

    public void CheckRetrieveAccount(params object?[] arguments) => Decline();

    public void CheckRetrieveCaptcha(params object?[] arguments) => Decline();

    public void RetrievePwd(params object?[] arguments) => Decline();

    public void RequestRegisterCaptcha(params object?[] arguments) => Decline();

    public void CheckRegisterCaptcha(params object?[] arguments) => Decline();

    public void RegisterByPhone(params object?[] arguments) => Decline();

    public void CheckUsernameExists(params object?[] arguments) => Decline();

    public void RegisterByUsername(params object?[] arguments) => Decline();

    public void SessionLogin(params object?[] arguments) => Decline();

    public void LoginWithBind(params object?[] arguments) => Decline();

    public void BindPhone(params object?[] arguments) => Decline();

    public void BindPhoneConfirm(params object?[] arguments) => Decline();

    public void PrepareBind(params object?[] arguments) => Decline();

    public void BindCheck(params object?[] arguments) => Decline();

    public void BindConfirm(params object?[] arguments) => Decline();

    public bool SessionValid()
    {
        Log.Error("overseas 不支持 SessionValid");
        return false;
    }

    private static void Decline([CallerMemberName] string name = "") => Log.Warning("overseas 不支持 " + name);

    private void Bind(string method, object?[] arguments, BindAction? callback, Func<string> describe)
    {
        var binding = new TovanBindingCallback((success, code) => TovanHelper.RunOnGameThread(() =>
        {
            Log.Info($"Tovan Login: {success} - {code}");
            if (success)
                callback?.Invoke(true, 0, "", describe());
            else
                callback?.Invoke(false, code == 0 ? 1 : 2, null, null);
        }));
        if (!Call(method, [.. arguments, binding]))
            binding.Refuse();
    }

    private void Receive(LoginAction? callback, string ways, bool success, int code, string? message, JavaObject? user)
    {
        Log.Info($"Tovan Login: {success} - {code}");
        if (!success)
        {
            var wasCancelled = code == Ask(GetPluginClassInstance("com.tovan.sdk.callback.TovanCallBackCode"), "TOVAN_LOGIN_CANCEL", 1);
            TovanHelper.RunOnGameThread(() => callback?.Invoke(wasCancelled ? 1 : 2, message, null, null, null, false));
            return;
        }

        var token = Ask<string>(user, "getSession", [], null);
        var id = Ask(user, "getUserId", [], 0).ToString(CultureInfo.InvariantCulture);
        var info = Ask<string>(user, "getOpenInfo", [], null);
        if (ways is "guestLogin" or "platformLogin" or "thridLogin")
            userId = id;
        TovanHelper.RunOnGameThread(() => callback?.Invoke(token != null ? 0 : 2, token != null ? null : "Failed to get token", token, id, info, false));
    }

    private static int Ask(JavaObject? javaClass, string field, int otherwise) => javaClass?.Get<int>(field) ?? otherwise;
}
