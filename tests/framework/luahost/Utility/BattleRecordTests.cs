using System.Runtime.InteropServices;
using System.Text;
using War.Common;

namespace Framework.Tests;

using Utility = War.Script.Utility;

/// <summary>Records go to and come from programs with the usual library for this form of compression.</summary>
public class BattleRecordTests
{
    private const int WorkMemory = 16384 * 8;

    static BattleRecordTests() => Peer.Install("liblzo2-2");

    [Fact]
    public void Both_sides_read_each_other() => Assert.All(Samples(), static plain =>
    {
        var ours = Utility.CompressBattle(plain);
        Assert.Equal("BATREC", Encoding.ASCII.GetString(ours, 0, 6));
        Assert.Equal(plain.Length, BitConverter.ToInt32(ours, 6));
        Assert.Equal([17, 0, 0], ours[^3..]);
        Assert.True(ours.Length <= 10 + plain.Length + (plain.Length / 16) + 67);

        var read = new byte[plain.Length];
        var length = (nuint)read.Length;
        Assert.Equal(0, lzo1x_decompress_safe(ours.AsSpan(10).ToArray(), (nuint)ours.Length - 10, read, ref length, 0));
        Assert.Equal(plain, read[..(int)length]);

        var theirs = new byte[plain.Length + (plain.Length / 16) + 67];
        length = (nuint)theirs.Length;
        lzo1x_1_compress(plain, (nuint)plain.Length, theirs, ref length, new byte[WorkMemory]);
        Assert.Equal(plain, Utility.DecompressBattle2(theirs[..(int)length]));
        Assert.Equal(plain, Utility.DecompressBattle([7, .. BitConverter.GetBytes(plain.Length).Reverse(), .. theirs[..(int)length]], 5));

        lzo1x_999_compress(plain, (nuint)plain.Length, theirs, ref length, new byte[WorkMemory * 8]);
        Assert.Equal(plain, Utility.DecompressBattle2(theirs[..(int)length]));
    });

    [Fact]
    public void Damaged_records_are_noticed_as_by_the_others()
    {
        var random = new System.Random(5);
        foreach (var plain in Samples().Where(static sample => sample.Length is > 0 and < 5000))
        {
            var packed = Lzo.Compress(plain);
            for (var i = 0; i < 2000; i++)
            {
                var damaged = packed[..random.Next(packed.Length / 2, packed.Length + 1)];
                for (var changes = random.Next(3); changes >= 0; changes--)
                    damaged[random.Next(damaged.Length)] = (byte)random.Next(256);

                var (ours, theirs) = (new byte[plain.Length + 9], new byte[plain.Length + 9]);
                var length = (nuint)theirs.Length;
                var isRead = lzo1x_decompress_safe(damaged, (nuint)damaged.Length, theirs, ref length, 0) == 0;
                if (isRead)
                    Assert.Equal(theirs[..(int)length], ours[..Lzo.Decompress(damaged, ours)]);
                else
                    Assert.Throws<InvalidDataException>(() => Lzo.Decompress(damaged, ours));
            }
        }
    }

    [Fact]
    public void A_record_with_a_wrong_length_gives_what_it_can()
    {
        var packed = Lzo.Compress([1, 2, 3]);
        byte[] tooLong = [1, 0, 0, 1, .. packed];

        Assert.Same(tooLong, Utility.DecompressBattle(tooLong, 4));
        Assert.Equal([1, 2, 3], Utility.DecompressBattle([1, 0, 0, 0, .. packed], 4)); // 16 MB
        Assert.Empty(Utility.DecompressBattle([0, 0, 0, 2, .. packed], 4));
        Assert.Empty(Utility.DecompressBattle2([32, .. new byte[100000], 1, 0, 0]));
    }

    private static IEnumerable<byte[]> Samples()
    {
        var random = new System.Random(1);
        foreach (var length in (int[])[0, 1, 3, 4, 18, 19, 238, 239, 4000, 300_000])
        {
            var noise = new byte[length];
            random.NextBytes(noise);
            yield return noise;
            yield return [.. noise.Select(static value => (byte)(value % 3))];
            yield return new byte[length];
        }

        yield return Encoding.UTF8.GetBytes(string.Concat(Enumerable.Range(0, 3000).Select(static i => $"round {i}: actor {i % 7} strikes {i % 5};")));

        // Repetitions at every distance and length for which the form changes.
        var far = new byte[120_000];
        random.NextBytes(far);
        foreach (var distance in (int[])[1, 2047, 2048, 2049, 16383, 16384, 16385, 32768, 49150, 49151, 49152])
            foreach (var length in (int[])[4, 8, 9, 10, 33, 34, 264, 600])
                far.AsSpan(50_000 - distance, length).CopyTo(far.AsSpan(50_000 + (length * 7)));
        yield return far;
    }

    [DllImport("liblzo2.so.2")]
    private static extern int lzo1x_1_compress(byte[] source, nuint length, byte[] target, ref nuint targetLength, byte[] memory);

    [DllImport("liblzo2.so.2")]
    private static extern int lzo1x_999_compress(byte[] source, nuint length, byte[] target, ref nuint targetLength, byte[] memory);

    [DllImport("liblzo2.so.2")]
    private static extern int lzo1x_decompress_safe(byte[] source, nuint length, byte[] target, ref nuint targetLength, nint memory);
}
