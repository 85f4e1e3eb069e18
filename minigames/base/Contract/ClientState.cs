using System.Reflection;
using Engine;
using TinyStaticData;

namespace Vesk.MiniGameBase;

/// <summary>What the client was like before a mini-game, which leaves it like that.</summary>
/// <param name="game">The game's own code.</param>
internal sealed class ClientState(Assembly game)
{
    private const int MostRounds = 10; // some say farewell by making new objects

    private readonly EngineSettings settings = new();
    private readonly Action<string, Action<EngineObject?>>? loader = LoadMgr.Instance.Loader;
    private readonly HashSet<SceneObject> roots = [.. Scene.Roots];
    private readonly HashSet<Assembly> code = FindCode(game);

    public void Restore()
    {
        for (var round = 0; round < MostRounds && FindNewcomers() is { Count: > 0 } newcomers; round++)
            foreach (var newcomer in newcomers)
                newcomer.DestroyNow();

        Tweens.DropCallers(code.Contains);
        settings.Restore();
        LoadMgr.Instance.Loader = loader;
        TinyLang.Forget();
    }

    /// <summary>What the game has put at the top of the scene since. The host may have made objects as well.</summary>
    private List<SceneObject> FindNewcomers()
    {
        var found = new List<SceneObject>();
        foreach (var root in Scene.Roots)
            if (!roots.Contains(root) && IsOfGame(root))
                found.Add(root);
        return found;
    }

    /// <summary>What consists of the engine's components only belongs to who made it; the engine makes some for games.</summary>
    private bool IsOfGame(SceneObject root)
    {
        var engine = typeof(Component).Assembly;
        var others = root.FindAll<Component>(In.AllChildren).Select(component => component.GetType().Assembly).Where(code => code != engine).ToList();
        return others.Count > 0 ? others.Exists(code.Contains) : root.Maker == null || root.Maker == engine || code.Contains(root.Maker);
    }

    /// <summary>A game with what it shares with others: this assembly, and those on it that the game refers to.</summary>
    private static HashSet<Assembly> FindCode(Assembly game)
    {
        var own = typeof(ClientState).Assembly;
        var shared = game.GetReferencedAssemblies().Select(Assembly.Load).Where(code => Array.Exists(code.GetReferencedAssemblies(), name => name.Name == own.GetName().Name));
        return [game, own, .. shared];
    }
}
