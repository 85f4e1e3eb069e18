using System.Buffers.Binary;
using System.Text;
using Engine;
using K4os.Compression.LZ4;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Network.RPC;

public static class Protocal
{
    public const int CONNECT = 101;
    public const int EXCEPTION = 102;
    public const int DISCONNECT = 103;
}

/// <summary>Bits that tell what a message's body is.</summary>
public static class ProtocalType
{
    public const byte JSON = 1;
    public const byte PROTOBUF = 2;
    public const byte LZ4 = 4;
}

/// <summary>A message on a socket: seven bytes that describe it, then its body, which is compressed if it is long.</summary>
public sealed class RPCData
{
    public const int HeadFixSize = 7;
    public const int LZ4MinSize = 1024;

    private const int LengthSize = 4; // before a compressed body: how long it is unpacked
    private const int LongestBody = 16 << 20;

    private readonly byte[] head = new byte[HeadFixSize];
    private int headCount;
    private int bodyCount;

    public ushort Cmd { get; private set; }

    public byte MsgType { get; private set; } = ProtocalType.JSON;

    public int HeadSize => HeadFixSize;

    /// <summary>As it is sent.</summary>
    public int BodySize { get; private set; }

    public bool IsHeaderFinished => headCount == HeadFixSize;

    public bool IsBodyFinished { get; private set; }

    /// <summary>The whole message, if it is to be sent; of a received one the body, unpacked.</summary>
    public byte[] FullData { get; private set; } = [];

    /// <summary>A new message.</summary>
    public static RPCData Create() => new();

    /// <summary>For those who are done with a message. None is kept for others.</summary>
    public static void Recycle(RPCData? message)
    {
    }

    public void SetData(ushort cmd, string json) => SetData(cmd, Encoding.UTF8.GetBytes(json));

    /// <param name="size">How many of the bytes are the body.</param>
    public void SetData(ushort cmd, byte[] bytes, int size) => SetData(cmd, bytes.AsSpan(0, Math.Max(size, 0)));

    /// <summary>Makes a message to be sent.</summary>
    public void SetData(ushort cmd, ReadOnlySpan<byte> bytes)
    {
        var isLong = bytes.Length > LZ4MinSize;
        var body = isLong ? Pack(bytes) : bytes.ToArray();
        if (body.Length > ushort.MaxValue)
            throw new ArgumentException($"A message has room for {ushort.MaxValue} bytes, and this one would need {body.Length}. Send it in parts.");

        (Cmd, BodySize, MsgType) = (cmd, body.Length, isLong ? (byte)(ProtocalType.JSON | ProtocalType.LZ4) : ProtocalType.JSON);
        FullData = new byte[HeadFixSize + body.Length];
        BinaryPrimitives.WriteUInt16BigEndian(FullData, ++Statics<State>.Now.Requests);
        FullData[2] = MsgType;
        BinaryPrimitives.WriteUInt16BigEndian(FullData.AsSpan(3), (ushort)body.Length);
        BinaryPrimitives.WriteUInt16BigEndian(FullData.AsSpan(5), cmd);
        body.CopyTo(FullData, HeadFixSize);
    }

    /// <summary>Takes bytes that have been received, as many as the head still lacks.</summary>
    /// <returns>How many it took.</returns>
    public int AppendHeaderData(byte[] bytes, int offset, int size)
    {
        var taken = bytes.AsSpan(offset, Math.Min(size, HeadFixSize - headCount));
        taken.CopyTo(head.AsSpan(headCount));
        headCount += taken.Length;
        if (IsHeaderFinished && taken.Length > 0)
        {
            MsgType = head[2];
            BodySize = BinaryPrimitives.ReadUInt16BigEndian(head.AsSpan(3));
            Cmd = BinaryPrimitives.ReadUInt16BigEndian(head.AsSpan(5));
            FullData = new byte[BodySize];
        }

        return taken.Length;
    }

    /// <inheritdoc cref="AppendHeaderData"/>
    public int AppendBodyData(byte[] bytes, int offset, int size)
    {
        if (!IsHeaderFinished)
            return 0;

        var taken = bytes.AsSpan(offset, Math.Min(size, BodySize - bodyCount));
        taken.CopyTo(FullData.AsSpan(bodyCount));
        bodyCount += taken.Length;
        if (bodyCount == BodySize && !IsBodyFinished)
        {
            IsBodyFinished = true;
            if ((MsgType & ProtocalType.LZ4) != 0)
                FullData = Unpack(FullData);
        }

        return taken.Length;
    }

    /// <summary>Makes room for the next message.</summary>
    public void Reset() => (Cmd, BodySize, headCount, bodyCount, IsBodyFinished, FullData) = (0, 0, 0, 0, false, []);

    public void Close() => Reset();

    private static byte[] Pack(ReadOnlySpan<byte> bytes)
    {
        var packed = new byte[LengthSize + LZ4Codec.MaximumOutputSize(bytes.Length)];
        BinaryPrimitives.WriteInt32BigEndian(packed, bytes.Length);
        return packed[..(LengthSize + LZ4Codec.Encode(bytes, packed.AsSpan(LengthSize)))];
    }

    private static byte[] Unpack(byte[] body)
    {
        var length = body.Length < LengthSize ? -1 : BinaryPrimitives.ReadInt32BigEndian(body);
        if (length is < 0 or > LongestBody)
            throw new InvalidDataException("The message tells an impossible length.");

        var bytes = new byte[length];
        return LZ4Codec.Decode(body.AsSpan(LengthSize), bytes) == length ? bytes : throw new InvalidDataException("The message is damaged.");
    }

    [OutlivesGame]
    private sealed class State
    {
        public ushort Requests = 1;
    }
}
