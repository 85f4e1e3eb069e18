namespace War.Base;

/// <summary>A message, for the events of scripts.</summary>
public sealed class SocketMessageReceived(ushort packetId, byte[] data, ushort dataSize) : EventArgs
{
    public ushort PacketID { get; } = packetId;

    public byte[] Message { get; } = data;

    /// <summary>How many of the bytes belong to it.</summary>
    public ushort Length { get; } = dataSize;
}
