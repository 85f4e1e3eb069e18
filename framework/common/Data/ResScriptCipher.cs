using System.Buffers.Binary;
using System.Globalization;

namespace War.Common;

/// <summary>The scrambled form of resource scripts: a head, then words that each hide behind the one before.</summary>
internal static class ResScriptCipher
{
    private const uint Magic = 0xC9B2F1BA;
    private const uint Version = 1;
    private const int HeadLength = 29;
    private const int TextLengthAt = 25;

    private static readonly uint key = uint.Parse(BuildSettings.Get("DescriptionKey"), NumberStyles.HexNumber, CultureInfo.InvariantCulture);

    /// <returns>Null for a damaged file; a plain file as it is.</returns>
    public static byte[]? Decrypt(byte[] file)
    {
        if (file.Length < HeadLength || Word(file, 0) != Magic || Word(file, 4) != Version)
            return file;

        var words = file.AsSpan(HeadLength);
        var length = Word(file, TextLengthAt);
        if (words.Length % 4 != 0 || length > words.Length)
            return null;

        var text = new byte[words.Length];
        for (var i = 0; i < text.Length; i += 4)
            BinaryPrimitives.WriteUInt32LittleEndian(text.AsSpan(i), Word(words, i) ^ (i == 0 ? key : Word(words, i - 4)));
        return text[..(int)length];
    }

    public static byte[] Encrypt(byte[] text)
    {
        var file = new byte[HeadLength + (text.Length + 3) / 4 * 4];
        BinaryPrimitives.WriteUInt32LittleEndian(file, Magic);
        BinaryPrimitives.WriteUInt32LittleEndian(file.AsSpan(4), Version);
        file[8] = 1; // bytes in a character
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(TextLengthAt), text.Length);

        var words = file.AsSpan(HeadLength);
        text.CopyTo(words);
        for (var i = 0; i < words.Length; i += 4)
            BinaryPrimitives.WriteUInt32LittleEndian(words[i..], Word(words, i) ^ (i == 0 ? key : Word(words, i - 4)));
        return file;
    }

    private static uint Word(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt32LittleEndian(bytes[at..]);
}
