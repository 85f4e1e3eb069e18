using Engine;
using Scripting;
using War.Base;
using War.Common;

namespace War.Script;

/// <summary>Loads the scripts, runs "init", and keeps the functions that <see cref="MainLoop"/> calls.</summary>
public sealed partial class LuaManager : Component
{
    public const string luasStr = "lua";

    /// <summary>The sources of the modules that no script has required yet.</summary>
    public readonly Dictionary<string, byte[]> m_ScriptTextBytes = [];

    private readonly Dictionary<string, byte[]> given = [];
    private readonly HashSet<string> reported = [];
    private StartupProgress? progress;

    public static LuaManager? Instance { get => Now.Instance; private set => Now.Instance = value; }

    public static string LScriptAssetBundleName => luasStr + "script";

    // Older scripts know these three; they have no effect.
    public static bool bSimulatAbAndLocalLua { get => Now.Simulates; set => Now.Simulates = value; }

    public static Action<int>? m_luaDestroy { get => Now.Destroyed; set => Now.Destroyed = value; }

    public static void RegisterDestroy(ScriptFunction func) => func.Dispose();

    public ScriptState? luaState { get; private set; }

    // Found by "init" once; scripts may exchange them later.
    public Action<bool>? ClickBackBtn { get; set; }

    public Action<float>? FixedUpdateFunc { get; set; }

    public Action<float>? UpdateFunc { get; set; }

    public Action? LateUpdateFunc { get; set; }

    public Action<float>? UpdateOnDemandFunc { get; set; }

    /// <summary>The start, in steps.</summary>
    public IEnumerator<Wait> Start()
    {
        yield return Wait.Until(static () => AssetLoader.IsReady);
        var developers = new Dictionary<string, byte[]>();
        yield return Wait.For(StartRoutine(DeveloperScripts.Load(developers)));

        TellLoading(1);
        progress = new StartupProgress();
        yield return Wait.For(StartRoutine(ChooseSource()));
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync(LScriptAssetBundleName, Take);
        while (m_ScriptTextBytes.Count == 0)
        {
            progress.Show();
            yield return Wait.Frame;
        }

        TellLoading(0);
        AssetLoader.UnloadAssetBundle(LScriptAssetBundleName);
        Run(LuaEnvironment.LuaState!, developers);
    }

    /// <summary>Adds the scripts of a table to the modules.</summary>
    public void AddRKLoader(ResKey resKey)
    {
        foreach (var entry in resKey.keys)
            m_ScriptTextBytes[entry.key] = entry.value;
    }

    /// <summary>How far the start has come, from 0 to 1; below 0 before the scripts are loaded.</summary>
    public float GetDecryptorPercent() => progress?.Value ?? -1;

    protected override void OnCreate()
    {
        Instance = this;
        Scene.Keep(Object);
    }

    protected override void OnStart() => StartRoutine(Start());

    protected override void OnDestroy()
    {
        m_ScriptTextBytes.Clear();
        ClickBackBtn = null;
        FixedUpdateFunc = UpdateFunc = UpdateOnDemandFunc = null;
        LateUpdateFunc = null;
        Instance = null;
    }

    private static void TellLoading(int begins)
    {
        AssetBundleManager.TrackEvent("text_load", new Dictionary<string, object?> { ["log_begin"] = begins });
        if (begins == 1)
            LogHelpBase.LogMessage("loadtext");
    }

    private void Run(ScriptState scripts, Dictionary<string, byte[]> developers)
    {
        luaState = scripts;
        scripts.Uncaught += StartTrouble.TellError;
        scripts.Uncaught += Report;
        scripts.Loaders.Add(developers.GetValueOrDefault);
        scripts.Loaders.Add(ScriptLoader);
        scripts.Loaders.Add(FindBuiltIn);
        var thread = Environment.CurrentManagedThreadId;
        SceneObjectPool.PrintTraceBack = () => Environment.CurrentManagedThreadId == thread && !scripts.IsDisposed ? FindTrace(scripts) : "";
        scripts.Run("require 'init'");
        Bind(scripts.Globals);
    }

    /// <summary>Each error once: some come back in every frame.</summary>
    private void Report(ScriptException error)
    {
        if (LuaEnvironment.EnableGlobalLuaExceptionReport && reported.Add(error.Message))
            AssetBundleManager.TrackEvent("lua_exception", new Dictionary<string, object?> { ["message"] = error.Message, ["trace"] = error.StackTrace });
    }

    /// <summary>The key table of the build has scripts, too.</summary>
    private static byte[]? FindBuiltIn(string name)
    {
        var table = ResKey.Instance;
        return table != null ? table.GetBytes(name) : null;
    }

    private static string FindTrace(ScriptState scripts) => (string)scripts.Run("return debug.traceback()")[0]!;

    private void Take(object? scripts)
    {
        var files = scripts as object[];
        foreach (var file in (files ?? []).OfType<TextAsset>())
            m_ScriptTextBytes[Assets.NameOf(file)] = file.Bytes;
        if (files == null)
            LogHelpBase.LogError("loadtextfail");
        else if (m_ScriptTextBytes.Count == 0)
            LogHelpBase.LogError("loadtextfail0");
        if (m_ScriptTextBytes.Count == 0)
            StartTrouble.TellFile(AssetBundleManager.GetEncryAssetBundleName(LScriptAssetBundleName));
    }

    private void Bind(ScriptTable globals)
    {
        ClickBackBtn = globals.Find<Action<bool>>("ClickBackBtn");
        FixedUpdateFunc = globals.Find<Action<float>>("FixedUpdate");
        UpdateFunc = globals.Find<Action<float>>("Update");
        LateUpdateFunc = globals.Find<Action>("LateUpdate");
        UpdateOnDemandFunc = globals.Find<Action<float>>("UpdateOnDemand");
    }

    /// <summary>The source of any module, for other script states than ours.</summary>
    internal byte[]? FindModule(string name) => m_ScriptTextBytes.GetValueOrDefault(name) ?? given.GetValueOrDefault(name);

    /// <summary>Gives each module once: Lua keeps what it has loaded.</summary>
    private byte[]? ScriptLoader(string name)
    {
        if (m_ScriptTextBytes.Remove(name, out var code))
            given[name] = code;
        return code;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public LuaManager? Instance;
        public bool TakesDevelopers;
        public bool DeletesDownloaded;
        public bool TakesDownloaded;
        public bool Simulates = true;
        public Action<int>? Destroyed;
    }
}
