using System.Buffers.Binary;

namespace Engine;

/// <summary>The usual CRC-32, as in ZIP and PNG files.</summary>
public static class Crc32
{
    // Table n tells what a byte does to the sum when n more bytes follow it, so that eight can be taken at once.
    private static readonly uint[][] tables = MakeTables();

    /// <param name="before">The sum of the bytes before these, if they come in several pieces.</param>
    public static uint Of(ReadOnlySpan<byte> bytes, uint before = 0)
    {
        var sum = ~before;
        for (; bytes.Length >= 8; bytes = bytes[8..])
        {
            var low = sum ^ BinaryPrimitives.ReadUInt32LittleEndian(bytes);
            sum = tables[7][low & 255] ^ tables[6][(low >> 8) & 255] ^ tables[5][(low >> 16) & 255] ^ tables[4][low >> 24]
                ^ tables[3][bytes[4]] ^ tables[2][bytes[5]] ^ tables[1][bytes[6]] ^ tables[0][bytes[7]];
        }

        foreach (var value in bytes)
            sum = (sum >> 8) ^ tables[0][(sum ^ value) & 255];
        return ~sum;
    }

    private static uint[][] MakeTables()
    {
        var made = new uint[8][];
        for (var n = 0; n < 8; n++)
        {
            made[n] = new uint[256];
            for (var value = 0u; value < 256; value++)
            {
                var sum = n == 0 ? value : made[n - 1][value];
                for (var bit = 0; bit < 8; bit++)
                    sum = (sum >> 1) ^ ((sum & 1) * 0xEDB88320);
                made[n][value] = sum;
            }
        }

        return made;
    }
}
