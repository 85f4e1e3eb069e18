using System.Buffers.Binary;
using NVorbis;
using NVorbis.Contracts;
using IPacketProvider = NVorbis.Contracts.IPacketProvider;

namespace Engine;

/// <summary>
/// The packets of the Vorbis sound in an Ogg file, for the library that decodes them. Damaged headers would make that run or
/// grow without end, so they are found here.
/// </summary>
internal sealed class OggPackets : IPacketProvider
{
    /// <summary>The most samples of a channel in a packet.</summary>
    public const int LargestBlock = 8192;

    private const int PageHeader = 27;

    private static readonly uint[] checksums = [.. Enumerable.Range(0, 256).Select(static number =>
    {
        var sum = (uint)number << 24;
        for (var bit = 0; bit < 8; bit++)
            sum = (sum << 1) ^ ((sum >> 31) * 0x04C11DB7);
        return sum;
    })];

    private readonly List<Packet> packets = [];
    private int next;

    /// <exception cref="InvalidDataException">There is no such sound, or it is damaged.</exception>
    public OggPackets(byte[] file)
    {
        using var begun = new MemoryStream(); // a packet may go on on the next page
        int? sound = null;
        for (var rest = file.AsSpan(); rest.Length >= PageHeader && rest.StartsWith("OggS"u8);)
        {
            var segments = rest.Slice(PageHeader, Math.Min(rest[PageHeader - 1], rest.Length - PageHeader));
            var start = PageHeader + segments.Length;
            var length = start;
            foreach (var segment in segments)
                length += segment;
            if (length > rest.Length)
                break; // cut off: what is there can be heard

            var page = rest[..length];
            rest = rest[length..];
            var stream = BinaryPrimitives.ReadInt32LittleEndian(page[14..]);
            if (sound == null && page[start..].StartsWith("\x01vorbis"u8))
                sound = stream;
            if (stream != sound)
                continue;
            if (BinaryPrimitives.ReadUInt32LittleEndian(page[22..]) != FindChecksum(page))
                throw new InvalidDataException("The sound is damaged: it has another checksum.");

            Split(page[start..], segments, begun);
            End = BinaryPrimitives.ReadInt64LittleEndian(page[6..]);
            if (packets.Count > 0)
                packets[^1].GranulePosition = End;
        }

        if (packets.Count < 3 || !packets[2].Bytes.AsSpan().StartsWith("\x05vorbis"u8))
            throw new InvalidDataException("This Ogg file has no Vorbis sound in it.");

        packets[^1].IsEndOfStream = true;
        packets[^1].GranulePosition = null; // the library would cut the end off, and run for ever if that is longer than the packet
        CheckHeader(packets[0].Bytes);
        packets[1] = new Packet("\x03vorbis\0\0\0\0\0\0\0\0\x01"u8.ToArray(), isHeader: true); // nobody asks for the comments
    }

    /// <summary>The number of the sample at which the sound ends, by its last page.</summary>
    public long End { get; }

    public bool CanSeek => false;

    public int StreamSerial => 0;

    public IPacket? GetNextPacket() => next < packets.Count ? packets[next++] : null;

    public IPacket? PeekNextPacket() => next < packets.Count ? packets[next] : null;

    public long SeekTo(long granulePos, int preRoll, GetPacketGranuleCount getPacketGranuleCount) => throw new NotSupportedException();

    public long GetGranuleCount() => End;

    /// <summary>A packet ends with a segment of less than 255 bytes.</summary>
    private void Split(ReadOnlySpan<byte> content, ReadOnlySpan<byte> segments, MemoryStream begun)
    {
        foreach (var segment in segments)
        {
            begun.Write(content[..segment]);
            content = content[segment..];
            if (segment == 255)
                continue;

            packets.Add(new Packet(begun.ToArray(), isHeader: packets.Count < 3));
            begun.SetLength(0);
        }
    }

    private static void CheckHeader(ReadOnlySpan<byte> header)
    {
        if (header.Length < 30)
            throw new InvalidDataException("The sound's header is cut off.");

        var (shortBlock, longBlock) = (1 << (header[28] & 15), 1 << (header[28] >> 4));
        if (shortBlock < 64 || longBlock < shortBlock || longBlock > LargestBlock)
            throw new InvalidDataException($"The sound can't have blocks of {shortBlock} and {longBlock} samples.");
    }

    private static uint FindChecksum(ReadOnlySpan<byte> page)
    {
        var sum = 0u;
        for (var i = 0; i < page.Length; i++)
            sum = (sum << 8) ^ checksums[(byte)(sum >> 24) ^ (i is >= 22 and < 26 ? 0 : page[i])];
        return sum;
    }

    private sealed class Packet(byte[] bytes, bool isHeader) : DataPacket, IPacket
    {
        private const int CodebookMark = 0x564342;
        private const int LargestCodebook = 1 << 20; // numbers; encoders make some thousands

        private int place;
        private bool isMarked; // a codebook begins here
        private ulong dimensions; // of a codebook whose length comes next

        public byte[] Bytes => bytes;

        protected override int TotalBits => bytes.Length * 8;

        public override void Reset()
        {
            place = 0;
            base.Reset();
        }

        ulong IPacket.ReadBits(int count)
        {
            var value = TryPeekBits(count, out _);
            SkipBits(count);
            if (isHeader)
                CheckCodebook(count, value);
            return value;
        }

        /// <summary>Behind its end, a header would be full of zeros, and the library would count them.</summary>
        protected override int ReadNextByte() =>
            place < bytes.Length ? bytes[place++] : isHeader ? throw new InvalidDataException("The sound's header is cut off.") : -1;

        /// <summary>A codebook begins with its mark in 24 bits, its dimensions in 16, and its length in 24.</summary>
        private void CheckCodebook(int count, ulong value)
        {
            if (count == 24 && dimensions > 0 && value * dimensions > LargestCodebook)
                throw new InvalidDataException($"The sound can't have a codebook of {value} times {dimensions}.");
            dimensions = count == 16 && isMarked ? value : 0;
            isMarked = count == 24 && value == CodebookMark;
        }
    }
}
