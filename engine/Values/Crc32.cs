using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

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
        if (Pclmulqdq.IsSupported && bytes.Length >= 128)
            sum = Fold(ref bytes, sum);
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

    /// <summary>
    /// Takes 64 bytes at once: what lies in front is multiplied by the remainder of as many powers, without carry, and added
    /// to what follows. The last 16 bytes then stand for all, and have their sum.
    /// </summary>
    private static uint Fold(ref ReadOnlySpan<byte> bytes, uint sum)
    {
        var blocks = MemoryMarshal.Cast<byte, Vector128<ulong>>(bytes);
        var over64 = Vector128.Create(0x1_5444_2BD4UL, 0x1_C6E4_1596UL);
        var over16 = Vector128.Create(0x1_7519_97D0UL, 0x0_CCAA_009EUL);
        var (a, b, c, d) = (blocks[0] ^ Vector128.Create(sum, 0UL), blocks[1], blocks[2], blocks[3]);
        var i = 4;
        for (; i + 4 <= blocks.Length; i += 4)
        {
            a = Shift(a, over64) ^ blocks[i];
            b = Shift(b, over64) ^ blocks[i + 1];
            c = Shift(c, over64) ^ blocks[i + 2];
            d = Shift(d, over64) ^ blocks[i + 3];
        }

        a = Shift(Shift(Shift(a, over16) ^ b, over16) ^ c, over16) ^ d;
        bytes = bytes[(i * 16)..];
        return ~Of(MemoryMarshal.AsBytes(new ReadOnlySpan<Vector128<ulong>>(ref a)), ~0u);

        static Vector128<ulong> Shift(Vector128<ulong> value, Vector128<ulong> powers) =>
            Pclmulqdq.CarrylessMultiply(value, powers, 0x00) ^ Pclmulqdq.CarrylessMultiply(value, powers, 0x11);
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
