using System.Diagnostics;
using System.Text;
using Engine;

namespace War.Base;

/// <summary>Lines for the log, and small work on texts. The first argument of the printing methods isn't printed.</summary>
public static class StringEx
{
    /// <summary>The number and the time of the frame, for threads that can't ask the engine. Set in every frame.</summary>
    public static int frameCount { get => Now.FrameCount; set => Now.FrameCount = value; }
    public static float secondsSinceStart { get => Now.SecondsSinceStart; set => Now.SecondsSinceStart = value; }

    private static double SecondsSinceFirstPrint => Now.SinceFirstPrint.Value.Elapsed.TotalSeconds;

    public static void print(object? ob, params object?[]? args) => Log.Info($"{Time.Now}:{Join(args)}");

    /// <summary>Prints from any thread, in the next frame.</summary>
    public static void printA(object? ob, params object?[]? args) => MainThread.Post(() => print(ob, args));

    public static void PrintError(object? ob, params object?[]? args) => Log.Error($"{SecondsSinceFirstPrint}:{Join(args)}");

    public static void PrintThread(object? ob, params object?[]? args) => Log.Info($"{SecondsSinceFirstPrint}:{Join(args)}");

    /// <summary>Prints only where the game is developed.</summary>
    public static void PrintEditor(object? ob, params object?[]? args)
    {
        if (LogDebug.Instance.isEditor)
            PrintError(ob, args);
    }

    public static string? Format(string? format, params object?[]? args) =>
        format == null || args == null ? format : string.Format(format, args);

    public static bool IsNullOrWhiteSpace(string? str) => string.IsNullOrWhiteSpace(str);

    /// <summary>The number that a text holds, or 0.</summary>
    public static int ToInt(string? str) => int.TryParse(str, out var number) ? number : 0;

    public static string? Append(string? str, string? first) => string.IsNullOrEmpty(first) ? str : str + first;

    public static string Append(string? str, string? first, string? second) => str + first + second;

    public static bool CEndsWith(string? str, string? value) =>
        !string.IsNullOrEmpty(str) && !string.IsNullOrEmpty(value) && str.EndsWith(value, StringComparison.Ordinal);

    public static bool IsUTFBOM(byte[]? ss) => ss is [0xEF, 0xBB, 0xBF, ..];

    /// <summary>Whether the bytes can be UTF-8; a letter cut off at the end is an error.</summary>
    public static bool IsUTF8Bytes(byte[] data)
    {
        for (var i = 0; i < data.Length; i++)
        {
            var length = byte.LeadingZeroCount((byte)~data[i]); // the ones in front
            if (length == 0)
                continue;
            if (length is 1 or > 6)
                return false;

            for (; length > 1; length--)
            {
                if (++i == data.Length)
                    throw new FormatException("非预期的byte格式");
                if (data[i] >> 6 != 0b10)
                    return false;
            }
        }

        return true;
    }

    public static Encoding? GetEncode(byte[] ss) => IsUTF8Bytes(ss) ? Encoding.UTF8 : ss switch
    {
        [0xFE, 0xFF, 0x00, ..] => Encoding.BigEndianUnicode,
        [0xFF, 0xFE, 0x41, ..] => Encoding.Unicode,
        [0xEF, 0xBB, 0xBF, ..] => Encoding.UTF8,
        _ => null,
    };

    private static string Join(object?[]? args) => string.Join('\t', (args ?? [null]).Select(static arg => arg ?? "null"));

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public int FrameCount;
        public float SecondsSinceStart;
        public readonly Lazy<Stopwatch> SinceFirstPrint = new(Stopwatch.StartNew);
    }
}
