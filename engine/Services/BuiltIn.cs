namespace Engine;

/// <summary>
/// What ships inside the client and is there before any bundle: texts, tables and settings. Paths are without endings, as
/// in "texts/default".
/// </summary>
public static class BuiltIn
{
    private static FolderSource files = new("");

    static BuiltIn() => Reset();

    public static string Folder
    {
        get => files.Folder;
        set => files = new FolderSource(value);
    }

    /// <summary>The text of a file, or null if there is none.</summary>
    public static string? FindText(string path) => Find(path, typeof(TextAsset)) is TextAsset file ? file.Text : null;

    public static byte[]? FindBytes(string path) => Find(path, typeof(TextAsset)) is TextAsset file ? file.Bytes : null;

    public static T? Find<T>(string path) where T : EngineObject => (T?)Find(path, typeof(T));

    public static EngineObject? Find(string path, Type type)
    {
        var whole = Path.GetFullPath(Path.Combine(Folder, path.Trim()));
        var folder = Path.GetDirectoryName(whole);
        if (!Directory.Exists(folder))
            return null;

        foreach (var file in Directory.GetFiles(folder, Path.GetFileName(whole) + ".*").Order(StringComparer.Ordinal))
        {
            var asset = Path.ChangeExtension(file, null) == whole ? Assets.As(type, files.Load(Path.GetRelativePath(Folder, file))) : null;
            if (asset != null)
                return asset;
        }

        return null;
    }

    internal static void Reset() => Folder = Path.Combine(AppContext.BaseDirectory, "builtin");
}
