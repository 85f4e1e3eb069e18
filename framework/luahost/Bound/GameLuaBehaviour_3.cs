using Engine;
using Scripting;
using War.Base;

/// <summary>Makes a script object of its own: it requires a module and calls the "New" of the class that it returns.</summary>
public sealed class GameLuaBehaviour_3 : NamedObjectsBehaviour<GameLuaObjectData_3>
{
    public Injectionlong_3[] longObj = [];
    public Injectionstring_3[] stringObj = [];
    public Injectiondouble_3[] doubleObj = [];
    public bool isShowTableV;

    [NotStored]
    public Dictionary<string, Injectionlong_3>? longObjDic;
    [NotStored]
    public Dictionary<string, Injectionstring_3>? stringObjDic;
    [NotStored]
    public Dictionary<string, Injectiondouble_3>? doubleObjDic;

    /// <summary>All named values, as a table.</summary>
    public ScriptTable? luaData { get; set; }

    public ScriptTable? curLuaTable
    {
        get => BoundTable;
        set => BoundTable = value;
    }

    private protected override string? GlobalPrefix => null;

    public static void TrackEvent(string ev, Dictionary<string, object?> dic, JsonModule jsonModule) => AssetBundleManager.TrackEvent(ev, dic, jsonModule);

    public override void Awake() => Try(() =>
    {
        base.Awake();
        luaData = Globals!.State.NewTable();
        if (!isInit)
            FillData(luaData);
        isInit = true;

        if (AwakeStartLuaSrcName == "")
            Log.Warning($"{this}: AwakeStartLuaSrcName is string.Empty");
        else
            MakeScriptObject(Globals);
        TellLife(Moment.Awake);
    });

    public new void OnDestroy() => TellLife(Moment.OnDestroy);

    private protected override void CallLife(Moment moment) => Try(() => Call(moment));

    private protected override void ForgetValues() => luaData = null;

    private protected override void TellContact(string moment, object contact) => Try(() => base.TellContact(moment, contact));

    private void FillData(ScriptTable table)
    {
        try
        {
            objDic = CopyObjects();
            foreach (var (name, value) in objDic)
                table.Set(name, value);
            longObjDic = Fill<Injectionlong_3, long>(longObj, table);
            stringObjDic = Fill<Injectionstring_3, string>(stringObj, table);
            doubleObjDic = Fill<Injectiondouble_3, double>(doubleObj, table);
        }
        catch (ArgumentException error)
        {
            Log.Warning($"{this}: {error.Message}");
        }
    }

    private static Dictionary<string, TRecord> Fill<TRecord, T>(TRecord[] records, ScriptTable table) where TRecord : Injection<T>
    {
        var byName = records.ToDictionary(static record => record.name);
        foreach (var record in records)
            table.Set(record.name, record.value);
        return byName;
    }

    private void MakeScriptObject(ScriptTable globals)
    {
        var require = globals.Find<Func<string, ScriptTable>>("require")!;
        var module = require(AwakeStartLuaSrcName);
        var made = module.Find<Func<ScriptTable, object?>>("New")!(module);
        if (made == null)
            Log.Warning($"{this}: objectarr is null");
        BoundTable = made as ScriptTable;
    }

    /// <summary>An error ends only what was being done.</summary>
    private void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Error(error, ToString());
            TrackEvent("StandAlongGameError", new() { ["error"] = error.ToString(), ["luaname"] = AwakeStartLuaSrcName }, JsonModule.Indented);
        }
    }
}

public sealed class Injectionlong_3 : Injection<long>;

public sealed class Injectionstring_3 : Injection<string>;

public sealed class Injectiondouble_3 : Injection<double>;
