using BraskG;
using Engine;

namespace MiniGames.Tests.Framework;

// Two games on the framework, side by side.
public sealed class North : BraskGame<North>;

public sealed class NorthEntry : BraskGameEntry<North>;

public sealed class NorthMaker : BraskGameEntryGenFromTemplate<North>;

public sealed class South : BraskGame<South>
{
    protected override bool KeepsFirstHandler => true;
}

public sealed class SouthEntry : BraskGameEntry<South>;

/// <summary>A manager that is ready when the test says so.</summary>
public sealed class Keeper<TGame> : BraskSceneSingleton<TGame, Keeper<TGame>> where TGame : BraskGame<TGame>
{
    public override bool needAysncInit => true;
}

public sealed class Visitor<TGame> : BraskNode<TGame> where TGame : BraskGame<TGame>;

/// <summary>A manager for which no game waits.</summary>
public sealed class Clerk : BraskSceneSingleton<North, Clerk>;

internal static class Games
{
    public static TGame Open<TGame, TEntry>() where TGame : BraskGame<TGame> where TEntry : BraskGameEntry<TGame>
    {
        var root = Scene.Create(typeof(TGame).Name);
        var game = root.Add<TGame>();
        root.Add<TEntry>();
        return game;
    }
}
