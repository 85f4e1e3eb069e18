using System.Buffers.Binary;

namespace Scripting;

/// <summary>Reads the parts of an encoded message, wherever it comes from.</summary>
internal ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    private ReadOnlySpan<byte> rest = bytes;

    public readonly bool IsAtEnd => rest.IsEmpty;

    public (int Number, WireType Type) ReadTag()
    {
        var tag = (uint)ReadVarint();
        return ((int)(tag >> 3), (WireType)(tag & 7));
    }

    public ulong ReadVarint()
    {
        var value = 0UL;
        for (var shift = 0; shift < 70; shift += 7)
        {
            var part = Take(1)[0];
            value |= (ulong)(part & 127) << shift;
            if (part < 128)
                return value;
        }

        throw new InvalidDataException("the message has a number that doesn't end");
    }

    public uint ReadFixed32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public ulong ReadFixed64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));

    public ReadOnlySpan<byte> ReadBytes()
    {
        var length = ReadVarint();
        return length <= int.MaxValue ? Take((int)length) : throw new InvalidDataException("the message is cut off");
    }

    public void Skip(int number, WireType type, int depth = 0)
    {
        switch (type)
        {
            case WireType.Varint:
                ReadVarint();
                break;
            case WireType.Fixed64:
                Take(8);
                break;
            case WireType.Bytes:
                ReadBytes();
                break;
            case WireType.Fixed32:
                Take(4);
                break;
            case WireType.StartGroup when depth < MessageCodec.MostDepth:
                for (var inner = ReadTag(); inner != (number, WireType.EndGroup); inner = ReadTag())
                    Skip(inner.Number, inner.Type, depth + 1);
                break;
            default:
                throw new InvalidDataException("the message is damaged");
        }
    }

    private ReadOnlySpan<byte> Take(int count)
    {
        if (count > rest.Length)
            throw new InvalidDataException("the message is cut off");

        var taken = rest[..count];
        rest = rest[count..];
        return taken;
    }
}
