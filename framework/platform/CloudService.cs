using Android;
using Engine;

namespace com.cloud.sdk;

/// <summary>The service that counts events, keeps settings on its servers and collects crashes. A desktop has none: events go nowhere, and settings are empty.</summary>
public sealed class CloudService : Component
{
    private const string CrashName = "is_open_crash";
    private const int CrashPause = 60;

    /// <summary>The frames until the next test.</summary>
    private int framesBeforeException;

    /// <summary>1 while errors are made to try who hears of them, see <see cref="OpenCrash"/>.</summary>
    public static int isOpenCrash { get => Statics<State>.Now.IsOpenCrash; set => Statics<State>.Now.IsOpenCrash = value; }

    public static IEnumerable<string> RemoteKeys => [];

    public static TimeSpan RemoteDefaultCacheExpiration => TimeSpan.FromHours(12);

    public static object? RemoteInfo => null;

    public static object? RemoteSettings => null;

    public static void Init()
    {
        isOpenCrash = Preferences.GetInt(CrashName);
        CloudServiceAndroid.Init();
    }

    public static void LogEvent(string key, string value) => CloudServiceAndroid.LogEvent(key, value);

    public static string GetToken() => CloudServiceAndroid.GetToken();

    /// <summary>From the next start on, errors are made.</summary>
    public static void OpenCrash() => Preferences.SetInt(CrashName, 1);

    public static void GetOpenCrash() => Log.Info($"{Preferences.GetInt(CrashName)}");

    public static void RechargeSuccessTrackEvent(string eventname, string data, double value)
    {
    }

    public static string GetRemoteValueString(string key) => "";

    public static bool GetRemoteValueBool(string key)
    {
        Log.Info("cloud service remote_config GetRemoteValueBool: False");
        return false;
    }

    public static double GetRemoteValueDouble(string key) => 0;

    public static long GetRemoteValueLong(string key) => 0;

    /// <summary>There is no token to be had.</summary>
    public static void GetInstallToken(bool forceRefresh)
    {
    }

    /// <param name="callback">Called once the service is there.</param>
    public static void CheckDependenciesAsync(Action? callback) =>
        Log.Warning("cloud service Could not resolve all CloudService dependencies: " + IJavaCallback.NotThere);

    /// <param name="completedCallback">Called when there are new settings.</param>
    public static Task FetchDataAsync(Action? completedCallback)
    {
        Log.Info("cloud service Fetching data...");
        Log.Info("cloud service Fetch encountered an error.");
        return Task.CompletedTask;
    }

    /// <summary>Ends the client at once, as a crash does.</summary>
    public static void ThrowExceptionForCloudServiceTest()
    {
        const string Reason = "Engine ThrowExceptionForCloudServiceTest!!!";
        Log.Error(Reason);
        Preferences.Save();
        Environment.FailFast(Reason);
    }

    protected override void OnUpdate()
    {
        if (isOpenCrash != 1 || framesBeforeException-- > 0)
            return;

        framesBeforeException = CrashPause;
        throw new InvalidOperationException("crash test exception");
    }

    private sealed class State
    {
        public int IsOpenCrash;
    }
}

/// <summary>The way to the service's Java side.</summary>
public static class CloudServiceAndroid
{
    private static ServiceClass Service => Statics<State>.Now.Service;

    public static void Init() => Service.Open("InitSdk");

    public static void LogEvent(string key, string value) => Service.Call("LogEvent", key, value);

    public static string GetToken() => Service.Ask("GetToken") ?? "";

    private sealed class State
    {
        public readonly ServiceClass Service = new("com.tovan.CloudService.CloudServiceProxy");
    }
}
