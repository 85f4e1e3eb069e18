using Engine;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>Finds files by their relative names in several folders: the first that has one gives it.</summary>
[OutlivesGame]
public sealed class FileUtils
{
    private readonly List<string> searchPaths = [];
    private readonly Dictionary<string, string> cachedEntries = [];

    private FileUtils()
    {
    }

    public static FileUtils Instance => Statics<FileUtils>.Now;

    /// <summary>Of a folder that is added twice, the better place counts.</summary>
    public void AddSearchPath(string path, bool front)
    {
        if (!front && searchPaths.Contains(path))
            return;

        searchPaths.Remove(path);
        searchPaths.Insert(front ? 0 : searchPaths.Count, path);
        cachedEntries.Clear();
    }

    /// <returns>"" if no folder has it. Names that lead out of a folder find nothing.</returns>
    public string FullPathForFilename(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return "";

        name = name.Replace('\\', '/');
        if (cachedEntries.TryGetValue(name, out var known) && File.Exists(known))
            return known;

        foreach (var folder in searchPaths)
            if (PathInside(folder, name) is { } path && File.Exists(path))
                return cachedEntries[name] = path;
        return "";
    }

    public byte[]? GetDataFromFile(string name) => FullPathForFilename(name) is { Length: > 0 } path ? File.ReadAllBytes(path) : null;

    public bool IsFileExit(string name) => FullPathForFilename(name) != "";

    public bool IsDirectoryExit(string path) => Directory.Exists(path);

    public void PurgeCachedEntries() => cachedEntries.Clear();

    /// <summary>Copies a file of the player's, or one that came with the game, to a place below the player's own folder.</summary>
    /// <returns>False, and a report, if there is no such file or the place is elsewhere.</returns>
    public bool Copy(string? source, string? destination)
    {
        if (source == null || destination == null)
        {
            Log.Error("Source path or destination path can not null when copy");
            return false;
        }

        if (source == destination)
        {
            Log.Error($"Source path and destination path can not same when copy : {source}");
            return false;
        }

        var isCopied = PathInside(PathUtil.DataPath, source) is { } own && File.Exists(own) ? ApkReader.Save(File.ReadAllBytes(own), destination) : ApkReader.CopyFile(source, destination);
        if (!isCopied)
            Log.Error($"Source file not exists persistentDataPath : {source}");
        return isCopied;
    }

    /// <summary>Empties a folder. What is linked there stays where it is.</summary>
    public void ClearFolder(string path)
    {
        var folder = new DirectoryInfo(path);
        if (!folder.Exists)
            return;

        try
        {
            foreach (var file in folder.EnumerateFiles())
                file.Delete();
            foreach (var inner in folder.EnumerateDirectories())
                inner.Delete(recursive: inner.LinkTarget == null);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"  delete error  :{error.Message}");
        }
    }

    /// <summary>Joins a folder and a name that came from outside, as from an archive or a server.</summary>
    /// <returns>Null if the name leads out of the folder.</returns>
    public static string? PathInside(string folder, string name)
    {
        name = name.Replace('\\', '/');
        if (name.Contains(':') || name.StartsWith('/') || name.Contains('\0'))
            return null;

        var root = Path.GetFullPath(folder).TrimEnd(Path.DirectorySeparatorChar) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) ? path : null;
    }
}
