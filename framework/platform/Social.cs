/*
 * Hands the player's events to a Java class by way of one shared ServiceClass. Init has to come
 * first, as events sent before it are dropped without an error. What fails in the service is
 * logged there and doesn't reach the caller.
 */
using System.Globalization;
using Android;
using Engine;

namespace com.tovan.sdk;

/// <summary>Tells the social network's service what the player does.</summary>
public static class Social
{
    private static ServiceClass Service => Statics<State>.Now.Service;

    public static void Init() => Service.Open();

    /// <summary>
    /// Asks the activity instead of the service, so it works without Init. Only a missing method is
    /// caught here; other errors reach the caller.
    /// </summary>
    public static void OpenEventLog()
    {
        Log.Info("__OpenSocialEventLog__");
        try
        {
            JavaObject.CurrentActivity.Call("OpenSocialEventLog");
        }
        catch (MissingMethodException error)
        {
            Log.Error("SocialAndroid.OpenSocialEventLog() Exception:" + error.Message);
        }
    }

    public static void LogCustomEvent(string key, string value)
    {
        Log.Info($"SocialAndroid: {key} {value}");
        Service.Call("logCustomEvent", key, value);
    }

    /// <summary>
    /// For "USD" and 4.99 the value sent is "social_currency:USD,_sumValue:4.99". The invariant
    /// culture keeps the decimal point: a decimal comma would look like the one between the two
    /// fields.
    /// </summary>
    public static void logCustomEventWithRechargeValue(string eventName, string currency, double rechargeValue) =>
        Service.Call("logCustomEvent", eventName, string.Create(CultureInfo.InvariantCulture, $"social_currency:{currency},_sumValue:{rechargeValue}"));

    public static void LogAchieveLevelEvent(string level) => Service.Call("logAchieveLevelEvent", level);

    public static void LogCompleteRegistrationEvent(string registrationMethod) => Service.Call("logCompleteRegistrationEvent", registrationMethod);

    public static void LogCompleteTutorialEvent(string contentData, string contentId, bool success) =>
        Service.Call("logCompleteTutorialEvent", contentData, contentId, success);

    public static void LogUnlockAchievementEvent(string description) => Service.Call("logUnlockAchievementEvent", description);

    // The service hears of payments in another way.
    public static void LogRechargeEvent()
    {
    }

    public static void LogPurchaseWithUSD(double amount, string id)
    {
    }

    public static void LogAddPaymentInfoEventWithValue(bool success, double value)
    {
    }

    /// <summary>
    /// Holds the opened class between calls, so Init and the events must share this one instance.
    /// </summary>
    private sealed class State
    {
        public readonly ServiceClass Service = new("com.tovan.social.SocialLogger");
    }
}
