using Client.Bench;
using Engine;

/// <summary>.NET calls this in the client's process, before the client's own first line, if DOTNET_STARTUP_HOOKS names this program.</summary>
internal static class StartupHook
{
    public static void Initialize()
    {
        var visitor = Scene.Create("Visitor");
        Scene.Keep(visitor);
        visitor.Add<Visitor>();
    }
}
