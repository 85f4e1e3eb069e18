using System.Text.Json.Nodes;
using Engine;

/// <summary>The maker's platform: accounts, events and services of the device. A desktop answers as a device without them would.</summary>
public static class TovanSDK
{
    /// <summary>What a login ends with.</summary>
    public enum LoginErrorCode
    {
        Success = 0,
        Cancel = 1,
        Error = 2,
    }

    /// <summary>Started when it is first asked for.</summary>
    public static TovanSDK_Android Instance => Now.Instance ?? Start();

    public static bool debug { get => Now.IsDebugged; set => Now.IsDebugged = value; }

    public static bool isInitialize => Now.IsInitialized;

    private static State Now => Statics<State>.Now;

    public static bool IsEnable() => true;

    /// <summary>Tells the platform once from which channel this installation came.</summary>
    public static void Initialize()
    {
        if (isInitialize)
            return;

        Now.IsInitialized = true;
        var settings = global::GameConfig.Instance();
        debug = settings.TryGetBool("ENABLE_TOVAN_DEBUG_MODE", false);
        TovanHelper.CreateObject();
        _ = int.TryParse(settings.TryGetString("CHANNEL_ID", "0"), out var channel);
        var first = new JsonObject { ["first_pid"] = channel, ["first_pid_name"] = "", ["first_radid"] = Instance.GetRadid(), ["first_rsid"] = Instance.GetRsid() };
        Instance.UserSetOnce(first.ToJsonString());
    }

    private static TovanSDK_Android Start()
    {
        var made = Now.Instance = new TovanSDK_Android();
        try
        {
            made.SetDebug(debug);
            made.Init();
            Initialize();
        }
        catch (Exception error) // the platform is others' code, and the game can do without it
        {
            Log.Error("Tovan Init Exception: " + error.Message);
        }

        return made;
    }

    private sealed class State
    {
        public TovanSDK_Android? Instance;
        public bool IsDebugged;
        public bool IsInitialized;
    }
}
