using System.Globalization;
using System.Runtime.CompilerServices;
using Android;
using Engine;
using War.Base;

// The ways to the Java side. No call throws: what fails is logged, and gives nothing.
public sealed partial class TovanSDK_Android
{
    private const string Wrapper = "com.tovan.support.TovanSDKWrapper";
    private const string Logger = "com.tovan.social.SocialLogger";
    private const string Network = "com.tovan.sdk.apm.core.TovanApmSDK";

    private readonly Dictionary<string, JavaObject> classes = [];

    public static JavaObject CurrrentActivity => JavaObject.CurrentActivity;

    /// <summary>This installation came from another channel than the usual ones.</summary>
    public bool isMajia { get; private set; }

    public JavaObject? GetPluginInstance => GetPluginClassInstance(Wrapper);

    public JavaObject? GetScreenShotUtilInstance => GetPluginClassInstance("com.tovan.support.ScreenShotUtil");

    public JavaObject? GetPluginLogInstance => GetPluginClassInstance(Logger);

    public bool Init()
    {
        var channels = JsonTable.Parse(BuiltIn.FindText("distrib_channels"));
        isMajia = global::GameConfig.Instance().TryGetString("CHANNEL_ID", null) is { } channel && channels?.ContainsKey(channel) == true;
        RegisterAndroidDeepLink();
        RegisterAndroidCommonCallback();
        return true;
    }

    /// <summary>A Java class, or null.</summary>
    public JavaObject? GetPluginClassInstance(string packagePath)
    {
        if (string.IsNullOrEmpty(packagePath))
        {
            Log.Error("pachagePath 不能为空");
            return null;
        }

        try
        {
            return classes.TryGetValue(packagePath, out var known) ? known : classes[packagePath] = JavaObject.Class(packagePath);
        }
        catch (TypeLoadException error)
        {
            Log.Error(error.Message);
            return null;
        }
    }

    public void PluginInstCallStatic(string methodName, params object?[] args) => CallAndReport(GetPluginInstance, methodName, args);

    public void PluginLogInstCallStatic(string methodName, params object?[] args) => CallAndReport(GetPluginLogInstance, methodName, args, "SocialLogger {0} error: {1}");

    /// <summary>Calls a method of any Java class.</summary>
    /// <param name="argTypes">What each argument is turned into before, as "I" for a whole number; "" leaves it.</param>
    public void CallStatic(string classPath, string methodName, string?[] argTypes, object?[] args)
    {
        if (string.IsNullOrEmpty(classPath))
        {
            Log.Error("CallStatic classPath is null, name:" + classPath);
            return;
        }

        if (GetPluginClassInstance(classPath) is not { } javaClass)
        {
            Log.Error("CallStatic javaClass is null, name:" + classPath);
            return;
        }

        try
        {
            for (var i = 0; i < argTypes.Length; i++)
                args[i] = Turn(args[i], argTypes[i]);
            javaClass.Call(methodName, args);
        }
        catch (Exception error)
        {
            Log.Error($"{methodName} exception:{error}");
        }
    }

    public void RunOnUIThread(Action runnable) => Call(CurrrentActivity, "runOnUiThread", [runnable]);

    public void SetDebug(bool on)
    {
        Call("setLogcat", [on]);
        Log.Warning($"Tovan SDK set Logcat: {on}");
    }

    public void CallSDKInit() => Call("init", [CurrrentActivity]);

    public void CallSDKonPauseonResume(string name) => Call(name, []);

    private static object? Turn(object? value, string? type)
    {
        switch (type)
        {
            case null or "":
                return value;
            case "D":
                return Convert.ToDouble(value, CultureInfo.InvariantCulture);
            case "F":
                return Convert.ToSingle(value, CultureInfo.InvariantCulture);
            case "C":
                return Convert.ToChar(value, CultureInfo.InvariantCulture);
            case "B":
                return Convert.ToByte(value, CultureInfo.InvariantCulture);
            case "I":
                return Convert.ToInt32(value, CultureInfo.InvariantCulture);
            case "J":
                return Convert.ToInt64(value, CultureInfo.InvariantCulture);
            case "S":
                return Convert.ToInt16(value, CultureInfo.InvariantCulture);
            case "Z":
                return Convert.ToBoolean(value, CultureInfo.InvariantCulture);
            default:
                Log.Error("不支持的格式");
                return value;
        }
    }

    private static T? Ask<T>(JavaObject? javaObject, string method, object?[] arguments, T? otherwise, [CallerMemberName] string name = "")
    {
        try
        {
            return javaObject != null ? javaObject.Call<T>(method, arguments) : otherwise;
        }
        catch (Exception error) // of whatever the other side is made of
        {
            Log.Error($"c# call java {name}() error: {error.Message}");
            return otherwise;
        }
    }

    private static bool Call(JavaObject? javaObject, string method, object?[] arguments, [CallerMemberName] string name = "")
    {
        try
        {
            javaObject?.Call(method, arguments);
            return javaObject != null;
        }
        catch (Exception error)
        {
            Log.Error($"c# call java {name}() error: {error.Message}");
            return false;
        }
    }

    private bool Call(string method, object?[] arguments, string? log = null, [CallerMemberName] string name = "")
    {
        if (log != null)
            Log.Warning(log);
        return Call(GetPluginInstance, method, arguments, name);
    }

    /// <summary>Counts an error, besides those that are only logged.</summary>
    private void Report(string eventName, Exception error) => TrackEvent(eventName, System.Text.Json.JsonSerializer.Serialize(new { message = error.Message }));

    /// <summary>Calls back on the main thread.</summary>
    /// <param name="eventName">Under which an error of the callback is counted.</param>
    private void Answer(Action call, string eventName, string log = "{0}") => TovanHelper.RunOnGameThread(() =>
    {
        try
        {
            call();
        }
        catch (Exception error) // of whoever has asked
        {
            Log.Error(string.Format(CultureInfo.InvariantCulture, log, error.Message));
            Report(eventName, error);
        }
    });

    /// <summary>What fails is also counted, unless it is the counting itself.</summary>
    private void CallAndReport(JavaObject? javaObject, string method, object?[] arguments, string log = "c# call java {0}() error: {1}", [CallerMemberName] string name = "")
    {
        try
        {
            javaObject?.Call(method, arguments);
        }
        catch (Exception error) // of whatever the other side is made of
        {
            Log.Error(string.Format(CultureInfo.InvariantCulture, log, method, error.Message));
            if (method != "trackEvent")
                Report(name, error);
        }
    }
}
