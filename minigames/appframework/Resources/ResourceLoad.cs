using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

public enum LanguageType
{
    None,
    zh_cn,
    en_us,
    es_es,
    pt_pt,
    ja_jp,
    zh_tw,
    hi_in,
}

/// <summary>Where the framework's files are, and in which language the game speaks.</summary>
public static class ResourceLoad
{
    public static LanguageType CurLang
    {
        get => Statics<State>.Now.Language;
        set => Statics<State>.Now.Language = value;
    }

    /// <summary>What files in several languages have in their names.</summary>
    public static string GetLanguageMark() => CurLang.ToString();

    /// <summary>Newer files than those that came with the game.</summary>
    public static string GetUpdateResPath() => Path.Combine(DataPath, "update");

    public static string GetLocalDataPath() => Path.Combine(DataPath, "local");

    private static string DataPath => Path.Combine(Folders.Persistent, "BrainTeaser");

    /// <summary>Writes a file whole or not at all.</summary>
    public static void SaveFile(byte[] bytes, string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        SafeFile.Write(path, bytes);
    }

    private sealed class State
    {
        public LanguageType Language = LanguageType.zh_cn;
    }
}
