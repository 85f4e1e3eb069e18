using System.Text;
using Engine;
using War.Common;

namespace War.Base;

/// <summary>Files with lists and bundles.</summary>
internal static class BundleFiles
{
    /// <summary>The text of a file or, if it can't be read, that of its backup; null if there is none.</summary>
    public static string? ReadText(string path)
    {
        const string backup = "backup";
        try
        {
            return FileEd.ReadAllText(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Read [{path}] failed! error: {error.Message}");
            return path.EndsWith(backup, StringComparison.Ordinal) ? null : ReadText(path + backup);
        }
    }

    /// <summary>Writes a file whole or, if that fails, leaves the old one.</summary>
    public static void Write(string path, byte[] content)
    {
        Log.Info("SaveFile:" + path);
        SafeFile.Write(path, content);
    }

    /// <summary>Writes a list, if it has changed.</summary>
    public static void Save(hashCheck? list, string path, Func<hashCheck, string> write)
    {
        if (list is not { isDirty: true })
            return;

        try
        {
            list.isDirty = false;
            Write(path, Encoding.UTF8.GetBytes(write(list)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, path);
        }
    }

    /// <summary>The CRC-32 of a file.</summary>
    public static uint SumOf(string path, out long length)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var piece = new byte[1 << 16];
        var sum = 0u;
        length = file.Length;
        for (int count; (count = file.Read(piece)) > 0;)
            sum = Crc32.Of(piece.AsSpan(0, count), sum);
        return sum;
    }
}
