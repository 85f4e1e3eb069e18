using Engine;
using Scripting;

namespace War.Script;

/// <summary>Hands the tasks of behaviour trees to the global script function "__LuaCall", as one text each.</summary>
public sealed class LuaMgr : Component
{
    /// <summary>How many tasks there have been since the tree began, less one.</summary>
    [NotStored]
    public int tree_ind = -1;

    public static ScriptState? luaState { get => Now.LuaState; private set => Now.LuaState = value; }

    public Action<string>? LuaCall { get; private set; }

    public void Init()
    {
        luaState = LuaEnvironment.LuaState;
        LuaCall = luaState?.Globals.Find<Action<string>>("__LuaCall");
        Log.Info($"LuaCallis {LuaCall}");
    }

    /// <returns>False: the script tells later how the task ended.</returns>
    public bool L(string m, params string[] arguments)
    {
        if (LuaCall == null)
        {
            Log.Info("LuaCall = null");
            return false;
        }

        tree_ind++;
        LuaCall(string.Join('#', [m, .. arguments]));
        return false;
    }

    /// <summary>The task has succeeded.</summary>
    public void LReset()
    {
        tree_ind = -1;
        if (Behavior.Current is { } behavior)
            behavior.TaskStatus = BehaviorStatus.Success;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public ScriptState? LuaState; }
}
