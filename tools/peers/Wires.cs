using System.Buffers.Binary;
using System.Net.WebSockets;

namespace Peers;

/// <summary>Brings whole messages from one side to the other.</summary>
internal interface IWire
{
    /// <returns>Null if the player has left.</returns>
    Task<byte[]?> Read();

    Task Write(byte[] message);
}

/// <summary>
/// Frames on a TCP connection: two bytes with the length, then a piece of a message. A piece of 16383 bytes is followed by another, if only
/// by four bytes that mean nothing. In the newer form, a piece of 16382 bytes is followed by another; one that isn't bears a byte more.
/// </summary>
internal sealed class Frames(Stream stream, bool areNew) : IWire
{
    private static readonly byte[] nothing = [0xDD, 0xBA, 0xDD, 0xBA];

    private readonly BufferedStream input = new(stream, 1 << 16);
    private readonly int most = areNew ? 16382 : 16383;

    public async Task<byte[]?> Read()
    {
        var message = new MemoryStream();
        var head = new byte[2];
        while (await input.ReadAtLeastAsync(head, 2, throwOnEndOfStream: false) == 2)
        {
            var piece = new byte[BinaryPrimitives.ReadUInt16LittleEndian(head)];
            await input.ReadExactlyAsync(piece);
            if (piece.Length == most)
            {
                message.Write(piece);
                continue;
            }

            if (areNew ? piece.Length == most + 1 : message.Length > 0 && piece.AsSpan().SequenceEqual(nothing))
                piece = piece[..^(areNew ? 1 : nothing.Length)];
            message.Write(piece);
            return message.ToArray();
        }

        return null;
    }

    public async Task Write(byte[] message)
    {
        var frames = new MemoryStream();
        var pieces = message.Chunk(most).ToList();
        if (pieces[^1].Length == most && areNew)
            pieces[^1] = [.. pieces[^1], 0];
        else if (pieces[^1].Length == most)
            pieces.Add(nothing);
        foreach (var piece in pieces)
        {
            frames.Write(BitConverter.GetBytes((ushort)piece.Length));
            frames.Write(piece);
        }

        await stream.WriteAsync(frames.ToArray());
    }
}

/// <summary>A WebSocket has messages of its own.</summary>
internal sealed class WebFrames(WebSocket socket) : IWire
{
    public async Task<byte[]?> Read()
    {
        var message = new MemoryStream();
        var buffer = new byte[1 << 16];
        while (true)
        {
            var piece = await socket.ReceiveAsync(buffer.AsMemory(), default);
            if (piece.MessageType == WebSocketMessageType.Close)
            {
                await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, default);
                return null;
            }

            message.Write(buffer, 0, piece.Count);
            if (piece.EndOfMessage)
                return message.ToArray();
        }
    }

    public async Task Write(byte[] message) => await socket.SendAsync(message, WebSocketMessageType.Binary, endOfMessage: true, default);

    public Task Close(WebSocketCloseStatus status) => socket.CloseOutputAsync(status, "", default);
}
