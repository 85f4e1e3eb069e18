using Android;
using Engine;

namespace com.device.logcat;

/// <summary>Brings the lines of the device's own log, where there is one.</summary>
public sealed class LogcatManager
{
    private const string JavaClass = "com.tovan.sample.logcat.LogcatManager";

    private volatile string[] patterns = [];

    public static LogcatManager Instance => Statics<LogcatManager>.Now;

    /// <summary>Called on the log's thread.</summary>
    public Action<string>? lineReceivedThreaded { get; set; }

    public bool isEnable()
    {
        if (Preferences.GetInt("LogcatMgrOff") != 0)
            return false;

        try
        {
            JavaObject.Class(JavaClass);
            return true;
        }
        catch (TypeLoadException error)
        {
            Log.Error(error.Message);
            return false;
        }
    }

    public void Start() => Call("start", new LogcatCallback(LogCallback));

    public void Destroy() => Call("destroy");

    /// <summary>From then on, only lines come that hold one of the patterns.</summary>
    public void AddPattern(string p)
    {
        Log.Info("AddPattern:" + p);
        patterns = [.. patterns.Union([p])];
    }

    public void RemovePattern(string p)
    {
        Log.Info("RemovePattern:" + p);
        patterns = [.. patterns.Except([p])];
    }

    public void ClearPattern()
    {
        Log.Info("ClearPattern");
        patterns = [];
    }

    /// <summary>May be called on any thread.</summary>
    public void LogCallback(string info)
    {
        var wanted = patterns;
        if (wanted.Length == 0 || Array.Exists(wanted, pattern => info.Contains(pattern, StringComparison.Ordinal)))
            lineReceivedThreaded?.Invoke(info);
    }

    private static void Call(string method, params object?[] arguments)
    {
        try
        {
            JavaObject.Class(JavaClass).Call<JavaObject>("getInstance")!.Call(method, arguments);
        }
        catch (Exception error) // of whatever the other side is made of
        {
            Log.Error(error, JavaClass);
        }
    }

    private sealed class LogcatCallback(Action<string> tell)
    {
        public void onReceiveLog(string info) => tell(info);
    }
}
