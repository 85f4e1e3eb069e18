using System.Buffers;
using System.Buffers.Binary;
using War.Base;
using War.Common;

namespace War.Script;

// Battle records, as they are sent and kept.
public partial class Utility
{
    public const int MAX_BUFF_SIZE = 16 << 20;

    private const int UnsizedBuffer = 8 << 20;

    private static ReadOnlySpan<byte> BattleMark => "BATREC"u8;

    /// <summary>The mark, the length in four bytes with the lowest first, and the compressed record.</summary>
    public static byte[] CompressBattle(byte[] src)
    {
        var packed = Lzo.Compress(src);
        var record = new byte[BattleMark.Length + sizeof(uint) + packed.Length];
        BattleMark.CopyTo(record);
        BinaryPrimitives.WriteUInt32LittleEndian(record.AsSpan(BattleMark.Length), (uint)src.Length);
        packed.CopyTo(record, BattleMark.Length + sizeof(uint));
        return record;
    }

    /// <summary>Four bytes as a number, the highest first.</summary>
    public static uint ReadUint(byte[] data, int start) => BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(start));

    /// <summary>Unpacks a record of the server. A damaged one gives no bytes, and one that claims to be too long is returned as it is.</summary>
    /// <param name="src_peek">Where the compressed bytes begin. The length stands before them, the other way round than here.</param>
    public static byte[] DecompressBattle(byte[] src, int src_peek)
    {
        var length = ReadUint(src, src_peek - sizeof(uint));
        if (length > MAX_BUFF_SIZE)
        {
            SceneObjectPool.PrintError($"DecompressBattle:ulength={length} too long check");
            return src;
        }

        var plain = Unpack(src.AsSpan(src_peek), (int)length);
        if (plain.Length != length)
            SceneObjectPool.PrintError($"DecompressBattle:ulength={length},mate_k={plain.Length}");
        return plain;
    }

    /// <summary>Unpacks a record without a head, of at most 8 MB.</summary>
    public static byte[] DecompressBattle2(byte[] src) => Unpack(src, UnsizedBuffer);

    private static byte[] Unpack(ReadOnlySpan<byte> packed, int mostBytes)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(mostBytes);
        try
        {
            return buffer[..Lzo.Decompress(packed, buffer.AsSpan(0, mostBytes))];
        }
        catch (InvalidDataException error)
        {
            SceneObjectPool.PrintError(error.ToString());
            return [];
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }
}
