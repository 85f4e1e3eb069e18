using Engine;
using ICSharpCode.SharpZipLib.Zip;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>Follows an archive that is unpacked.</summary>
public abstract class UnzipCallback
{
    /// <returns>False to leave the entry out.</returns>
    public virtual bool OnPreUnzip(ZipEntry entry) => true;

    public virtual void OnPostUnzip(ZipEntry entry)
    {
    }

    public virtual void OnFinished(bool result)
    {
    }
}

public static class ZipHelper
{
    private const long Most = 1L << 30; // bytes, all entries together

    /// <summary>Unpacks an archive below a folder.</summary>
    /// <returns>False, and an error in the log, if it is damaged, far too large, or if an entry leads out of the folder.</returns>
    public static bool UnzipFile(Stream archive, string outFolder, string? password = null, UnzipCallback? callback = null)
    {
        var result = false;
        try
        {
            Directory.CreateDirectory(outFolder);
            using var input = new ZipInputStream(archive) { Password = password };
            var room = Most;
            while (input.GetNextEntry() is { } entry)
                if (callback?.OnPreUnzip(entry) ?? true)
                {
                    Unpack(input, entry, outFolder, ref room);
                    callback?.OnPostUnzip(entry);
                }

            result = true;
        }
        catch (Exception error) // the library throws all kinds of them
        {
            Log.Error($"[UnzipFile]: {error.Message}");
        }

        callback?.OnFinished(result);
        return result;
    }

    public static bool UnzipFile(string path, string outFolder, string? password = null, UnzipCallback? callback = null)
    {
        if (File.Exists(path))
            return UnzipFile(File.OpenRead(path), outFolder, password, callback);

        callback?.OnFinished(false);
        return false;
    }

    /// <summary>Packs files, and folders with all that is in them.</summary>
    /// <returns>False if one of them is missing.</returns>
    public static bool Zip(IReadOnlyList<string> filesOrFolders, string zipPath, string? password = null, int level = 6)
    {
        if (!filesOrFolders.All(Path.Exists))
            return false;

        using var output = new ZipOutputStream(File.Create(zipPath)) { Password = password };
        output.SetLevel(level);
        foreach (var path in filesOrFolders)
            Pack(output, path, "");
        return true;
    }

    /// <summary>A folder's own name, with "/" behind it; "" if there is no such folder.</summary>
    public static string GetDirName(string path) => Directory.Exists(path) ? Path.GetFileName(path.TrimEnd('/', '\\')) + "/" : "";

    private static void Pack(ZipOutputStream output, string path, string folder)
    {
        var name = folder + Path.GetFileName(path.TrimEnd('/', '\\'));
        if (Directory.Exists(path))
        {
            foreach (var inner in Directory.EnumerateFileSystemEntries(path).Order(StringComparer.Ordinal))
                Pack(output, inner, name + "/");
            return;
        }

        output.PutNextEntry(new ZipEntry(name));
        using var file = File.OpenRead(path);
        file.CopyTo(output);
        output.CloseEntry();
    }

    /// <summary>Writes an entry into its file, which is replaced when all of it is there, and only then.</summary>
    private static void Unpack(ZipInputStream input, ZipEntry entry, string folder, ref long room)
    {
        var path = FileUtils.PathInside(folder, entry.Name) ?? throw new InvalidDataException($"\"{entry.Name}\" leads out of the folder.");
        if (entry.IsDirectory)
        {
            Directory.CreateDirectory(path);
            return;
        }

        var left = room;
        SafeFile.Write(path, file => Copy(input, file, ref left));
        room = left;
    }

    private static void Copy(ZipInputStream input, FileStream file, ref long room)
    {
        var piece = new byte[1 << 16];
        for (int count; (count = input.Read(piece, 0, piece.Length)) > 0; file.Write(piece, 0, count))
            if ((room -= count) < 0)
                throw new InvalidDataException("The archive holds more than it can.");
    }
}
