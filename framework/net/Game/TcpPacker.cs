using System.Buffers.Binary;
using Engine;
using War.Common;

namespace War.Base;

/// <summary>Makes a stream of messages and the other way round.</summary>
public interface IPacker
{
    /// <summary>Whole messages that have come, the oldest first.</summary>
    ThreadQueue<ByteData> RecvQueue { get; }

    /// <summary>Writes a piece with its length in front.</summary>
    /// <returns>How many bytes that took; 0 if there wasn't room for them.</returns>
    int Pack(byte[] inData, int inOffset, int inLen, byte[] outData, int outOffset);

    /// <summary>Takes the next bytes of the stream, cut anywhere.</summary>
    /// <returns>How many messages wait.</returns>
    int Unpack(byte[] inData, int inLen, IMemPool pool);
}

/// <summary>
/// Frames on a TCP connection: two bytes with the length, then a message or a piece of one. Pieces of 16383 bytes are followed
/// by more. If the last happens to be as long, four known bytes end the message. Servers may compress a frame, which the highest bit
/// of its length tells.
/// </summary>
public class TcpPacker : IPacker
{
    internal const int BufferSize = NetData.MAX_NET_PACKAGE_SIZE + 1024;

    private const int Compressed = 0x8000;

    private static readonly byte[] end = BitConverter.GetBytes(NetData.COMBIN_SEND_PADDING);

    private QueueNode<ByteData>? received; // the beginning of a frame
    private QueueNode<ByteData>? message; // the pieces so far
    private QueueNode<ByteData>? decoded;
    private uint classId;

    public TcpPacker() => RecvQueue.Create();

    public ThreadQueue<ByteData> RecvQueue { get; } = new();

    /// <summary>Of a piece that isn't the last.</summary>
    private protected virtual int PieceLength => NetData.MAX_NET_PACKAGE_SIZE - 1;

    public void SetClassID(uint id) => classId = id;

    public uint GetClassID() => classId;

    public int Pack(byte[] inData, int inOffset, int inLen, byte[] outData, int outOffset)
    {
        if (inLen >= Compressed || outData.Length - outOffset < inLen + NetData.MESSAGE_HEAD_LEN)
            return 0;

        BinaryPrimitives.WriteUInt16LittleEndian(outData.AsSpan(outOffset), (ushort)inLen);
        inData.AsSpan(inOffset, inLen).CopyTo(outData.AsSpan(outOffset + NetData.MESSAGE_LENFIELD_LEN));
        return inLen + NetData.MESSAGE_LENFIELD_LEN;
    }

    /// <exception cref="InvalidDataException">A compressed frame is damaged or too large, or a message never ends.</exception>
    public int Unpack(byte[] inData, int inLen, IMemPool pool)
    {
        decoded ??= pool.Aloc(BufferSize);
        if (received is not { item.nLen: > 0 })
        {
            var taken = TakeFrames(inData, inLen, pool);
            if (taken < inLen)
                received = Resize(received, inData, inLen - taken, taken, pool);
            return RecvQueue.Size();
        }

        received = Resize(received, inData, inLen, 0, pool);
        var all = received.item!;
        var used = TakeFrames(all.data, all.nLen, pool);
        all.data.AsSpan(used, all.nLen - used).CopyTo(all.data);
        all.nLen -= used;
        return RecvQueue.Size();
    }

    /// <returns>Whether there are more bytes than before, as there should be.</returns>
    public bool UnpackLZO(byte[] data, int size, int offset, IMemPool pool)
    {
        decoded ??= pool.Aloc(BufferSize);
        var plain = decoded.item!;
        plain.nLen = Lzo.Decompress(data.AsSpan(offset, size), plain.data);
        if (plain.nLen >= size)
            return true;

        Log.Error($"error: packet decode size> org size:{plain.nLen}>{size}");
        return false;
    }

