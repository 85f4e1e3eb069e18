namespace Engine;

/// <summary>Music as its file has it (<see cref="FourBits"/>). It is unpacked block by block, while the mixer plays it.</summary>
internal sealed class PackedSound
{
    private readonly ReadOnlyMemory<byte> bytes;
    private readonly int channels;
    private readonly int block;
    private readonly int framesInBlock;

    // Two, since the mixer goes to and fro where one block ends and the next begins.
    private Part recent;
    private Part other;

    /// <param name="block">The bytes of each block.</param>
    /// <param name="frames">How many count, since the last block is always whole.</param>
    public PackedSound(ReadOnlyMemory<byte> bytes, int channels, int block, int frames)
    {
        (this.bytes, this.channels, this.block) = (bytes, channels, block);
        framesInBlock = FourBits.FramesInBlock(block, channels);
        Frames = (int)Math.Min(frames, (long)bytes.Length / block * framesInBlock);
        recent = new Part(new short[framesInBlock * channels]);
        other = new Part(new short[framesInBlock * channels]);
    }

    /// <summary>The number of samples of each channel.</summary>
    public int Frames { get; }

    /// <summary>A sample of each channel, good until the one after the next is asked for.</summary>
    public ReadOnlySpan<short> this[int frame]
    {
        get
        {
            var number = frame / framesInBlock;
            if (recent.Number != number)
                (recent, other) = (other, recent);
            if (recent.Number != number)
            {
                FourBits.DecodeBlock(bytes.Span.Slice(number * block, block), channels, recent.Samples);
                recent.Number = number;
            }

            return recent.Samples.AsSpan(frame % framesInBlock * channels, channels);
        }
    }

    private sealed class Part(short[] samples)
    {
        public int Number = -1;

        public short[] Samples => samples;
    }
}
