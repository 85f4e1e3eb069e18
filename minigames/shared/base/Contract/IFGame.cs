using Engine;

namespace Vesk;

/// <summary>How far a mini-game has come.</summary>
public enum GAME_STATE
{
    /// <summary>Not open, or closed.</summary>
    NONE,

    /// <summary>The level is being loaded.</summary>
    LOADING,
    PLAYING,

    /// <summary>Paused by the host.</summary>
    PAUSE,

    /// <summary>The result has been told.</summary>
    FINISH,

    /// <summary>Suspended by the game itself.</summary>
    SUSPEND,
}

/// <summary>
/// What the host, most often a script, opens and drives. A table of a script can be one too. Games in C# derive from
/// <see cref="MiniGameBase.MiniGameEntry{T}"/>.
/// </summary>
public interface IFGame
{
    /// <param name="loader">Gives the asset of a path to the callback, at once or later; null if there is none.</param>
    /// <param name="messager">Gets "Finish" with the result, once for each level played, and "Close" without values.</param>
    void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager);

    GAME_STATE State();

    /// <summary>Starts the level over.</summary>
    void Reset();

    void Pause();

    void Resume();

    /// <summary>Gives the level up.</summary>
    void Fail();

    void Close();
}

/// <summary>For games that keep small texts with the host.</summary>
public interface IFTinyNet
{
    /// <param name="setter">Keeps a value under a key, and answers with a text.</param>
    /// <param name="getter">Answers with the value of a key.</param>
    void SetupNetAPI(Action<string, string, Action<string>>? setter, Action<string, Action<string>>? getter);
}