    /// <summary>Adds bytes to a buffer.</summary>
    /// <returns>The buffer that has them now, which may be a larger one.</returns>
    public QueueNode<ByteData> Resize(QueueNode<ByteData>? node, byte[] data, int size, int offset, IMemPool pool)
    {
        node ??= pool.Aloc(2 * size);
        var bytes = node.item!;
        if (bytes.data.Length < bytes.nLen + size)
        {
            var larger = pool.Aloc(2 * (bytes.nLen + size));
            bytes.data.AsSpan(0, bytes.nLen).CopyTo(larger.item!.data);
            larger.item.nLen = bytes.nLen;
            pool.Recycle(node);
            (node, bytes) = (larger, larger.item);
        }

        data.AsSpan(offset, size).CopyTo(bytes.data.AsSpan(bytes.nLen));
        bytes.nLen += size;
        return node;
    }

    public void Release(IMemPool pool)
    {
        foreach (var node in (ReadOnlySpan<QueueNode<ByteData>?>)[received, message, decoded])
            if (node != null)
                pool.Recycle(node);
        received = message = decoded = null;
        RecvQueue.Release();
    }

    /// <summary>Hands over a message in frames, each as a piece and its length.</summary>
    internal void Cut(byte[] data, int length, Action<byte[], int, int> send)
    {
        var at = 0;
        for (; length - at > PieceLength; at += PieceLength)
            send(data, at, PieceLength);
        if (length - at < PieceLength)
            send(data, at, length - at);
        else
            CutFullEnd(data, at, send);
    }

    /// <summary>Sends a last piece that is as long as those that are followed by more.</summary>
    private protected virtual void CutFullEnd(byte[] data, int at, Action<byte[], int, int> send)
    {
        send(data, at, PieceLength);
        send(end, 0, end.Length);
    }

    /// <summary>What the last frame has added to a message and doesn't belong to it.</summary>
    /// <param name="length">Of what the frame held.</param>
    /// <param name="body">As it came.</param>
    private protected virtual int CountPadding(int length, int messageLength, ReadOnlySpan<byte> body) =>
        length == end.Length && messageLength >= PieceLength && body.StartsWith(end) ? end.Length : 0;

    /// <returns>How many bytes that were; the rest is the beginning of a frame.</returns>
    private int TakeFrames(byte[] data, int count, IMemPool pool)
    {
        var at = 0;
        while (count - at >= NetData.MESSAGE_LENFIELD_LEN)
        {
            var field = BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(at));
            var length = field & ~Compressed;
            if (count - at - NetData.MESSAGE_LENFIELD_LEN < length)
                break;

            at += NetData.MESSAGE_LENFIELD_LEN;
            TakeFrame(data, at, length, (field & Compressed) != 0, pool);
            at += length;
        }

        return at;
    }

    private void TakeFrame(byte[] data, int at, int length, bool isCompressed, IMemPool pool)
    {
        var body = data.AsSpan(at, length);
        if (isCompressed)
        {
            if (!UnpackLZO(data, length, at, pool))
                Log.Error("error: Unpack failure ");
            (data, at, length) = (decoded!.item!.data, 0, decoded.item.nLen);
        }

        message = Resize(message, data, length, at, pool);
        var whole = message.item!;
        if (whole.nLen > NetData.MostBytes)
            throw new InvalidDataException($"A message goes on after {NetData.MostBytes} bytes.");
        if (length == PieceLength)
            return;

        whole.nLen -= CountPadding(length, whole.nLen, body);
        RecvQueue.Push(message);
        message = null;
    }
}

/// <summary>The newer frames: a piece of 16382 bytes is followed by more. If the last happens to be as long, it bears one byte more.</summary>
public sealed class TcpPackerNew : TcpPacker
{
    private protected override int PieceLength => NetData.MAX_NET_PACKAGE_SIZE - 2;

    private protected override void CutFullEnd(byte[] data, int at, Action<byte[], int, int> send)
    {
        var padded = new byte[PieceLength + 1];
        data.AsSpan(at, PieceLength).CopyTo(padded);
        send(padded, 0, padded.Length);
    }

    private protected override int CountPadding(int length, int messageLength, ReadOnlySpan<byte> body) => length == PieceLength + 1 ? 1 : 0;
}
