using Engine;
using ICSharpCode.SharpZipLib.Zip;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>Reads the files that came with the game.</summary>
public static class ApkReader
{
    public static bool Contains(string path) => FileUtils.PathInside(PathUtil.AppContentPath, path) is { } file && File.Exists(file);

    /// <returns>Null if there is no such file.</returns>
    public static byte[]? ReadAll(string path) => Contains(path) ? File.ReadAllBytes(FileUtils.PathInside(PathUtil.AppContentPath, path)!) : null;

    /// <param name="dest">Below the player's own folder; its whole path will do, too.</param>
    public static bool CopyFile(string path, string dest) => Save(ReadAll(path), dest);

    /// <returns>False if there is nothing to save, or if the name leads out of the player's own folder.</returns>
    internal static bool Save(byte[]? bytes, string dest)
    {
        var place = Path.IsPathRooted(dest) ? Path.GetRelativePath(PathUtil.DataPath, dest) : dest;
        if (bytes == null || FileUtils.PathInside(PathUtil.DataPath, place) is not { } target)
            return false;

        ResourceLoad.SaveFile(bytes, target);
        return true;
    }
}

/// <summary>Reads an archive with more files for the game.</summary>
public sealed class ObbReader : IDisposable
{
    private readonly ZipFile archive;

    /// <param name="assetsPath">What paths begin with that are asked for, but not those in the archive.</param>
    public ObbReader(string obbPath, string assetsPath = "")
    {
        (ObbPath, AssetsPath) = (obbPath, assetsPath);
        archive = new ZipFile(obbPath);
    }

    public string ObbPath { get; }

    public string AssetsPath { get; }

    public void Dispose() => archive.Close();

    /// <summary>The name in the archive for a path; "" if it lies elsewhere.</summary>
    public string PathTransform(string pathOrName)
    {
        var path = pathOrName.Replace('\\', '/');
        var start = path.IndexOf(AssetsPath, StringComparison.Ordinal);
        return AssetsPath == "" ? path : start < 0 ? "" : path[(start + AssetsPath.Length)..].TrimStart('/');
    }

    public bool Contains(string pathOrName) => archive.GetEntry(PathTransform(pathOrName)) != null;

    public byte[]? ReadAll(string pathOrName) => archive.GetEntry(PathTransform(pathOrName)) is { IsFile: true } entry ? Read(entry) : null;

    /// <inheritdoc cref="ApkReader.CopyFile"/>
    public bool CopyFile(string srcName, string dest) => ApkReader.Save(ReadAll(srcName), dest);

    /// <summary>Copies all that is in a folder of the archive, under the same names.</summary>
    /// <returns>False if there is no such folder, or if a name leads elsewhere.</returns>
    public bool CopyDirectory(string subPath, string dest)
    {
        var folder = PathTransform(subPath).TrimEnd('/') + "/";
        var entries = archive.Cast<ZipEntry>().Where(entry => entry.IsFile && entry.Name.StartsWith(folder, StringComparison.Ordinal)).ToList();
        return entries.Count > 0 && entries.TrueForAll(entry => Save(entry, $"{dest}/{entry.Name}"));
    }

    private bool Save(ZipEntry entry, string dest)
    {
        var isSaved = ApkReader.Save(Read(entry), dest);
        if (!isSaved)
            Log.Error($"\"{entry.Name}\" leads out of the folder.");
        return isSaved;
    }

    private byte[] Read(ZipEntry entry)
    {
        using var source = archive.GetInputStream(entry);
        using var all = new MemoryStream();
        source.CopyTo(all);
        return all.ToArray();
    }
}
