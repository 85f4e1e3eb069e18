using System.Buffers.Binary;
using System.Text;

namespace War.Common;

/// <summary>Reads numbers and texts from one area of a table file, and never beyond it.</summary>
internal sealed class CStreamReader(ArraySegment<byte> area, bool isLittleEndian, Encoding encoding)
{
    private int position;

    public void SetPosition(uint place)
    {
        if (place > area.Count)
            throw new DataSetException("已达数据流尾");
        position = (int)place;
    }

    /// <summary>The next part of this area, as one of its own.</summary>
    public CStreamReader ReadArea(long length)
    {
        AssertRemainBytes(length);
        position += (int)length;
        return new(area.Slice(position - (int)length, (int)length), isLittleEndian, encoding);
    }

    public CStreamReader ReadRest() => ReadArea(area.Count - position);

    public void AssertRemainBytes(long length)
    {
        if (length > area.Count - position)
            throw new DataSetException("已达数据流尾");
    }

    public byte ReadUINT8() => Take(1)[0];

    public ushort ReadUINT16() => isLittleEndian ? BinaryPrimitives.ReadUInt16LittleEndian(Take(2)) : BinaryPrimitives.ReadUInt16BigEndian(Take(2));

    public uint ReadUINT32() => isLittleEndian ? BinaryPrimitives.ReadUInt32LittleEndian(Take(4)) : BinaryPrimitives.ReadUInt32BigEndian(Take(4));

    public ulong ReadUINT64() => isLittleEndian ? BinaryPrimitives.ReadUInt64LittleEndian(Take(8)) : BinaryPrimitives.ReadUInt64BigEndian(Take(8));

    /// <summary>A text that ends with a zero.</summary>
    public string ReadSTRING()
    {
        try
        {
            return encoding.GetString(TakeText());
        }
        catch (DecoderFallbackException)
        {
            throw new DataSetException("字符编码转换错误");
        }
    }

    /// <summary>Leaves out a text in a place for that many bytes. One that fills it goes on to the next zero.</summary>
    public void SkipSTRING(int capacity)
    {
        AssertRemainBytes(capacity);
        if (area[position + capacity - 1] == 0)
            position += capacity;
        else
            TakeText();
    }

    private ReadOnlySpan<byte> TakeText()
    {
        var length = area.AsSpan(position).IndexOf((byte)0);
        if (length < 0)
            throw new DataSetException("字符串读取错误, 流数据中未发现结束符");
        return Take(length + 1)[..length];
    }

    private ReadOnlySpan<byte> Take(int length)
    {
        AssertRemainBytes(length);
        position += length;
        return area.AsSpan(position - length, length);
    }
}
