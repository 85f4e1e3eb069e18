using BraskG;
using Engine;
using Scripting;

namespace lib_Tarnvo;

/// <summary>
/// An object that is a script: when the game begins, the scripts make its table, the component. Others find that by
/// <see cref="luaName"/>.
/// </summary>
[Order(-10)]
[Needs(typeof(GameLuaBehaviour))]
public class LuaNode : BraskNode<BraskGame>
{
    /// <summary>Older templates set it. Settings are always taken over when the object is made.</summary>
    public bool forceValidate;

    /// <summary>Whether to log how the component is made.</summary>
    public bool debug;

    /// <summary>The name of the component.</summary>
    public string luaName = "";

    /// <summary>A note for those who write templates.</summary>
    public string fullPath = "";

    /// <summary>Goes before <see cref="luaName"/>, if it is set.</summary>
    public string luaName2 = "";

    /// <summary>Whether the script is a global table, and not one for each object.</summary>
    public bool isStaticType;

    /// <summary>Whether it hears of its beginning and end.</summary>
    public bool isLuaHaveLifeCycle = true;
    public bool isUpdate;
    public bool isFixedUpdate;
    public bool isLateUpdate;

    /// <summary>What calls the script. It sleeps until it is bound.</summary>
    public GameLuaBehaviour? luaBehaviour;
    public LuaData? luaData;
    public BraskReferCollection? referCol;

    /// <summary>Whether the object has a <see cref="LuaNodeEvent"/>.</summary>
    [NotStored]
    public bool hasLuaNodeEvent;

    /// <summary>The component. The scripts put it here.</summary>
    [NotStored]
    public ScriptTable? luaComp;

    /// <summary>Has the component made again.</summary>
    public void Init() => Request(() => Log.Info($"LuaNode : Inited : {Object.Name} : {luaName} "));

    public ScriptTable? GetLuaComp(string name) => LuaNodeExt.GetLuaComp(this, name);

    public List<ScriptTable?> GetLuaComps(string name) => LuaNodeExt.GetLuaComps(this, name);

    public ScriptTable? GetLuaCompInChildren(string name) => LuaNodeExt.GetLuaCompInChildren(this, name);

    public List<ScriptTable?> GetLuaCompsInChildren(string name) => LuaNodeExt.GetLuaCompsInChildren(this, name);

    public ScriptTable? GetLuaCompInParent(string name) => LuaNodeExt.GetLuaCompInParent(this, name);

    public List<ScriptTable?> GetLuaCompsInParent(string name) => LuaNodeExt.GetLuaCompsInParent(this, name);

    /// <summary>Finds what belongs to it, and hands its settings to what calls the script.</summary>
    public virtual void Validate()
    {
        if (luaName2 != "")
            luaName = luaName2;
        if (luaData == null)
            luaData = Find<LuaData>();
        if (luaBehaviour == null)
            luaBehaviour = Get<GameLuaBehaviour>();
        if (referCol == null)
            referCol = Find<BraskReferCollection>();

        luaBehaviour.Enabled = false;
        luaBehaviour.isStaticType = isStaticType;
        luaBehaviour.AwakeStartLuaSrcName = isStaticType ? luaName : "";
        luaBehaviour.isLuaHaveLifeCycle = isLuaHaveLifeCycle;
        (luaBehaviour.isUpdate, luaBehaviour.isFixedUpdate, luaBehaviour.isLateUpdate) = (isUpdate, isFixedUpdate, isLateUpdate);
    }

    protected override void OnCreate()
    {
        Validate();
        LogIfAsked("Awake");
        Request(() => LogIfAsked("CreateLuaComponent"));
    }

    /// <summary>A component mostly knows its object: they would keep each other for ever.</summary>
    protected override void OnDestroy()
    {
        base.OnDestroy();
        luaComp = null;
    }

    /// <summary>Asks the scripts for the component: now, or when the game begins.</summary>
    private void Request(Action done) => BraskGame.RegisterOnAsyncInited(() =>
    {
        var game = BraskGame.Instance;
        if (IsDestroyed || game == null)
            return;

        game.CreateLuaComponent(Object);
        done();
    });

    private void LogIfAsked(string step)
    {
        if (debug)
            Log.Info($"{luaName} : {Object.Name} {step}");
    }
}

/// <summary>Only marks an object.</summary>
public sealed class LuaShowData : Component;
