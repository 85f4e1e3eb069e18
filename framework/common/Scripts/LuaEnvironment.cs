using Engine;
using Scripting;

namespace War.Script;

/// <summary>Keeps the one script state.</summary>
public sealed class LuaEnvironment : Component
{
    /// <summary>Made when first asked for; null if the game is ending and there was none.</summary>
    public static ScriptState? LuaState => Now.Scripts ??= Now.IsDestroyed ? null : new ScriptState();

    /// <summary>Whether errors that no script catches are told to those who count what happens.</summary>
    public static bool EnableGlobalLuaExceptionReport { get => Now.ReportsErrors; set => Now.ReportsErrors = value; }

    public static LuaEnvironment? GetInstance() => Now.Instance;

    protected override void OnCreate()
    {
        Scene.Keep(Object);
        if (Now.Instance == null)
        {
            Now.Instance = this;
            return;
        }

        Log.Error("已经存在LuaEnvironment组件，节点名:" + Now.Instance.Object.Name);
        Destroy();
    }

    protected override void OnUpdate() => Now.Scripts?.Tick();

    protected override void OnDestroy()
    {
        if (Now.Instance != this)
            return;

        Now.Instance = null;
        Now.IsDestroyed = true;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State : IDisposable
    {
        public LuaEnvironment? Instance;
        public bool IsDestroyed;
        public bool ReportsErrors;
        public ScriptState? Scripts;

        public void Dispose() => Scripts?.Dispose();
    }
}
