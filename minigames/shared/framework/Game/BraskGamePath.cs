using Engine;

namespace BraskG;

/// <summary>What a game calls itself.</summary>
public abstract class BraskGamePath<TGame> : DataAsset where TGame : BraskGame<TGame>
{
    public string gameName = "";

    /// <summary>The game's part in the names of what it saves.</summary>
    public string savePath = "Sample_save";

    /// <summary>The name of the open game.</summary>
    public static string GameNameStatic => Instance != null ? Instance.gameName : "";

    /// <summary>That of the open game.</summary>
    public static BraskGamePath<TGame>? Instance => BraskGame<TGame>.Instance != null ? BraskGame<TGame>.Instance.BraskGamePath : null;
}

/// <summary>What a game remembers of its player, saved as JSON.</summary>
public sealed class PlayerData
{
    public bool isCompletedTutorialOne;
}
