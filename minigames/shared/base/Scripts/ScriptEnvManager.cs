using Engine;
using Scripting;
using War.Script;

namespace Vesk.MiniGameBase;

/// <summary>The scripts of mini-games: in a state of their own, or in one that the host lends.</summary>
public sealed class ScriptEnvManager : SceneSingleton<ScriptEnvManager>
{
    private const string CommonMainScriptName = "vesk_common_game_ctrl";
    private const int FramesBetweenCleaning = 100;

    private ScriptState? luaState;

    /// <summary>Whether the state is ours, to be disposed here.</summary>
    public bool isSelfLuaState { get; private set; } = true;

    /// <summary>Null also if the host has closed the one that it lent.</summary>
    public ScriptState? GetLuaState() => luaState is { IsDisposed: false } ? luaState : null;

    /// <param name="luaState">Null to have a state of our own, which begins with the common main script.</param>
    public void Create(ScriptState? luaState = null)
    {
        if (luaState != null)
            SetCustomLuaState(luaState);
        else if (this.luaState == null || isSelfLuaState)
            Restart();
    }

    public void SetCustomLuaState(ScriptState luaState)
    {
        DisposeOwn();
        this.luaState = luaState;
        isSelfLuaState = false;
    }

    /// <summary>Begins anew, with a state of our own.</summary>
    public void Restart()
    {
        DisposeOwn();
        luaState = new ScriptState();
        isSelfLuaState = true;
        luaState.Loaders.Add(CustomLoader);
        LoadScript(CommonMainScriptName);
    }

    public object?[]? LoadScript(string scriptName) => SafeDoString($"return require('{scriptName}')");

    /// <summary>Runs a module again that has run already.</summary>
    public object?[]? ReloadScript(string scriptName)
    {
        SafeDoString($"package.loaded['{scriptName}'] = nil");
        return LoadScript(scriptName);
    }

    /// <returns>The results; null if the script failed, which is reported.</returns>
    public object?[]? SafeDoString(string scriptContent)
    {
        try
        {
            return GetLuaState()?.Run(scriptContent);
        }
        catch (ScriptException error)
        {
            Log.Error($"{error.Message}\n{error.StackTrace}");
            return null;
        }
    }

    protected override void OnUpdate()
    {
        GetLuaState()?.Tick();
        if (Time.Frame % FramesBetweenCleaning == 0)
            SafeDoString("collectgarbage()");
    }

    protected override void OnDestroy() => DisposeOwn();

    /// <summary>Modules come from the host's scripts.</summary>
    private static byte[]? CustomLoader(string filepath) =>
        LuaManager.Instance != null ? LuaManager.Instance.FindModule(filepath) : null;

    private void DisposeOwn()
    {
        if (isSelfLuaState)
            luaState?.Dispose();
        luaState = null;
    }
}

/// <summary>Calls functions of the mini-games' scripts.</summary>
public static class ScriptCall
{
    /// <param name="funcName">As in "Game.Start".</param>
    public static object?[]? Call(string funcName, params object?[]? data)
    {
        var manager = ScriptEnvManager.Instance;
        var scripts = manager != null ? manager.GetLuaState() : null;
        if (scripts == null)
        {
            Log.Error("GetFunction failed.. ScriptEnvManager.Instance is null.");
            return null;
        }

        using var function = scripts.Globals.FindPath<ScriptFunction>(funcName)
            ?? throw new InvalidOperationException($"ScriptCall GetFunction error= '{funcName}'");
        return function.Call(data ?? []);
    }
}
