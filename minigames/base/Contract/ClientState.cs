using System.Reflection;
using Engine;
using TinyStaticData;

namespace Vesk.MiniGameBase;

/// <summary>What the client was like before a mini-game, which leaves it like that.</summary>
internal sealed class ClientState
{
    private const int MostRounds = 10; // some say farewell by making new objects

    private readonly EngineSettings settings = new();
    private readonly Action<string, Action<EngineObject?>>? loader = LoadMgr.Instance.Loader;
    private readonly HashSet<SceneObject> roots = [.. Scene.Roots];

    public void Restore()
    {
        for (var round = 0; round < MostRounds && FindNewcomers() is { Count: > 0 } newcomers; round++)
            foreach (var newcomer in newcomers)
                newcomer.DestroyNow();

        Tweens.DropCallers(IsOfGames);
        settings.Restore();
        LoadMgr.Instance.Loader = loader;
        TinyLang.Forget();
    }

    /// <summary>What has come to the top of the scene since, unless the host made it for itself.</summary>
    private List<SceneObject> FindNewcomers()
    {
        var found = new List<SceneObject>();
        foreach (var root in Scene.Roots)
            if (!roots.Contains(root) && !IsOfHost(root))
                found.Add(root);
        return found;
    }

    private static bool IsOfHost(SceneObject root)
    {
        var code = root.FindAll<Component>(In.AllChildren).Select(component => component.GetType().Assembly).Distinct().ToList();
        return code.Exists(assembly => assembly != typeof(Component).Assembly) && !code.Exists(IsOfGames);
    }

    private static bool IsOfGames(Assembly code)
    {
        var own = typeof(ClientState).Assembly;
        return code == own || Array.Exists(code.GetReferencedAssemblies(), name => name.Name == own.GetName().Name);
    }
}
