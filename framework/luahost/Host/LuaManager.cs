using Engine;
using Scripting;

namespace War.Script;

/// <summary>Loads the scripts, runs "init", and keeps the functions that <see cref="MainLoop"/> calls.</summary>
public sealed class LuaManager : Component
{
    private Dictionary<string, byte[]> modules = [];

    static LuaManager() => Game.Ended += static () => Instance = null;

    public static LuaManager? Instance { get; private set; }

    public ScriptState? luaState { get; private set; }

    public Action<bool>? ClickBackBtn { get; private set; }

    public Action<float>? FixedUpdateFunc { get; private set; }

    public Action<float>? UpdateFunc { get; private set; }

    public Action? LateUpdateFunc { get; private set; }

    public Action<float>? UpdateOnDemandFunc { get; private set; }

    /// <summary>The start, in steps.</summary>
    public IEnumerator<Wait> Start()
    {
        modules = ScriptFolder.Load();
        if (modules.Count == 0)
            Log.Error("loadtextfail0");
        yield return Wait.Until(() => modules.Count > 0);

        luaState = LuaEnvironment.LuaState!;
        luaState.Loaders.Add(ScriptLoader);
        luaState.Run("require 'init'");
        Bind(luaState.Globals);
    }

    protected override void OnCreate()
    {
        Instance = this;
        Scene.Keep(Object);
    }

    protected override void OnStart() => StartRoutine(Start());

    protected override void OnDestroy()
    {
        modules.Clear();
        ClickBackBtn = null;
        FixedUpdateFunc = UpdateFunc = UpdateOnDemandFunc = null;
        LateUpdateFunc = null;
        Instance = null;
    }

    private void Bind(ScriptTable globals)
    {
        ClickBackBtn = globals.Find<Action<bool>>("ClickBackBtn");
        FixedUpdateFunc = globals.Find<Action<float>>("FixedUpdate");
        UpdateFunc = globals.Find<Action<float>>("Update");
        LateUpdateFunc = globals.Find<Action>("LateUpdate");
        UpdateOnDemandFunc = globals.Find<Action<float>>("UpdateOnDemand");
    }

    /// <summary>Gives each module once: Lua keeps what it has loaded.</summary>
    private byte[]? ScriptLoader(string name) => modules.Remove(name, out var code) ? code : null;
}
