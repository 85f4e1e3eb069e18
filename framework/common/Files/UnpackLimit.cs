using System.Runtime.CompilerServices;
using ICSharpCode.SharpZipLib.Zip.Compression;
using ICSharpCode.SharpZipLib.Zip.Compression.Streams;

namespace War.Common;

/// <summary>Keeps small archives from filling the disk.</summary>
internal sealed class UnpackLimit
{
    private const long LargestRatio = 1100; // a byte can't hold more
    private const long LargestGrowth = 1L << 30; // beyond what the archive has, all entries together

    private long growth;

    /// <summary>To be asked while an entry is unpacked.</summary>
    /// <param name="length">What has come out so far.</param>
    /// <param name="packed">What that was made of.</param>
    /// <param name="stated">The length that the archive tells; -1 if it doesn't.</param>
    public void Check(long length, long packed, long stated = -1)
    {
        if ((stated >= 0 && length > stated) || length > (packed + 1) * LargestRatio || growth + length - packed > LargestGrowth)
            throw new InvalidDataException("The archive holds more than it can.");
    }

    /// <summary>To be told when an entry has been unpacked.</summary>
    public void Add(long length, long packed) => growth += length - packed;

    /// <summary>The bytes that a stream has unpacked so far.</summary>
    public static long PackedBefore(InflaterInputStream stream) => InflaterOf(stream).TotalIn;

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "inf")]
    private static extern ref Inflater InflaterOf(InflaterInputStream stream);
}
