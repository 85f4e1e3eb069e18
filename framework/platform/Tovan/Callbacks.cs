using Android;
using Engine;

/// <summary>Told how a login ends, and when the player changes to another account.</summary>
internal sealed class TovanSDKLoginCallback : IJavaCallback
{
    public Action<bool, int, string?, JavaObject?>? Answer { get; set; }

    public Action<string>? Switched { get; set; }

    /// <summary>
    /// Wraps the account unless it is a JavaObject already. Unlike onSwitch, this answers on the
    /// calling thread.
    /// </summary>
    public void onLogin(object info) => Answer?.Invoke(true, 0, null, info as JavaObject ?? new JavaObject(info));

    public void onError(int errorCode, string msg) => Answer?.Invoke(false, errorCode, msg, null);

    public void onSwitch(string msg) => TovanHelper.RunOnGameThread(() => Switched?.Invoke(msg));

    public void Refuse() => onError((int)TovanSDK.LoginErrorCode.Error, IJavaCallback.NotThere);
}

/// <summary>
/// The number tells the two failures apart: 0 if already bound, -1 for an error, whose text is
/// dropped.
/// </summary>
internal sealed class TovanBindingCallback(Action<bool, int> answer) : IJavaCallback
{
    public void onSuccess(object info) => answer(true, 0);

    public void hasBound() => answer(false, 0);

    public void onError(string msg) => answer(false, -1);

    public void Refuse() => onError(IJavaCallback.NotThere);
}

internal sealed class TovanSdkLastSessionCallback(Action<bool, int, string?> answer) : IJavaCallback
{
    public void success(string session)
    {
        Log.Info("Session success");
        answer(true, 0, session);
    }

    public void failure(int id, string? msg)
    {
        Log.Info("Session failure");
        // A missing message becomes "", so a failure never passes on null.
        answer(false, id, msg ?? "");
    }

    public void Refuse() => failure(0, IJavaCallback.NotThere);
}

/// <summary>
/// The number is 0 in each case, so only the message tells a cancelled share (null) from a failed
/// one.
/// </summary>
internal sealed class TovanShareCallback(Action<bool, int, string?>? answer) : IJavaCallback
{
    public void onSuccess()
    {
        Log.Info("TovanCallback social share success");
        Tell(true, null);
    }

    public void onCancel() => Tell(false, null);

    public void onError(string message) => Tell(false, message);

    public void Refuse() => onError(IJavaCallback.NotThere);

    /// <summary>
    /// Queued for the next frame, and dropped if TovanHelper.CreateObject hasn't run.
    /// </summary>
    private void Tell(bool success, string? message) => TovanHelper.RunOnGameThread(() => answer?.Invoke(success, 0, message));
}

internal sealed class TovanPrivacyCallback(Action<string>? answer) : IJavaCallback
{
    public void onSuccess(string privacyCbType) => TovanHelper.RunOnGameThread(() => answer?.Invoke(privacyCbType));

    /// <summary>
    /// Errors take the same way as successes, so a refusal arrives as the text "not support".
    /// </summary>
    public void onError(string message) => onSuccess(message);

    public void Refuse() => onError(IJavaCallback.NotThere);
}

internal sealed class ImageSaveCallback(Action<bool>? answer) : IJavaCallback
{
    public void onResult(bool data)
    {
        Log.Info($"Tovan ImageSave result:{data}");
        TovanHelper.RunOnGameThread(() => answer?.Invoke(data));
    }

    public void Refuse() => onResult(false);
}

/// <summary>The customer service: it calls only when it is there, or has something to tell.</summary>
internal sealed class SupportChatCallback(Action? begun, Action<int>? arrived)
{
    public void onInitialized() => begun?.Invoke();

    public void onMessageCountArrived(int msgCount) => arrived?.Invoke(msgCount);
}

/// <summary>
/// The listener is looked up when the posted task runs, so one set after this object was made still
/// counts.
/// </summary>
internal sealed class DeepLinkCallback(Func<Action<string>?> listener)
{
    public void OnUserActivity(string msg) => MainThread.Post(() =>
    {
        Log.Info("## TovanSDK_Android OnUserActivty ##");
        // Stored before the listener is told, so the link is kept even if there is none.
        DeepLink.AddDeepLink(msg);
        listener()?.Invoke(msg);
    });
}

/// <summary>
/// Both listeners are looked up anew at each call and may be null.
/// </summary>
internal sealed class CommonCallback(Func<Action?> configurationListener, Func<Action?> pointListener)
{
    public void OnConfigurationChanged() => MainThread.Post(() => configurationListener()?.Invoke());

    public void OnStorePointData() => MainThread.Post(() => pointListener()?.Invoke());
}
