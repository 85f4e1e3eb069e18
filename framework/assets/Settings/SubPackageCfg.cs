using System.Globalization;
using Engine;
using War.Base;
using War.Script;

namespace AssetLoadSubPackageCfg;

/// <summary>A package that was made for one channel has settings of its own, which take the place of the build's.</summary>
public sealed class SubPackageCfg : Component
{
    private const string FileName = "/SplitParameters.json";

    /// <summary>Null until it has been read.</summary>
    public static Dictionary<string, object?>? subPackageAssetInfo { get => Now.Own; set => Now.Own = value; }

    public static Dictionary<string, object?>? game_config { get => Now.All; set => Now.All = value; }

    public static bool isFinishReplace { get => Now.IsReplaced; set => Now.IsReplaced = value; }

    private static State Now => Statics<State>.Now;

    public static void LoadCfg() => game_config ??= JsonTable.Parse(BuiltIn.FindText("game_config"));

    public static void SetSubPackageAssetInfo(string key, object? value)
    {
        var own = subPackageAssetInfo ??= [];
        value = EventJson.ToPlain(value);
        var table = value as Dictionary<string, object?>;
        switch (key)
        {
            case "suffix":
                own["CHANNEL_TAG"] = Convert.ToString(value, CultureInfo.InvariantCulture);
                break;
            case "id":
                own["CHANNEL_ID"] = Convert.ToInt32(value, CultureInfo.InvariantCulture);
                break;
            case "platform-params" when table.NumberOf("tovan_channel_type") is { } type:
                own["CHANNEL_TYPE"] = (int)type;
                break;
            case "platform-params":
                Log.Warning("paramDic not contain tovan_channel_type or Error converting tovan_channel_type to int");
                break;
            case "tovan_sdk_module":
                if (table?.ContainsKey("customer_helpdesk") == true)
                    own["ENABLE_HELPDESK"] = true;
                if (table?.ContainsKey("ad_attribution") == true)
                    own["ENABLE_ATTRIBUTION"] = true;
                break;
            default:
                own[key] = value;
                break;
        }
    }

    /// <summary>Exchanges the settings that the build has too.</summary>
    public static void ReplaceGameconfig(Dictionary<string, object?>? replacInfo)
    {
        if (replacInfo == null)
        {
            Log.Info("subPackageAssetInfo is null");
            return;
        }

        LoadCfg();
        foreach (var (key, value) in replacInfo)
        {
            if (game_config?.ContainsKey(key) != true)
                continue;

            Log.Info($"SubPackageCfg ReReplaceGameconfig{key}----{value}");
            game_config[key] = value;
        }

        isFinishReplace = true;
    }

    public static string GetReplaceGameconfig()
    {
        LoadCfg();
        return AssetBundleManager.ToJson(game_config, JsonModule.Compact);
    }

    public static bool TryGetValue(string key, out Dictionary<string, object?>? map)
    {
        map = null;
        if (subPackageAssetInfo == null)
            Log.Error("SplitParameters.json 未加载");
        else if (subPackageAssetInfo.TryGetValue(key, out var value))
            map = value as Dictionary<string, object?>;
        return map != null;
    }

    /// <summary>Reads the package's settings, if the build has any use for them, and calls back then.</summary>
    public void LoadSubPackageCfg(Action? callback)
    {
        LoadCfg();
        if (game_config == null)
            Log.Info("SubPackageCfg  ENABLE_SUB_PACKAGE not exist gameconfig");
        else if (game_config.IsTrue("ENABLE_SUB_PACKAGE"))
            StartRoutine(Load(callback));
    }

    public IEnumerator<Wait> Load(Action? callback)
    {
        if (subPackageAssetInfo == null)
        {
            AssetBundleManager.TrackEvent("SubPackageAssetInfo_start", []);
            using var request = WebRequest.Get(Folders.Package + FileName);
            yield return Wait.For(request.Send());
            if (request.Error != null)
                Log.Error($"Load:{request.Address},error:{request.Error}");
            else
                Take(request.Text);
        }

        Guarded.Call(callback);
    }

    private static void Take(string text)
    {
        foreach (var (key, value) in JsonTable.Parse(text) ?? [])
        {
            try
            {
                SetSubPackageAssetInfo(key, value);
            }
            catch (Exception error) when (error is FormatException or InvalidCastException or OverflowException)
            {
                Log.Error(error, key);
            }
        }

        ReplaceGameconfig(subPackageAssetInfo);
        AssetBundleManager.TrackEvent("SubPackageAssetInfo_finished", []);
    }

    private sealed class State
    {
        public Dictionary<string, object?>? Own;
        public Dictionary<string, object?>? All;
        public bool IsReplaced;
    }
}

public static class LoadSubPackageCfg
{
    public static SubPackageCfg? SubPackageCfg => Statics<State>.Now.Component;

    public static void LoadConfig(Action? callback)
    {
        var now = Statics<State>.Now;
        if (now.Component == null)
            now.Component = Scene.Create("LoadSubPackageCfgGo").Add<SubPackageCfg>();
        now.Component.LoadSubPackageCfg(callback);
    }

    private sealed class State
    {
        public SubPackageCfg? Component;
    }
}
