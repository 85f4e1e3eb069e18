using System.Reflection;
using Engine;
using TinyStaticData;
using War.Base;
using War.Script;

namespace Vesk.MiniGameBase;

/// <summary>What the client was like before a mini-game, which leaves it like that.</summary>
/// <param name="game">The game's own code.</param>
internal sealed class ClientState(Assembly game)
{
    private const float PauseBetweenRounds = 0.5f;
    private const int MostRounds = 10; // some say farewell by making new objects

    private readonly EngineSettings settings = new();
    private readonly Action<string, Action<EngineObject?>>? loader = LoadMgr.Instance.Loader;
    private readonly HashSet<SceneObject> roots = [.. Scene.Roots];
    private readonly HashSet<Assembly> code = FindCode(game);

    private static State Now => Statics<State>.Now;

    public static void NoteLoad(string path) => Now.Paths.Add(path);

    /// <summary>A game begins: what is left of the last one may stay.</summary>
    public static void StopCleaningUp() => Tweens.Kill(typeof(ClientState));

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

    /// <summary>To be called when the game is over, not between two levels: has the memory come back that it took.</summary>
    public void GiveMemoryBack()
    {
        EventMessager.DropListeners(code.Contains);
        Statics.Forget(static state => IsOfGames(state.Assembly) && !state.IsDefined(typeof(OutlivesGameAttribute)));
        CleanUp(rounds: 3);
    }

    /// <summary>
    /// In the lobby, nothing would clean up by itself. Scripts and C# know objects of each other, so it takes turns. The next
    /// game stops this, for it may need the same.
    /// </summary>
    private static void CleanUp(int rounds) => Tweens.CallLater(PauseBetweenRounds, () =>
    {
        foreach (var path in Now.Paths)
            AssetBundleManager.UnloadMainBundle(AssetBundleManager.GetLoadState(path));
        LuaEnvironment.LuaState?.Run("collectgarbage()");
        if (rounds > 1)
        {
            CleanUp(rounds - 1);
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            return;
        }

        Game.GiveMemoryBack();
        Now.Paths.Clear();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true); // the system gets back what is free now
    }).InRealTime().Id(typeof(ClientState));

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
        return others.Count > 0 ? others.Exists(IsCodeOfGame) : root.Maker == null || root.Maker == engine || code.Contains(root.Maker);
    }

    /// <summary>A game in Lua has no code of its own, and may use all components that aren't the client's.</summary>
    private bool IsCodeOfGame(Assembly other) =>
        code.Contains(other) || (game == typeof(ClientState).Assembly && other != Assembly.GetEntryAssembly() && !IsOfFramework(other));

    private static bool IsOfFramework(Assembly code)
    {
        var framework = typeof(LuaEnvironment).Assembly;
        return code == framework || Array.Exists(framework.GetReferencedAssemblies(), name => name.Name == code.GetName().Name);
    }

    /// <summary>The base, and all who refer to it.</summary>
    private static bool IsOfGames(Assembly code)
    {
        var own = typeof(ClientState).Assembly;
        return code == own || Array.Exists(code.GetReferencedAssemblies(), name => name.Name == own.GetName().Name);
    }

    /// <summary>A game with what it shares with others: this assembly, and those on it that the game refers to.</summary>
    private static HashSet<Assembly> FindCode(Assembly game) => [game, .. game.GetReferencedAssemblies().Select(Assembly.Load).Where(IsOfGames)];

    /// <summary>What games have used since it was last cleaned up.</summary>
    [OutlivesGame]
    private sealed class State
    {
        public readonly HashSet<string> Paths = [];
    }
}

/// <summary>
/// For a class in which <see cref="Statics{T}"/> remembers something that a closed game needs when it is opened again: settings,
/// records, what the host has set. All else is forgotten.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OutlivesGameAttribute : Attribute;
