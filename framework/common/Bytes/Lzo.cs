using System.Buffers.Binary;

namespace War.Common;

/// <summary>
/// The LZO1X form of compressed data: runs of plain bytes ("literals"), and matches, which repeat earlier output. Each match
/// tells in its two lowest bits how many literals follow it, up to 3; longer runs have a head of their own.
/// </summary>
internal static class Lzo
{
    private const int ShortestMatch = 4;
    private const int TableBits = 14;

    // Matches come in three forms: the farther back they reach, the more bytes they take.
    private const int NearLength = 8;
    private const int NearDistance = 0x800;
    private const int MiddleDistance = 0x4000;
    private const int FarthestDistance = 0xBFFF;

    private static ReadOnlySpan<byte> End => [17, 0, 0];

    public static byte[] Compress(ReadOnlySpan<byte> plain)
    {
        var packed = new Packed(plain.Length);
        var table = new int[1 << TableBits]; // where four bytes stood last, plus 1
        var written = 0;
        for (var at = 0; at + ShortestMatch <= plain.Length;)
        {
            var bytes = BinaryPrimitives.ReadUInt32LittleEndian(plain[at..]);
            ref var entry = ref table[(bytes * 2654435761) >> (32 - TableBits)];
            var earlier = entry - 1;
            entry = at + 1;
            if (earlier < 0 || at - earlier > FarthestDistance || BinaryPrimitives.ReadUInt32LittleEndian(plain[earlier..]) != bytes)
            {
                at += 1 + ((at - written) >> 6); // the longer nothing repeats itself, the larger the steps
                continue;
            }

            var length = ShortestMatch + plain[(at + ShortestMatch)..].CommonPrefixLength(plain[(earlier + ShortestMatch)..]);
            packed.AddLiterals(plain[written..at]);
            packed.AddMatch(length, at - earlier);
            written = at += length;
        }

        packed.AddLiterals(plain[written..]);
        packed.Add(End);
        return packed.ToArray();
    }

    /// <summary>Fills the beginning of an array, and never more than that, whatever the data are.</summary>
    /// <returns>How many bytes there were.</returns>
    /// <exception cref="InvalidDataException">The data are damaged, or there are more of them than the array holds.</exception>
    public static int Decompress(ReadOnlySpan<byte> packed, Span<byte> plain)
    {
        var reader = new Reader { Packed = packed, Plain = plain };
        return reader.Run();
    }

    /// <summary>Data in the making.</summary>
    private sealed class Packed(int plainLength)
    {
        private readonly byte[] bytes = new byte[plainLength + (plainLength / 16) + 64 + End.Length]; // enough for what can't be compressed
        private int count;
        private int lastMatch = -1; // its byte that tells of the literals behind it

        public byte[] ToArray() => bytes[..count];

        public void Add(ReadOnlySpan<byte> more)
        {
            more.CopyTo(bytes.AsSpan(count));
            count += more.Length;
        }

        public void AddLiterals(ReadOnlySpan<byte> literals)
        {
            if (literals.IsEmpty)
                return;

            if (count == 0 && literals.Length <= 238)
                Add((byte)(17 + literals.Length));
            else if (lastMatch >= 0 && literals.Length <= 3)
                bytes[lastMatch] |= (byte)literals.Length;
            else
                AddLength(0, literals.Length - 3, 15);
            Add(literals);
        }

        public void AddMatch(int length, int distance)
        {
            if (length <= NearLength && distance <= NearDistance)
            {
                distance--;
                lastMatch = count;
                Add((byte)(((length - 1) << 5) | ((distance & 7) << 2)));
                Add((byte)(distance >> 3));
                return;
            }

            if (distance <= MiddleDistance)
            {
                distance--;
                AddLength(32, length - 2, 31);
            }
            else
            {
                distance -= MiddleDistance;
                AddLength(16 | ((distance >> 11) & 8), length - 2, 7);
            }

            lastMatch = count;
            Add((byte)(distance << 2));
            Add((byte)(distance >> 6));
        }

        /// <summary>Puts a length into the lower bits of a head. What is too long for them follows in further bytes.</summary>
        private void AddLength(int head, int length, int most)
        {
            if (length <= most)
            {
                Add((byte)(head | length));
                return;
            }

            Add((byte)head);
            for (length -= most; length > 255; length -= 255)
                Add(0);
            Add((byte)length);
        }

        private void Add(byte value) => bytes[count++] = value;
    }

    private ref struct Reader
    {
        public ReadOnlySpan<byte> Packed;
        public Span<byte> Plain;

        private int at;
        private int count;

        public int Run()
        {
            // What a head below 16 means depends on the literals before it: 0 to 3 behind a match, or 4 for a longer run.
            var literals = 0;
            if (Packed.Length > 0 && Packed[0] > 17)
            {
                literals = Math.Min(Packed[0] - 17, 4);
                CopyLiterals(Packed[at++] - 17);
            }

            while (true)
            {
                int head = Next();
                if (head < 16 && literals == 0)
                {
                    CopyLiterals(3 + Length(head, 15));
                    literals = 4;
                    continue;
                }

                var last = head;
                if (head < 16)
                {
                    var isAfterRun = literals == 4;
                    CopyMatch(isAfterRun ? 3 : 2, (isAfterRun ? NearDistance : 0) + 1 + (head >> 2) + (Next() << 2));
                }
                else if (head >= 64)
                {
                    CopyMatch((head >> 5) + 1, 1 + ((head >> 2) & 7) + (Next() << 3));
                }
                else
                {
                    var length = 2 + (head >= 32 ? Length(head & 31, 31) : Length(head & 7, 7));
                    last = Next();
                    var distance = (last >> 2) + (Next() << 6);
                    if (head >= 32)
                        distance++;
                    else if ((distance += (head & 8) << 11) == 0)
                        return at == Packed.Length ? count : throw new InvalidDataException("The compressed data go on behind their end.");
                    else
                        distance += MiddleDistance;
                    CopyMatch(length, distance);
                }

                literals = last & 3;
                CopyLiterals(literals);
            }
        }

        private int Next() => at < Packed.Length ? Packed[at++] : throw new InvalidDataException("The compressed data are cut off.");

        /// <summary>A length from a head, or from the bytes behind it if the head has 0.</summary>
        private int Length(int inHead, int most)
        {
            if (inHead != 0)
                return inHead;

            long length = most;
            int more;
            while ((more = Next()) == 0)
                length += 255;
            return (int)Math.Min(length + more, int.MaxValue / 2); // far more than fits, and then refused
        }

        private void CopyLiterals(int length)
        {
            if (length > Packed.Length - at)
                throw new InvalidDataException("The compressed data are cut off.");

            CheckRoom(length);
            Packed.Slice(at, length).CopyTo(Plain[count..]);
            at += length;
            count += length;
        }

        private void CopyMatch(int length, int distance)
        {
            if (distance > count)
                throw new InvalidDataException("The compressed data repeat what lies before their beginning.");

            CheckRoom(length);
            if (distance >= length)
                Plain.Slice(count - distance, length).CopyTo(Plain[count..]);
            else
                for (var i = count; i < count + length; i++) // a match may repeat itself
                    Plain[i] = Plain[i - distance];
            count += length;
        }

        private readonly void CheckRoom(int length)
        {
            if (length > Plain.Length - count)
                throw new InvalidDataException("The compressed data hold more than they should.");
        }
    }
}
