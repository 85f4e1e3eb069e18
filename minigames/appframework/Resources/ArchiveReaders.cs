using Engine;
using ICSharpCode.SharpZipLib.Zip;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>Reads the files that came with the game.</summary>
public static class ApkReader
{
    public static bool Contains(string path) => FileUtils.PathInside(PathUtil.AppContentPath, path) is { } file && File.Exists(file);

    /// <returns>Null if there is no such file.</returns>
    public static byte[]? ReadAll(string path) => Contains(path) ? File.ReadAllBytes(FileUtils.PathInside(PathUtil.AppContentPath, path)!) : null;

    /// <param name="dest">Below the player's own folder.</param>
    public static bool CopyFile(string path, string dest)
    {
        var target = FileUtils.PathInside(PathUtil.DataPath, dest);
        if (target == null || ReadAll(path) is not { } bytes)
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

    public byte[]? ReadAll(string pathOrName)
    {
        var entry = archive.GetEntry(PathTransform(pathOrName));
        if (entry == null)
            return null;

        using var source = archive.GetInputStream(entry);
        using var all = new MemoryStream();
        source.CopyTo(all);
        return all.ToArray();
    }

    /// <param name="dest">Below the player's own folder.</param>
    public bool CopyFile(string srcName, string dest)
    {
        var target = FileUtils.PathInside(PathUtil.DataPath, dest);
        if (target == null || ReadAll(srcName) is not { } bytes)
            return false;

        ResourceLoad.SaveFile(bytes, target);
        return true;
    }

    /// <summary>Copies all that is in a folder of the archive, under the same names.</summary>
    /// <returns>False if there is no such folder, or if a name leads elsewhere.</returns>
    public bool CopyDirectory(string subPath, string dest)
    {
        var folder = subPath.TrimEnd('/') + "/";
        var names = archive.Cast<ZipEntry>().Where(entry => entry.IsFile && entry.Name.StartsWith(folder, StringComparison.Ordinal)).Select(static entry => entry.Name).ToList();
        return names.Count > 0 && names.TrueForAll(name => Save(name, Path.Combine(dest, name)));
    }

    private bool Save(string name, string dest)
    {
        using var source = archive.GetInputStream(archive.GetEntry(name));
        using var all = new MemoryStream();
        source.CopyTo(all);
        if (FileUtils.PathInside(PathUtil.DataPath, dest) is not { } target)
        {
            Log.Error($"\"{name}\" leads out of the folder.");
            return false;
        }

        ResourceLoad.SaveFile(all.ToArray(), target);
        return true;
    }
}
