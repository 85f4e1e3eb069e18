using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// Sound in a quarter of the room: each sample is told by four bits, as a step from the one before it (WAV files call it IMA
/// ADPCM). Steps grow and shrink with the sound, so loud places have a little noise, quiet ones none.
/// </summary>
public static class FourBits
{
    /// <summary>The bytes of a block. Each begins with a whole sample, so that no error lasts.</summary>
    public const int Block = 2048;

    private static readonly short[] steps =
    [
        7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118,
        130, 143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060,
        1166, 1282, 1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484, 7132,
        7845, 8630, 9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767,
    ];

    private static readonly sbyte[] changes = [-1, -1, -1, -1, 2, 4, 6, 8];

    public static int FramesInBlock(int block, int channels) => channels is 1 or 2 && block > 4 * channels && block % (4 * channels) == 0
        ? ((block - (4 * channels)) * 2 / channels) + 1
        : throw new InvalidDataException($"Sound of four bits can't have {channels} channels in blocks of {block} bytes.");

    /// <param name="samples">One after the other for each channel. The last block is filled up with silence.</param>
    public static byte[] Encode(ReadOnlySpan<short> samples, int channels)
    {
        int frames = samples.Length / channels, perBlock = FramesInBlock(Block, channels);
        var packed = new byte[(frames + perBlock - 1) / perBlock * Block];
        var heights = new int[channels];
        for (var start = 0; start < frames; start += perBlock)
        {
            var block = packed.AsSpan(start / perBlock * Block, Block);
            for (var channel = 0; channel < channels; channel++)
            {
                var last = (int)samples[(start * channels) + channel];
                BinaryPrimitives.WriteInt16LittleEndian(block[(4 * channel)..], (short)last);
                block[(4 * channel) + 2] = (byte)heights[channel];
                for (var i = 1; i < perBlock; i++)
                {
                    var goal = start + i < frames ? samples[((start + i) * channels) + channel] : 0;
                    var bits = Nearest(goal - last, steps[heights[channel]]);
                    Move(ref last, ref heights[channel], bits);
                    block[Place(i, channel, channels)] |= (byte)(bits << ((i - 1) % 2 * 4));
                }
            }
        }

        return packed;
    }

    public static short[] Decode(ReadOnlySpan<byte> packed, int channels, int block)
    {
        var length = FramesInBlock(block, channels) * channels;
        var samples = new short[packed.Length / block * length];
        for (var i = 0; i < samples.Length / length; i++)
            DecodeBlock(packed.Slice(i * block, block), channels, samples.AsSpan(i * length, length));
        return samples;
    }

    internal static void DecodeBlock(ReadOnlySpan<byte> block, int channels, Span<short> samples)
    {
        for (var channel = 0; channel < channels; channel++)
        {
            int last = BinaryPrimitives.ReadInt16LittleEndian(block[(4 * channel)..]), height = Math.Min(block[(4 * channel) + 2], steps.Length - 1);
            samples[channel] = (short)last;
            for (var i = 1; i < samples.Length / channels; i++)
            {
                Move(ref last, ref height, (block[Place(i, channel, channels)] >> ((i - 1) % 2 * 4)) & 15);
                samples[(i * channels) + channel] = (short)last;
            }
        }
    }

    /// <summary>Channels take turns, eight samples each.</summary>
    private static int Place(int i, int channel, int channels) => (4 * channels) + ((i - 1) / 8 * 4 * channels) + (4 * channel) + ((i - 1) % 8 / 2);

    private static int Nearest(int way, int step)
    {
        var size = Math.Min(7, Math.Abs(way) * 4 / step);
        return way < 0 ? size | 8 : size;
    }

    private static void Move(ref int last, ref int height, int bits)
    {
        var step = steps[height];
        var way = (step >> 3) + ((bits & 4) != 0 ? step : 0) + ((bits & 2) != 0 ? step >> 1 : 0) + ((bits & 1) != 0 ? step >> 2 : 0);
        last = Math.Clamp((bits & 8) != 0 ? last - way : last + way, short.MinValue, short.MaxValue);
        height = Math.Clamp(height + changes[bits & 7], 0, steps.Length - 1);
    }
}
