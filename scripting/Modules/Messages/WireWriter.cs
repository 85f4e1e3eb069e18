using System.Buffers.Binary;

namespace Scripting;

/// <summary>Writes the parts of an encoded message.</summary>
internal sealed class WireWriter
{
    private byte[] bytes = new byte[1024];

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, Length);

    public void Clear() => Length = 0;

    public void WriteTag(int number, WireType type) => WriteVarint(((ulong)number << 3) | (uint)type);

    public void WriteVarint(ulong value)
    {
        for (; value > 127; value >>= 7)
            Reserve(1)[0] = (byte)(value | 128);
        Reserve(1)[0] = (byte)value;
    }

    public void WriteFixed32(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Reserve(4), value);

    public void WriteFixed64(ulong value) => BinaryPrimitives.WriteUInt64LittleEndian(Reserve(8), value);

    public void WriteBytes(ReadOnlySpan<byte> value)
    {
        WriteVarint((ulong)value.Length);
        value.CopyTo(Reserve(value.Length));
    }

    /// <summary>Puts the length of what has been written since a place in front of it.</summary>
    public void InsertLength(int start)
    {
        var length = Length - start;
        WriteVarint((ulong)length);
        var prefix = Length - start - length;
        Span<byte> digits = stackalloc byte[prefix];
        bytes.AsSpan(start + length, prefix).CopyTo(digits);
        bytes.AsSpan(start, length).CopyTo(bytes.AsSpan(start + prefix));
        digits.CopyTo(bytes.AsSpan(start));
    }

    private Span<byte> Reserve(int count)
    {
        if (Length + count > bytes.Length)
            Array.Resize(ref bytes, Math.Max(bytes.Length * 2, Length + count));
        Length += count;
        return bytes.AsSpan(Length - count, count);
    }
}
