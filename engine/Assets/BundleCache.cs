namespace Engine;

/// <summary>
/// Downloaded bundles on the disk, by name and hash. Those not used for longest go first when there are too many. Any
/// thread may use it.
/// </summary>
public static class BundleCache
{
    private const string FileName = "__data";
    private const long UsualSize = 600L << 20;

    private static readonly Lock gate = new();
    private static string? folder;
    private static long? size; // of all files, once they have been counted

    public static string Folder
    {
        get => folder ??= Path.Combine(Folders.Persistent, "Caching");
        set
        {
            lock (gate)
                (folder, size) = (Path.TrimEndingDirectorySeparator(Path.GetFullPath(value)), null);
        }
    }

    /// <summary>In bytes.</summary>
    public static long LargestSize { get; set; } = UsualSize;

    /// <summary>Where a bundle lies, or would lie.</summary>
    public static string PathOf(string name, string hash)
    {
        var start = name.Split('.')[0];
        var path = Path.GetFullPath(Path.Combine(Folder, start, hash, FileName));
        return start != "" && hash.Length == 32 && hash.All(char.IsAsciiHexDigit) && path.StartsWith(Folder + Path.DirectorySeparatorChar)
            ? path
            : throw new ArgumentException($"\"{name}\" with the hash \"{hash}\" can't be a bundle: a path below the cache and 32 hexadecimal digits are needed.");
    }

    /// <summary>The file of a bundle, which counts as used now, or null.</summary>
    public static string? Find(string name, string hash)
    {
        var path = PathOf(name, hash);
        lock (gate)
        {
            if (!File.Exists(path))
                return null;

            File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
            return path;
        }
    }

    /// <returns>The new file.</returns>
    public static string Store(string name, string hash, byte[] bundle)
    {
        var path = PathOf(name, hash);
        lock (gate)
        {
            Remove(path);
            SafeFile.Write(path, bundle);
            size += bundle.Length;
            Trim(path);
        }

        return path;
    }

    public static void Delete(string name, string hash)
    {
        lock (gate)
            Remove(PathOf(name, hash));
    }

    public static void Clear()
    {
        lock (gate)
        {
            size = null;
            if (Directory.Exists(Folder))
                Directory.Delete(Folder, recursive: true);
        }
    }

    internal static void Reset()
    {
        lock (gate)
            (folder, size, LargestSize) = (null, null, UsualSize);
    }

    private static void Trim(string newest)
    {
        if (size <= LargestSize)
            return;

        var files = new DirectoryInfo(Folder).GetFiles(FileName, SearchOption.AllDirectories);
        size = files.Sum(static file => file.Length);
        foreach (var file in files.OrderBy(static file => file.LastWriteTimeUtc))
            if (size > LargestSize && file.FullName != newest)
                Remove(file.FullName);
    }

    private static void Remove(string path)
    {
        var file = new FileInfo(path);
        if (!file.Exists)
            return;

        size -= file.Length;
        file.Delete();
        for (var above = file.Directory!; above.FullName != Folder && !above.EnumerateFileSystemInfos().Any(); above = above.Parent!)
            above.Delete();
    }
}
