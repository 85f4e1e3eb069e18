using MiniGames.Tests;

namespace Crowds.Bench;

/// <summary>A level of a game, with as many in it as the game must bear.</summary>
internal abstract class Crowd(string game, int level) : IDisposable
{
    protected PlayedLevel Level { get; } = new PlayedLevel(game, level, isFilmed: false).Load();

    public abstract string Name { get; }

    /// <summary>How many there must be.</summary>
    public abstract int Promised { get; }

    /// <summary>How many there are.</summary>
    public abstract int Count { get; }

    public abstract void Gather();

    /// <summary>Before each frame, replaces those who have gone.</summary>
    public virtual void KeepUp()
    {
    }

    public void Dispose() => Level.Dispose();
}
