using AssetLoadCfg;
using Engine;
using Scripting;
using War.Base;
using War.UI;

namespace War.Script;

/// <summary>
/// Runs a script of its own. The script returns a class; its "New" makes the object whose "Awake", "Start" and "OnDestroy"
/// this calls. The script may be given here, lie in a bundle, or be listed by a template in a bundle.
/// </summary>
public sealed class LuaBehaviour : Component
{
    public static readonly string fileExtension = ".txt";

    public TextAsset? lScript;
    public string lScriptAssetBundleName = "";

    /// <summary>The bundle of a template whose <see cref="ScrollItem"/> lists scripts, and the script's name there.</summary>
    public string templateDatabase = "";
    public string doTextAssetName = "";

    /// <summary>One more function of the object that is called after "Awake", and its arguments.</summary>
    public string luaInitFncName = "";
    public string[] strParams = [];

    private Action<ScriptTable>? start;
    private Action<ScriptTable>? end;
    private string? loaded; // the bundle of the script or the template, which would go with it

    public EngineObject? Database { get; private set; }

    /// <summary>The class that the script has returned.</summary>
    public ScriptTable? scriptModule { get; private set; }

    /// <summary>What its "New" has made.</summary>
    public ScriptTable? scriptObject { get; private set; }

    public void Awake()
    {
        if (!IsResetInitData())
            Begin();
    }

    /// <summary>Whether this build has settings of its channel. Then the script waits for them, and begins by itself.</summary>
    public bool IsResetInitData()
    {
        if (JsonTable.Parse(BuiltIn.FindText("game_config")) is not { } settings)
            return false;

        var isThere = settings.TryGetValue("ENABLE_STORE_CHANNEL", out var value);
        Log.Info($"driver behaviour IsResetInitData{isThere}");
        if (value == null)
            return false;

        var isEnabled = value is long number ? number != 0 : bool.TryParse($"{value}", out var flag) && flag;
        Log.Info($"driver behaviour isEnableStoreChannel : {isEnabled}");
        if (isEnabled)
            LoadChannelCfg.LoadConfig(BeginLate);
        return isEnabled;
    }

    protected override void OnCreate() => Awake();

    protected override void OnStart()
    {
        if (scriptObject != null)
            start?.Invoke(scriptObject);
    }

    protected override void OnDestroy()
    {
        Release();
        if (scriptObject != null)
            Guarded.Call(end, scriptObject);
        scriptObject?.Dispose();
        scriptModule?.Dispose();
        scriptObject = scriptModule = null;
        start = end = null;
    }

    private void BeginLate(ChannelCfg settings)
    {
        Log.Info("driver behaviour delay lScript");
        if (!IsDestroyed)
            Begin();
    }

    private void Begin()
    {
        if (lScript != null)
            InitScript(lScript);
        else if (doTextAssetName != "" && templateDatabase != "")
            Load(templateDatabase, TakeDatabase);
        else if (lScriptAssetBundleName != "")
            Load(lScriptAssetBundleName, TakeScript);
    }

    private void Load(string bundle, Action<object?> take) => AssetLoader.LoadAssetAsync(bundle, Path.GetFileName(bundle), asset =>
    {
        Release();
        loaded = bundle;
        if (IsDestroyed)
            Release();
        else
            take(asset);
    });

    private void Release()
    {
        if (loaded != null)
            AssetLoader.UnloadAssetBundle(loaded);
        loaded = null;
    }

    private void TakeScript(object? asset)
    {
        lScript = asset as TextAsset;
        if (lScript != null)
            InitScript(lScript);
        else
            Log.Error($"Can not load asset bundle:{lScriptAssetBundleName}, asset path:{Path.GetFileName(lScriptAssetBundleName)}");
    }

    private void TakeDatabase(object? asset)
    {
        if (asset is not SceneObject template)
        {
            Log.Error("OnDatabaseLoadComplete failed:" + templateDatabase);
            return;
        }

        var listed = template.Find<ScrollItem>();
        Database = listed;
        if (listed == null)
            Log.Error("OnDatabaseLoadComplete 未找到资源配置");
        else if (listed.Get(doTextAssetName) is TextAsset script)
            InitScript(lScript = script);
        else
            Log.Error("OnDatabaseLoadComplete 初始化接口需要为TextAsset");
    }

    private void InitScript(TextAsset script)
    {
        var results = LuaEnvironment.LuaState!.Run(script.Bytes, Assets.NameOf(script) + fileExtension);
        if (results is not [ScriptTable module, ..])
            return;

        scriptModule = module;
        scriptObject = module.Find<Func<ScriptTable, ScriptTable?>>("New")?.Invoke(module);
        if (scriptObject == null)
            return;

        Init("Awake", [Object]);
        if (luaInitFncName != "")
            Init(luaInitFncName, strParams);
        start = scriptObject.Find<Action<ScriptTable>>("Start");
        end = scriptObject.Find<Action<ScriptTable>>("OnDestroy");
    }

    /// <summary>An error in it doesn't keep the object from its other functions.</summary>
    private void Init(string function, object[] arguments)
    {
        try
        {
            scriptObject!.Find<LuaInitAction>(function)?.Invoke(scriptObject, arguments);
        }
        catch (ScriptException error)
        {
            Log.Error(error, ToString());
        }
    }
}
