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

    /// <param name="m">The task; then come up to five values for it.</param>
    /// <returns>False, by which the task has failed unless the script has called <see cref="LReset"/> meanwhile.</returns>
    public bool L(string m, string? a1 = null, string? a2 = null, string? a3 = null, string? a4 = null, string? a5 = null)
    {
        if (LuaCall == null)
        {
            Log.Info("LuaCall = null");
            return false;
        }

        tree_ind++;
        LuaCall(string.Join('#', new[] { m, a1, a2, a3, a4, a5 }.OfType<string>()));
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
