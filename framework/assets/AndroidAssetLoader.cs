using Engine;

namespace War.Base;

/// <summary>Reads files of the package by their names in it. Any thread may call it.</summary>
public static class AndroidAssetLoader
{
    /// <summary>Nothing has to be prepared where the package is a folder.</summary>
    public static void SetupAssetManager(nint assetManager, string dataPath)
    {
    }

    /// <summary>In bytes; 0 if there is no such file.</summary>
    public static int GetPackedAssetLength(string filename) => Find(filename) is { } path ? checked((int)new FileInfo(path).Length) : 0;

    /// <summary>Fills an array with the beginning of a file. Scripts get a new one behind the number, since nothing can write to theirs.</summary>
    /// <returns>How many bytes there were.</returns>
    public static int GetPackedAssetContent(string filename, ref byte[] data, int count)
    {
        if (Find(filename) is not { } path)
            return 0;

        using var file = File.OpenRead(path);
        return file.ReadAtLeast(data.AsSpan(0, count), count, throwOnEndOfStream: false);
    }

    private static string? Find(string name) =>
        hashCheck.IsBundleName(name) && Path.Combine(Folders.Package, name) is var path && File.Exists(path) ? path : null;
}
