using Engine;
using Scripting;
using War.Base;
using War.Common;

namespace War.Script;

/// <summary>
/// Opens the game's tables for the scripts, which then copy them by the global functions "ExportGameSchemeToLua" and
/// "ExportGameSchemeToLua_Lang": (number of the table, table to be filled), with true if it went well.
/// </summary>
public sealed partial class GameSchemeMgr : Component
{
    public const string GameSchemeAssetBundleName = "gamescp";
    public const string BattleSchemeAssetBundleName = "battlescp";

    private const string Description = "GameScheme.dsr";

    private static readonly IBaseToolsLib tools = CBaseToolsExporter.CreateBaseToolsLib();

    public static GameSchemeMgr? Instance { get => Now.Instance; private set => Now.Instance = value; }

    public IDataCenterLite? GameSchemeDataCenter { get; private set; }

    public AssetBundleFileSystem? gameSchemeFileSystem { get; private set; }

    public IDataCenterLite? langDataCenter { get; private set; }

    public AssetBundleFileSystem? langFileSystem { get; private set; }

    public static int ExportGameSchemeToLua(RawState L) => Export(L, Instance!.GameSchemeDataCenter!, "导出GameScheme失败 ");

    public static int ExportGameSchemeToLua_Lang(RawState L) => Export(L, Instance!.langDataCenter!, "导出LangScheme失败 ");

    /// <summary>Opens the tables of the game. Only the first call does anything, unless it failed.</summary>
    /// <param name="callback">Called when the scripts can read them.</param>
    public void Init(Action? callback)
    {
        if (gameSchemeFileSystem != null)
            return;

        gameSchemeFileSystem = new AssetBundleFileSystem();
        gameSchemeFileSystem.Init(GameSchemeAssetBundleName, () =>
        {
            GameSchemeDataCenter = Open(Description, gameSchemeFileSystem, "打开GameScheme dataset失败，");
            if (GameSchemeDataCenter != null)
            {
                Register("ExportGameSchemeToLua", ExportGameSchemeToLua, callback);
                return;
            }

            gameSchemeFileSystem = null;
            if (StartTrouble.IsStarting)
                StartTrouble.TellFile(GameSchemeAssetBundleName);
        });
    }

    /// <summary>Opens the tables of a language in place of those opened before.</summary>
    /// <param name="callback">Called when the scripts can read them.</param>
    public void InitLangScheme(string langAssetBundleName, string langDsrName, Action? callback)
    {
        var files = langFileSystem = new AssetBundleFileSystem();
        files.Init(langAssetBundleName, () =>
        {
            // Another language may have been asked for meanwhile.
            if (files != langFileSystem || Open(langDsrName, files, $"打开{langDsrName} 失败，") is not { } opened)
                return;

            langDataCenter = opened;
            Register("ExportGameSchemeToLua_Lang", ExportGameSchemeToLua_Lang, callback);
        });
    }

    protected override void OnCreate()
    {
        Instance = this;
        Scene.Keep(Object);
    }

    private static IDataCenterLite? Open(string description, AssetBundleFileSystem files, string error)
    {
        var opened = tools.CreateDataCenter();
        if (opened.OpenDataSet(description, "", files))
            return opened;

        Log.Error(error + opened.GetLastError());
        return null;
    }

    private static void Register(string name, RawFunction function, Action? callback)
    {
        LuaManager.Instance!.luaState!.SetFunction(name, function);
        callback?.Invoke();
    }

    private static int Export(RawState L, IDataCenterLite tables, string error)
    {
        var isDone = false;
        if (L.Top >= 2 && L.IsTable(-1))
        {
            isDone = tables.ExportDataToLua(new LuaInstance(L), -1, L.Get<int>(-2));
            if (!isDone)
                Log.Error(error + tables.GetLastError());
        }

        L.Push(isDone);
        return 1;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public GameSchemeMgr? Instance; }
}
