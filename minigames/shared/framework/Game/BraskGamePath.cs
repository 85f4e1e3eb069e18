using Engine;

namespace BraskG;

/// <summary>What a game calls itself, and where its files are. The game only needs the names; the folders are for scripts and tools.</summary>
public abstract class BraskGamePath<TGame> : DataAsset where TGame : BraskGame<TGame>
{
    // What the folders of a game are called.
    public const string Art = "Art";
    public const string Data = "Data";
    public const string Lua = "Lua";
    public const string Mat = "Material";
    public const string Other = "Other";
    public const string Template = "Template";
    public const string Script = "Script";
    public const string Shader = "Shader";

    /// <summary>The game's name in code.</summary>
    public static string GameName => typeof(TGame).Namespace!;

    public string gameName = "";
    public string gamePath = "";
    public string artPath = "";
    public string dataPath = "";
    public string luaPath = "";
    public string matPath = "";
    public string otherPath = "";
    public string templatePath = "";
    public string scriptPath = "";
    public string shaderPath = "";

    /// <summary>What the pools are filled from.</summary>
    public string PoolReferSo = "Content/CasualGame/Sample/Data/PoolReferSo.data";

    public string FolderPath = "Content/CasualGame/Sample";

    /// <summary>With which the paths of its bundles begin.</summary>
    public string AssetBundlePrefix = "casualgame/Sample/";

    // Where the shaders of shadows on screens are.
    public string UiShadowHidden = "CasualGame/Sample";
    public string UiShadowUI = "CasualGame/Sample";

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
