using System.Text;
using Engine;
using ICSharpCode.SharpZipLib.Zip;
using ICSharpCode.SharpZipLib.Zip.Compression.Streams;
using War.Common;

namespace War.Script;

// ZIP archives. What is unpacked or packed lies below the folder that was named, whatever the entries are called.
public partial class Utility
{
    private const int PieceLength = 4096;
    private const int Utf8CodePage = 65001;
    private const int UsualFileMode = 0x81A4; // a file that all may read and its owner may write

    /// <summary>How the names of entries are read that aren't marked as UTF-8.</summary>
    public static void SetZipDefaultCodePage(int codePage)
    {
        Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);
#pragma warning disable CS0618 // it could be told to each reader instead, but others make theirs without
        ZipStrings.CodePage = codePage;
#pragma warning restore CS0618
    }

    /// <summary>Unpacks all entries below a folder.</summary>
    /// <param name="zipedFilePath">Isn't used.</param>
    /// <returns>False, and an error in the log, if the archive is damaged or an entry leads out of the folder.</returns>
    public static bool DecompressFile(ZipInputStream zipInputStream, string zipedFilePath, string saveDirectoryPath)
    {
        try
        {
            var limit = new UnpackLimit();
            while (zipInputStream.GetNextEntry() is { } entry)
            {
                if (!Unpack(entry, zipInputStream, saveDirectoryPath, limit))
                    return false;
            }

            return true;
        }
        catch (Exception error) // the library throws all kinds of them
        {
            Log.Error("DecompressFile Exception:" + error.Message);
            return false;
        }
    }

    /// <summary>Unpacks an archive beside the frame.</summary>
    /// <param name="callback">Gets "true" or "false".</param>
    public static void DecompressFileAsync(string zipedFilePath, string saveDirectoryPath, Action<string>? callback, string? password) =>
        _ = UnpackBesideFrame(zipedFilePath, saveDirectoryPath, callback, password);

    /// <inheritdoc cref="DecompressFileAsync"/>
    public static void DecompressFileRealAsync(string zipedFilePath, string saveDirectoryPath, Action<string>? callback, string? password)
    {
        _ = UnpackBesideFrame(zipedFilePath, saveDirectoryPath, callback, password);
        Log.Warning("====DecompressFileAsync 开始回调");
    }

    /// <summary>Unpacks an archive with bundles beside the frame.</summary>
    /// <param name="callback">Gets "true" or "false", and the address.</param>
    /// <param name="updateNewCaching">Whether those bundles that the server's list has join the downloaded ones.</param>
    /// <param name="deleteZipFile">Whether the archive is deleted afterwards, if all went well; the folder likewise.</param>
    public static void DecompressFileAndUpdateNewCachingAsync(
        string zipedFilePath, string saveDirectoryPath, Action<string, string>? callback, string url, bool updateNewCaching, bool deleteZipFile, bool deleteSaveDirPath, string? password) =>
        _ = UnpackBundles(zipedFilePath, saveDirectoryPath, callback, url, updateNewCaching, deleteZipFile, deleteSaveDirPath, password);

    /// <summary>Packs files, by their paths below a folder. Those that are missing are left out.</summary>
    /// <param name="zipLevel">From 0 for none to 9 for the best compression.</param>
    /// <param name="share">What others may do meanwhile with the files.</param>
    public static void CreateZip(string outPathName, string? password, string rootDirPath, string[] fileList, int zipLevel, FileAccess access, FileShare share)
    {
        using var zip = BeginZip(outPathName, password, zipLevel);
        var buffer = new byte[PieceLength];
        foreach (var file in fileList)
            CompressFile(rootDirPath, zip, buffer, file, access, share);
    }

    /// <summary>Packs a whole folder.</summary>
    public static void CreateZip(string outPathName, string? password, string folderName, int zipLevel, FileAccess access, FileShare share)
    {
        using var zip = BeginZip(outPathName, password, zipLevel);
        CompressFolder(folderName, zip, folderName.Length + (folderName.EndsWith('\\') || folderName.EndsWith('/') ? 0 : 1), access, share);
    }

    public static void CompressFile(string rootDirPath, ZipOutputStream zipStream, byte[] buffer, string filePath, FileAccess access, FileShare share)
    {
        var source = PathBelow(rootDirPath, filePath);
        if (File.Exists(source))
            Pack(zipStream, buffer, source, filePath, access, share);
    }

    /// <param name="folderOffset">How many characters of each path don't belong to the entry's name.</param>
    public static void CompressFolder(string path, ZipOutputStream zipStream, int folderOffset, FileAccess access, FileShare share)
    {
        var buffer = new byte[PieceLength];
        foreach (var file in Directory.GetFiles(path))
            Pack(zipStream, buffer, file, file[folderOffset..], access, share);
        foreach (var folder in Directory.GetDirectories(path))
            if (new DirectoryInfo(folder).LinkTarget == null) // a link may lead back here
                CompressFolder(folder, zipStream, folderOffset, FileAccess.Read, FileShare.ReadWrite);
    }

    private static async Task UnpackBesideFrame(string archive, string folder, Action<string>? callback, string? password)
    {
        var isDone = await Worker.Run(() => Unpack(archive, folder, password));
        Guarded.Call(callback, TextOf(isDone));
    }

    private static async Task UnpackBundles(
        string archive, string folder, Action<string, string>? callback, string url, bool keepsBundles, bool deletesArchive, bool deletesFolder, string? password)
    {
        var isDone = await Worker.Run(() => Unpack(archive, folder, password));
        if (isDone && keepsBundles)
            await KeepBundles(folder);

        Guarded.Call(() => callback?.Invoke(TextOf(isDone), url));
        if (!isDone)
            return;

        if (deletesArchive)
            await Worker.Run(() => Try(() => File.Delete(archive), "deleteZipFile"));
        if (deletesFolder && Directory.Exists(folder))
            await Worker.Run(() => Try(() => Directory.Delete(folder, recursive: true), "deleteSaveDirPath"));
    }

    private static string TextOf(bool isDone) => isDone ? "true" : "false";

    private static bool Unpack(string archive, string folder, string? password)
    {
        if (!File.Exists(archive) || string.IsNullOrEmpty(folder))
            return false;

        var isDone = false;
        Try(() =>
        {
            SetZipDefaultCodePage(Utf8CodePage);
            // Its table at the end also has the sizes of what was packed without knowing them.
            using var zip = new ZipFile(archive) { Password = string.IsNullOrEmpty(password) ? null : password };
            var limit = new UnpackLimit();
            isDone = zip.Cast<ZipEntry>().All(entry => Unpack(entry, zip.GetInputStream(entry), folder, limit));
        }, "DecompressFile");
        return isDone;
    }

    /// <summary>Writes an entry into its file, which is replaced when all of it is there, and only then.</summary>
    private static bool Unpack(ZipEntry entry, Stream content, string folder, UnpackLimit limit)
    {
        var name = entry.Name.Replace('\\', '/');
        if (name.EndsWith('/'))
        {
            Log.Warning("decompressPath fileName is empty:" + name);
            return true;
        }

        var path = PathBelow(folder, name);
        try
        {
            SafeFile.Write(path, file => Copy(entry, content, file, limit));
            return true;
        }
        catch (Exception error)
        {
            Log.Error("DecompressFile read Exception:" + error.Message);
            return false;
        }
    }

    private static void Copy(ZipEntry entry, Stream content, FileStream file, UnpackLimit limit)
    {
        var (buffer, sum, length) = (new byte[PieceLength], 0u, 0L);
        for (int count; (count = content.Read(buffer)) > 0; sum = Crc32.Of(buffer.AsSpan(0, count), sum))
        {
            limit.Check(length += count, PackedLength(), entry.Size);
            file.Write(buffer, 0, count);
        }

        limit.Add(length, PackedLength());
        if (entry.HasCrc && entry.Crc != sum)
            throw new InvalidDataException(entry.Name + " is damaged.");

        long PackedLength() => entry.CompressedSize >= 0 || content is not InflaterInputStream stream ? entry.CompressedSize : UnpackLimit.PackedBefore(stream);
    }

    private static ZipOutputStream BeginZip(string path, string? password, int level)
    {
        SetZipDefaultCodePage(Utf8CodePage);
        var zip = new ZipOutputStream(File.Create(path)) { Password = password };
        zip.SetLevel(level);
        return zip;
    }

    private static void Pack(ZipOutputStream zip, byte[] buffer, string source, string name, FileAccess access, FileShare share)
    {
        using var file = new FileStream(source, FileMode.Open, access, share);
        var left = file.Length; // a log may grow meanwhile
        zip.PutNextEntry(new ZipEntry(ZipEntry.CleanName(name))
        {
            DateTime = File.GetLastWriteTime(source),
            Size = left,
            IsUnicodeText = true,
            HostSystem = (int)HostSystemID.Unix, // for any other, unzip takes no notice of the line above
            ExternalFileAttributes = UsualFileMode << 16,
        });
        for (int count; left > 0 && (count = file.Read(buffer, 0, (int)Math.Min(buffer.Length, left))) > 0; left -= count)
            zip.Write(buffer, 0, count);
        zip.CloseEntry();
    }

    /// <summary>The path of a file below a folder. A name that leads out of it is an error.</summary>
    internal static string PathBelow(string folder, string name)
    {
        var root = Path.GetFullPath(folder + Path.DirectorySeparatorChar);
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) ? path : throw new IOException($"\"{name}\" leads out of {folder}.");
    }

    private static void Try(Action work, string name)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            Log.Error($"{name} Error:{error}");
        }
    }
}
