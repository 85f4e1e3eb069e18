using System.IO.Compression;
using System.Text;

namespace Engine;

/// <summary>
/// The bytes of a bundle: "BNDL", the length of all, the length and CRC-32 of the index, the index, then the assets one
/// after another. Any thread may read from it.
/// </summary>
internal sealed class BundleFile : AssetSource, IDisposable
{
    public const int HeaderLength = 20;
    public const int LargestAsset = 1 << 30;

    // A byte can't be unpacked to more than this, so a damaged length is found before memory is taken for it.
    private const long LargestRatio = 1100;

    // Of all assets together, beyond what the file has: a small file can't fill the memory.
    private const long LargestGrowth = 256L << 20;

    private readonly Dictionary<string, Entry> entries = new(StringComparer.OrdinalIgnoreCase);
    private readonly Stream content;
    private readonly Lock gate = new();
    private readonly long start;

    public BundleFile(string path, long offset, uint checksum)
        : this(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, bufferSize: 0), offset, checksum)
    {
    }

    public BundleFile(byte[] bytes, uint checksum)
        : this(new MemoryStream(bytes, 0, bytes.Length, writable: false, publiclyVisible: true), 0, checksum)
    {
    }

    private BundleFile(Stream content, long start, uint checksum)
        : base(StringComparer.OrdinalIgnoreCase)
    {
        this.content = content;
        this.start = start;
        try
        {
            ReadIndex(checksum);
        }
        catch
        {
            content.Dispose();
            throw;
        }
    }

    public List<string> Names { get; } = [];

    protected override bool IsClosed => !content.CanRead;

    public override bool Has(string path) => entries.ContainsKey(path);

    /// <summary>The full names that a name may stand for, the closest first.</summary>
    public IEnumerable<string> Match(string name)
    {
        if (entries.TryGetValue(name, out var exact))
            return [exact.Name];

        return Names.FindAll(full => Same(Path.GetFileName(full), name)) is { Count: > 0 } files
            ? files
            : Names.FindAll(full => Same(Path.GetFileNameWithoutExtension(full), name) || Same(Path.ChangeExtension(full, null), name));

        static bool Same(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
    }

    public void Dispose()
    {
        lock (gate)
            content.Dispose();
    }

    protected override byte[] Read(string path)
    {
        var entry = entries[path];
        var stored = ReadBytes(entry.Start, entry.StoredLength);
        if (entry.StoredLength == entry.Length)
            return stored;

        var bytes = new byte[entry.Length];
        using var unpacked = new ZLibStream(new MemoryStream(stored), CompressionMode.Decompress);
        unpacked.ReadExactly(bytes);
        return bytes;
    }

    private byte[] ReadBytes(long from, int length)
    {
        var bytes = new byte[length];
        lock (gate)
        {
            content.Position = start + from;
            content.ReadExactly(bytes);
        }

        return bytes;
    }

    private void ReadIndex(uint checksum)
    {
        if (start < 0 || content.Length - start < HeaderLength)
            throw new InvalidDataException("This is no bundle: it is too short.");

        using var header = new BinaryReader(new MemoryStream(ReadBytes(0, HeaderLength)));
        if (!header.ReadBytes(4).AsSpan().SequenceEqual("BNDL"u8))
            throw new InvalidDataException("This is no bundle, or it begins at another byte.");

        var length = header.ReadInt64();
        var indexLength = header.ReadInt32();
        if (length > content.Length - start || indexLength < 0 || indexLength > length - HeaderLength)
            throw new InvalidDataException("The end of the bundle is missing.");

        var index = ReadBytes(HeaderLength, indexLength);
        if (header.ReadUInt32() != Crc32.Of(index) || (checksum != 0 && checksum != FindChecksum(length)))
            throw new InvalidDataException("The bundle is damaged: it has another checksum.");

        ReadEntries(new BinaryReader(new MemoryStream(index)), HeaderLength + indexLength, length);
    }

    private void ReadEntries(BinaryReader index, long next, long end)
    {
        var growth = 0L;
        for (var count = index.ReadInt32(); count > 0; count--)
        {
            var entry = new Entry(index.ReadString(), next, index.ReadInt32(), index.ReadInt32());
            next += entry.StoredLength;
            growth += entry.Length - entry.StoredLength;
            if (entry.StoredLength < 0 || next > end || entry.Length is < 0 or > LargestAsset || entry.Length > entry.StoredLength * LargestRatio)
                throw new InvalidDataException($"The bundle is damaged: \"{entry.Name}\" can't have that length.");

            if (growth > LargestGrowth)
                throw new InvalidDataException($"The bundle would need {growth >> 20} MB more than it has. That is too much.");

            entries.Add(entry.Name, entry);
            Names.Add(entry.Name);
        }
    }

    private uint FindChecksum(long length)
    {
        if (content is MemoryStream memory)
            return Crc32.Of(memory.GetBuffer().AsSpan((int)start, (int)length));

        var sum = 0u;
        var piece = new byte[Math.Min(length, 1 << 16)];
        content.Position = start;
        for (var left = length; left > 0; left -= piece.Length)
        {
            var next = piece.AsSpan(0, (int)Math.Min(left, piece.Length));
            content.ReadExactly(next);
            sum = Crc32.Of(next, sum);
        }

        return sum;
    }

    /// <param name="StoredLength">Smaller than <paramref name="Length"/> if the asset is packed.</param>
    private sealed record Entry(string Name, long Start, int StoredLength, int Length);
}

/// <summary>Makes bundles. Equal assets give equal bytes.</summary>
public sealed class BundleWriter
{
    private readonly List<(string Name, byte[] Stored, int Length)> assets = [];

    /// <summary>Adds a file as it is, under the path by which others refer to it. The first one is the main asset.</summary>
    public void Add(string name, byte[] content)
    {
        if (content.Length > BundleFile.LargestAsset)
            throw new ArgumentException($"{name} is too large for a bundle.");
        if (assets.Exists(asset => asset.Name.Equals(name, StringComparison.OrdinalIgnoreCase)))
            throw new ArgumentException($"The bundle has an asset {name} already; capitals don't tell names apart.");

        var packed = Pack(content);
        assets.Add((name, packed.Length < content.Length * 0.9 ? packed : content, content.Length));
    }

    /// <summary>The whole bundle. Its CRC-32 is that of these bytes.</summary>
    public byte[] ToBytes()
    {
        using var index = new MemoryStream();
        using (var writer = new BinaryWriter(index, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(assets.Count);
            foreach (var (name, stored, length) in assets)
            {
                writer.Write(name);
                writer.Write(stored.Length);
                writer.Write(length);
            }
        }

        using var all = new MemoryStream();
        using var file = new BinaryWriter(all);
        file.Write("BNDL"u8);
        file.Write(BundleFile.HeaderLength + index.Length + assets.Sum(static asset => (long)asset.Stored.Length));
        file.Write((int)index.Length);
        file.Write(Crc32.Of(index.ToArray()));
        file.Write(index.ToArray());
        foreach (var (_, stored, _) in assets)
            file.Write(stored);
        return all.ToArray();
    }

    private static byte[] Pack(byte[] content)
    {
        using var packed = new MemoryStream();
        using (var stream = new ZLibStream(packed, CompressionLevel.Optimal))
            stream.Write(content);
        return packed.ToArray();
    }
}
