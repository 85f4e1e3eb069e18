using Engine;
using Scripting;

namespace War.Script;

/// <summary>Keeps the one script state.</summary>
public sealed class LuaEnvironment : Component
{
    private static ScriptState? state;
    private static LuaEnvironment? instance;
    private static bool isDestroyed;

    static LuaEnvironment() => Game.Ended += Forget;

    /// <summary>Made when first asked for; null if the game is ending and there was none.</summary>
    public static ScriptState? LuaState => state ??= isDestroyed ? null : new ScriptState();

    public static LuaEnvironment? GetInstance() => instance;

    protected override void OnCreate()
    {
        Scene.Keep(Object);
        if (instance == null)
        {
            instance = this;
            return;
        }

        Log.Error("已经存在LuaEnvironment组件，节点名:" + instance.Object.Name);
        Destroy();
    }

    protected override void OnUpdate() => state?.Tick();

    protected override void OnDestroy()
    {
        if (instance != this)
            return;

        instance = null;
        isDestroyed = true;
    }

    private static void Forget()
    {
        state?.Dispose();
        state = null;
        isDestroyed = false;
    }
}
