using System.Text;
using Engine;

namespace War.Common;

/// <summary>Reads files, those of the package too.</summary>
public static class FileEd
{
    public const uint MIN_BUFF_SIZE = 1 << 20;

    /// <summary>The bytes of a file, or null if it can't be read.</summary>
    /// <param name="path">A whole path, or one inside the package.</param>
    public static byte[]? LoadBytes(string? path)
    {
        try
        {
            var file = Path.Combine(Folders.Package, path!);
            return File.Exists(file) ? File.ReadAllBytes(file) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error("LoadBytes error:" + error.Message);
            return null;
        }
    }

    /// <summary>Reads a table of lines "name backwards|name in the package".</summary>
    public static ABPathKey? GetABPathKey(string path)
    {
        if (LoadBytes(path) is not { } bytes)
        {
            Log.Info("ABPathKey Android No GetABPathKey Null");
            return null;
        }

        if (bytes.Length == 0)
        {
            Log.Info("ABPathKey Android No GetABPathKey (bytes.Length");
            return null;
        }

        var table = new ABPathKey();
        var known = new HashSet<string>();
        foreach (var line in Encoding.UTF8.GetString(bytes).Split(["\r\n", "\n"], StringSplitOptions.RemoveEmptyEntries))
        {
            if (line.Split('|') is not [var key, var value])
                continue;

            if (!known.Add(key))
            {
                Log.Error($"ABPathKey rk:\"{key}\" stands there twice.");
                return null;
            }

            table.keys.Add(new ABPathKey.KeyValuePair { key = key, value = value });
        }

        Log.Info("ABPathKey rk: lines: success");
        return table;
    }

    /// <summary>The bytes of a file, or null if there is none.</summary>
    /// <param name="size">How many of them belong to the file: the array may be longer.</param>
    public static byte[]? ReadAllBytes(string path, out int size)
    {
        size = 0;
        if (!File.Exists(path))
            return null;

        using var file = File.OpenRead(path);
        size = checked((int)file.Length);
        var bytes = GetBytes(size);
        file.ReadExactly(bytes, 0, size);
        return bytes;
    }

    public static string? ReadAllText(string path) =>
        ReadAllBytes(path, out var size) is { } bytes ? Encoding.UTF8.GetString(bytes, 0, size) : null;

    /// <summary>An array of at least that size, which is the caller's alone.</summary>
    public static byte[] GetBytes(int size)
    {
        if (Now.Buffer?.Length >= size)
            return new byte[size];

        Now.Buffer = new byte[(size + MIN_BUFF_SIZE - 1) / MIN_BUFF_SIZE * MIN_BUFF_SIZE];
        Log.Info("fileBuff size:" + Now.Buffer.Length);
        return Now.Buffer;
    }

    /// <summary>Scrambles the bytes in place: each becomes the sum, without carry, of the key's first byte and all bytes so far.</summary>
    public static byte[] Encryptor(byte[] bs, string key, string iv) => Scramble(bs, key);

    /// <summary>The same as <see cref="Encryptor"/>, not its reverse.</summary>
    public static byte[] Decryptor(byte[] bs, string key, string iv) => Scramble(bs, key);

    public static void Print(string s) => Log.Info(s);

    /// <summary>Names from outside become paths below some folder; they must never lead out of it.</summary>
    internal static bool StaysBelow(string? name) =>
        !string.IsNullOrEmpty(name)
        && name.AsSpan().IndexOfAny('\\', ':', '\0') < 0
        && !Array.Exists(name.Split('/'), static part => part is "" or "." or "..");

    private static byte[] Scramble(byte[] bs, string key)
    {
        if (bs.Length == 0)
            return bs;

        var sum = Encoding.UTF8.GetBytes(key)[0];
        for (var i = 0; i < bs.Length; i++)
            bs[i] = sum ^= bs[i];
        return bs;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public byte[]? Buffer; }
}
