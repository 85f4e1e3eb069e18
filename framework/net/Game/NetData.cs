using System.Buffers.Binary;
using Engine;

namespace War.Base;

/// <summary>
/// A message from or to a game server: who sends it to whom, its module, its action and what the scripts say in it. On the way
/// here, actions below 400 also bear the number of the session.
/// </summary>
public sealed class NetData
{
    public const int MAX_ACTION_MODULE_MSG = 400;
    public const int MESSAGE_HEAD_LEN = 8;
    public const int MESSAGE_LENFIELD_LEN = 2;
    public const int MAX_NET_PACKAGE_SIZE = 16384;
    public const int FLAG_COMBIN = 1;
    public const uint COMBIN_SEND_PADDING = 0xBADDBADD;
    public const int COMBIN_SEND_PADDING_LEN = 4;
    public const int ACTIONMSG_UID_LEN = 4;

    /// <summary>The longest message that is taken from a server, and what may wait to be sent.</summary>
    internal const int MostBytes = 16 << 20;

    public byte m_srcEndPoint;
    public byte m_dstEndPoint;
    public ushort m_keyModule;
    public uint m_keyAction;
    public uint m_sid;
    public uint m_nClassID;

    /// <summary>The whole message if it is to be sent; of a received one, what follows the head.</summary>
    public QueueNode<ByteData>? Data { get; set; }

    internal ReadOnlySpan<byte> Bytes => Data?.item is { } bytes ? bytes.data.AsSpan(0, bytes.nLen) : default;

    /// <summary>Writes the lowest bytes of a number, the lowest first.</summary>
    public static byte[] Push(ushort value, int count, ref int destIndex, byte[] dest) => Push((uint)value, count, ref destIndex, dest);

    /// <inheritdoc cref="Push(ushort, int, ref int, byte[])"/>
    public static byte[] Push(uint value, int count, ref int destIndex, byte[] dest)
    {
        for (; count > 0; count--, value >>= 8)
            dest[destIndex++] = (byte)value;
        return dest;
    }

    public void BuildMessage(byte srcEndPoint, byte dstEndPoint, ushort keyModule, uint keyAction, byte[] messageBuffer)
    {
        (m_srcEndPoint, m_dstEndPoint, m_keyModule, m_keyAction, m_sid) = (srcEndPoint, dstEndPoint, keyModule, keyAction, 0);

        Data ??= new QueueNode<ByteData>();
        var bytes = Data.item ??= new ByteData();
        bytes.nLen = MESSAGE_HEAD_LEN + messageBuffer.Length;
        if (bytes.data.Length < bytes.nLen)
            bytes.data = new byte[bytes.nLen];

        bytes.data[0] = srcEndPoint;
        bytes.data[1] = dstEndPoint;
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.data.AsSpan(2), keyModule);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.data.AsSpan(4), keyAction);
        messageBuffer.CopyTo(bytes.data, MESSAGE_HEAD_LEN);
    }

    /// <summary>Reads a message from a server.</summary>
    /// <exception cref="InvalidDataException">It is shorter than its head.</exception>
    public void ParseData(byte[] data, int len, int offset, IMemPool pool)
    {
        var message = data.AsSpan(offset, len);
        if (len < MESSAGE_HEAD_LEN)
            throw new InvalidDataException($"A message has {len} bytes, but its head alone has {MESSAGE_HEAD_LEN}.");

        m_srcEndPoint = message[0];
        m_dstEndPoint = message[1];
        m_keyModule = BinaryPrimitives.ReadUInt16LittleEndian(message[2..]);
        m_keyAction = BinaryPrimitives.ReadUInt32LittleEndian(message[4..]);
        m_sid = 0;
        message = message[MESSAGE_HEAD_LEN..];
        if (m_keyAction < MAX_ACTION_MODULE_MSG)
        {
            if (message.Length >= ACTIONMSG_UID_LEN)
            {
                m_sid = BinaryPrimitives.ReadUInt32LittleEndian(message);
                message = message[ACTIONMSG_UID_LEN..];
            }
            else
            {
                WarnOfAction("the session is missing");
            }
        }

        if (Data?.item is not { } bytes || bytes.data.Length < message.Length)
        {
            if (Data != null)
                pool.Recycle(Data);
            Data = pool.Aloc(message.Length);
            bytes = Data.item!;
        }

        message.CopyTo(bytes.data);
        bytes.nLen = message.Length;
    }

    /// <summary>Done with: the record keeps its buffer for the next message, unless it is a large one.</summary>
    public void Release(IMemPool pool)
    {
        if (Data?.item is { data.Length: > MAX_NET_PACKAGE_SIZE })
            Data = null;
    }

    public void SetClassID(uint id) => m_nClassID = id;

    public uint GetClassID() => m_nClassID;

    internal void WarnOfAction(string trouble) =>
        Log.Warning($"协议进行Action类型解析失败: {trouble}。将当作普通协议处理。Module={m_keyModule}, ID={m_keyAction}");
}
