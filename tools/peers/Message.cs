using System.Buffers.Binary;

namespace Peers;

/// <summary>What players and the game server tell each other. Only the server's messages bear a session, if their action is below 400.</summary>
public sealed record Message(byte From, byte To, ushort Module, uint Action, byte[] Body, uint Session = 0)
{
    private const int HeadLength = 8;

    private bool HasSession => Action < 400;

    internal static Message Read(byte[] bytes) => new(
        bytes[0],
        bytes[1],
        BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(2)),
        BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(4)),
        bytes[HeadLength..]);

    internal byte[] ToBytes()
    {
        var bytes = new byte[HeadLength + (HasSession ? 4 : 0) + Body.Length];
        bytes[0] = From;
        bytes[1] = To;
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(2), Module);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(4), Action);
        if (HasSession)
            BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(HeadLength), Session);
        Body.CopyTo(bytes.AsSpan(bytes.Length - Body.Length));
        return bytes;
    }
}
