using Vesk;

namespace MiniGames.Tests;

/// <summary>Plays levels as a player would: <c>using var game = Play&lt;RopeEnter>(level: 2);</c></summary>
public abstract class GameTest
{
    /// <summary>Opens a level of the game with that entry, and waits until it can be played.</summary>
    protected static PlayedLevel Play<T>(int level = 1) where T : IFGame => new PlayedLevel(Content.GameOf(typeof(T)), level).Load();
}
