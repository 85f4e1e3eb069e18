using System.Buffers.Binary;
using System.Text;

namespace Framework.Tests;

/// <summary>Writes table files, sound or not.</summary>
internal sealed class TableBytes(bool isBigEndian = false)
{
    private readonly List<byte> bytes = [];

    /// <summary>A head with the lengths of one index's entries.</summary>
    public static TableBytes WithHead(uint recordLength, uint records, uint indexLength = 0, uint keyLength = 0, uint magic = 0xFFEEDDBB, bool isBigEndian = false)
    {
        var file = new TableBytes(isBigEndian).U32(magic, 0).U16(indexLength > 0 ? 1 : 0).U32(recordLength, records).Text(new string('0', 32));
        return indexLength > 0 ? file.U32(0, indexLength, keyLength) : file;
    }

    public TableBytes U8(params int[] values) => Add(values, 1, static (span, value) => span[0] = (byte)value);

    public TableBytes U16(params int[] values) => Add(values, 2, (span, value) => BinaryPrimitives.WriteInt16BigEndian(span, (short)value));

    public TableBytes U32(params uint[] values) => Add(values, 4, BinaryPrimitives.WriteUInt32BigEndian);

    public TableBytes U64(params ulong[] values) => Add(values, 8, BinaryPrimitives.WriteUInt64BigEndian);

    public TableBytes Text(string text, string encoding = "utf-8")
    {
        bytes.AddRange([.. Encoding.GetEncoding(encoding).GetBytes(text), 0]);
        return this;
    }

    public byte[] ToArray() => [.. bytes];

    private TableBytes Add<T>(T[] values, int length, Writer<T> write)
    {
        Span<byte> span = stackalloc byte[length];
        foreach (var value in values)
        {
            write(span, value);
            if (!isBigEndian)
                span.Reverse();
            bytes.AddRange(span);
        }

        return this;
    }

    private delegate void Writer<T>(Span<byte> span, T value);
}
