using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;

namespace Engine;

/// <summary>Reads the usual PNG files, those with eight bits for each part of a pixel, several times faster than the decoder for all others.</summary>
internal sealed class PngReader
{
    private const long LargestRatio = 1100; // a byte can't be unpacked to more

    private readonly int width;
    private readonly int height;
    private readonly int depth; // bytes of a pixel in the file

    private PngReader(ReadOnlySpan<byte> header)
    {
        width = BinaryPrimitives.ReadInt32BigEndian(header);
        height = BinaryPrimitives.ReadInt32BigEndian(header[4..]);
        depth = header[8..] is [8, 6, 0, 0, 0] ? 4 : header[8..] is [8, 2, 0, 0, 0] ? 3 : 0;
    }

    /// <returns>Null if it is another kind of file.</returns>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public static PictureFile? TryRead(byte[] file, long mostPixels)
    {
        const int start = 8;
        if (!file.AsSpan().StartsWith((ReadOnlySpan<byte>)[137, 80, 78, 71, 13, 10, 26, 10]))
            return null;

        var place = start;
        var (kind, content) = ReadChunk(file, ref place);
        if (kind != "IHDR" || content.Length != 13)
            throw new InvalidDataException("The picture has no header.");

        var reader = new PngReader(content.Span);
        var hasKeyColor = false;
        using var packed = new MemoryStream(file.Length); // growing would leave several times as much behind
        while (kind != "IEND")
        {
            (kind, content) = ReadChunk(file, ref place); // a damaged one is found here, whoever decodes the file
            hasKeyColor |= kind == "tRNS";
            if (kind == "IDAT")
                packed.Write(content.Span);
        }

        if (hasKeyColor || reader.depth == 0 || reader.width <= 0 || reader.height <= 0 || (long)reader.width * reader.height > mostPixels)
            return null;

        if ((long)reader.width * reader.depth * reader.height > packed.Length * LargestRatio)
            throw new InvalidDataException("The picture is smaller than it claims to be.");

        packed.Position = 0;
        return new PictureFile(reader.width, reader.height, reader.ReadRows(packed));
    }

    private static (string Kind, ReadOnlyMemory<byte> Content) ReadChunk(byte[] file, ref int place)
    {
        const int frame = 12; // length, kind and checksum
        var length = file.Length - place < frame ? -1 : BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(place));
        if (length < 0 || length > file.Length - place - frame)
            throw new InvalidDataException("The end of the picture is missing.");

        var body = file.AsMemory(place + 4, length + 4);
        if (Crc32.Of(body.Span) != BinaryPrimitives.ReadUInt32BigEndian(file.AsSpan(place + 8 + length)))
            throw new InvalidDataException("The picture is damaged: it has another checksum.");

        place += length + frame;
        return (System.Text.Encoding.ASCII.GetString(body.Span[..4]), body[4..]);
    }

    private byte[] ReadRows(Stream packed)
    {
        var pixels = GC.AllocateUninitializedArray<byte>(width * height * 4);
        var row = new byte[width * depth];
        var above = new byte[row.Length];
        using var unpacked = new ZLibStream(packed, CompressionMode.Decompress);
        using var rows = new BufferedStream(unpacked, 1 << 16);
        for (var y = 0; y < height; y++)
        {
            var filter = rows.ReadByte();
            rows.ReadExactly(row);
            Unfilter(filter, row, above);
            Spread(row, pixels.AsSpan(y * width * 4, width * 4));
            (row, above) = (above, row);
        }

        return pixels;
    }

    /// <summary>A file holds differences: to the pixel before, to the one above, to both, or to the likeliest of three.</summary>
    private void Unfilter(int filter, Span<byte> row, ReadOnlySpan<byte> above)
    {
        switch (filter)
        {
            case 0:
                break;
            case 1:
                for (var i = depth; i < row.Length; i++)
                    row[i] += row[i - depth];
                break;
            case 2:
                AddAll(row, above);
                break;
            case 3:
                for (var i = 0; i < row.Length; i++)
                    row[i] += (byte)(((i < depth ? 0 : row[i - depth]) + above[i]) / 2);
                break;
            case 4:
                for (var i = 0; i < row.Length; i++)
                    row[i] += i < depth ? above[i] : Likeliest(row[i - depth], above[i], above[i - depth]);
                break;
            default:
                throw new InvalidDataException("The picture is damaged: a row has an unknown filter.");
        }
    }

    private static void AddAll(Span<byte> row, ReadOnlySpan<byte> above)
    {
        var i = 0;
        for (; i <= row.Length - Vector<byte>.Count; i += Vector<byte>.Count)
            (new Vector<byte>(row[i..]) + new Vector<byte>(above[i..])).CopyTo(row[i..]);
        for (; i < row.Length; i++)
            row[i] += above[i];
    }

    /// <summary>The one closest to left + up - corner.</summary>
    private static byte Likeliest(int left, int up, int corner)
    {
        var (toLeft, toUp, toCorner) = (Math.Abs(up - corner), Math.Abs(left - corner), Math.Abs(left + up - (2 * corner)));
        return (byte)(toLeft <= toUp && toLeft <= toCorner ? left : toUp <= toCorner ? up : corner);
    }

    private void Spread(ReadOnlySpan<byte> row, Span<byte> pixels)
    {
        if (depth == 4)
        {
            row.CopyTo(pixels);
            return;
        }

        for (int from = 0, to = 0; from < row.Length; from += 3, to += 4)
            (pixels[to], pixels[to + 1], pixels[to + 2], pixels[to + 3]) = (row[from], row[from + 1], row[from + 2], 255);
    }
}
