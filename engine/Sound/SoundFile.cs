using System.Buffers.Binary;
using System.Runtime.InteropServices;
using NLayer;
using NVorbis;

namespace Engine;

/// <summary>What a sound file holds. Its content tells its kind, since endings are often wrong.</summary>
/// <param name="Samples">None if it is <paramref name="Packed"/>.</param>
internal sealed record SoundFile(short[] Samples, int Channels, int Rate, PackedSound? Packed = null)
{
    private const int WholeNumbers = 1;
    private const int FloatingNumbers = 3;
    private const int Steps = 0x11;
    private const int FurtherDescribed = 0xFFFE;

    private const int MostChannels = 64;
    private const int HighestRate = 1_000_000;
    private const int MostSamples = 60_000_000; // more than ten minutes for two ears

    /// <summary>A sample of each channel. Only for the mixer, which unpacks what it plays.</summary>
    public ReadOnlySpan<short> this[int frame] => Packed != null ? Packed[frame] : Samples.AsSpan(frame * Channels, Channels);

    public static SoundFile Read(byte[] file)
    {
        if (file.AsSpan().StartsWith("RIFF"u8))
            return ReadWav(file);

        if (file.AsSpan().StartsWith("OggS"u8))
            return ReadVorbis(new OggPackets(file));

        CheckTag(file);
        using var stream = new MemoryStream(file);
        using var mpeg = new MpegFile(stream);
        return Collect(mpeg.ReadSamples, mpeg.Channels, mpeg.SampleRate);
    }

    /// <summary>MP3 files may begin with a text, for which the decoder takes as much memory as the file tells.</summary>
    private static void CheckTag(ReadOnlySpan<byte> file)
    {
        const int header = 10;
        if (file.Length < header || !file.StartsWith("ID3"u8))
            return;

        var length = 0;
        foreach (var part in file[6..header])
            length = (length << 7) | (part & 0x7F);
        if (length > file.Length - header)
            throw new InvalidDataException("The end of the sound is missing.");
    }

    private static SoundFile ReadVorbis(OggPackets packets)
    {
        using var vorbis = new StreamDecoder(packets);
        var sound = Collect((part, start, count) => vorbis.Read(part, start, count), vorbis.Channels, vorbis.SampleRate);

        // Blocks are whole, sounds are not.
        var excess = vorbis.SamplePosition - packets.End;
        return excess is > 0 and < OggPackets.LargestBlock ? sound with { Samples = sound.Samples[..^(int)Math.Min(excess * sound.Channels, sound.Samples.Length)] } : sound;
    }

    private static SoundFile Collect(Func<float[], int, int, int> read, int channels, int rate)
    {
        Check(channels, rate);
        var samples = new List<short>();
        var part = new float[channels * 8192];
        for (var count = read(part, 0, part.Length); count > 0; count = read(part, 0, part.Length))
        {
            if (samples.Count > MostSamples)
                throw new InvalidDataException("The sound is too long. Music that long has to come in parts.");
            foreach (var sample in part.AsSpan(0, count))
                samples.Add(ToShort(sample));
        }

        return KeepTwo([.. samples], channels, rate);
    }

    private static void Check(int channels, int rate)
    {
        if (channels is < 1 or > MostChannels || rate is < 1 or > HighestRate)
            throw new InvalidDataException($"A sound can't have {channels} channels with {rate} samples a second.");
    }

    private static SoundFile ReadWav(ReadOnlyMemory<byte> file)
    {
        ReadOnlySpan<byte> format = default;
        var frames = int.MaxValue;
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            // Programs that write while they record leave the size open, so it may lie beyond the end.
            var size = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest.Span[4..]), (uint)rest.Length - 8);
            var chunk = rest.Slice(8, size);
            if (rest.Span.StartsWith("fmt "u8))
                format = chunk.Span;
            else if (rest.Span.StartsWith("fact"u8) && size >= 4)
                frames = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(chunk.Span), int.MaxValue);
            else if (rest.Span.StartsWith("data"u8) && format.Length >= 16)
                return ReadSamples(format, chunk, frames);
            rest = rest[Math.Min(rest.Length, 8 + size + (size & 1))..];
        }

        throw new InvalidDataException("This WAV file has no sound in it.");
    }

    private static SoundFile ReadSamples(ReadOnlySpan<byte> format, ReadOnlyMemory<byte> chunk, int frames)
    {
        var kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
        if (kind == FurtherDescribed && format.Length >= 26)
            kind = BinaryPrimitives.ReadUInt16LittleEndian(format[24..]);
        var channels = BinaryPrimitives.ReadUInt16LittleEndian(format[2..]);
        var rate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        var bits = BinaryPrimitives.ReadUInt16LittleEndian(format[14..]);
        Check(channels, rate);
        if ((kind, bits) == (Steps, 4)) // the last block is always whole, so the file tells how many samples count
            return new SoundFile([], channels, rate, new PackedSound(chunk, channels, BinaryPrimitives.ReadUInt16LittleEndian(format[12..]), frames));

        var data = chunk.Span;
        var samples = (kind, bits) switch
        {
            (WholeNumbers, 8) => Convert(data, 1, static bytes => (short)((bytes[0] - 128) << 8)),
            (WholeNumbers, 16 or 24 or 32) => Convert(data, bits / 8, static bytes => BinaryPrimitives.ReadInt16LittleEndian(bytes[^2..])),
            (FloatingNumbers, 32) => Convert(data, 4, static bytes => ToShort(BinaryPrimitives.ReadSingleLittleEndian(bytes))),
            _ => throw new InvalidDataException($"WAV files of kind {kind} with {bits} bits aren't known here."),
        };
        return KeepTwo(samples, channels, rate);
    }

    private static short[] Convert(ReadOnlySpan<byte> data, int size, Func<ReadOnlySpan<byte>, short> convert)
    {
        var samples = new short[data.Length / size];
        if (size == 2)
            MemoryMarshal.Cast<byte, short>(data)[..samples.Length].CopyTo(samples);
        else
            for (var i = 0; i < samples.Length; i++)
                samples[i] = convert(data.Slice(i * size, size));
        return samples;
    }

    private static short ToShort(float sample) => (short)Math.Clamp(MathF.Round(sample * 32768), short.MinValue, short.MaxValue);

    /// <summary>Of sounds for more than two speakers, the first two channels are those on the left and on the right.</summary>
    private static SoundFile KeepTwo(short[] samples, int channels, int rate)
    {
        if (channels <= 2)
            return new SoundFile(samples, channels, rate);

        var two = new short[samples.Length / channels * 2];
        for (var i = 0; i < two.Length; i++)
            two[i] = samples[(i / 2 * channels) + (i % 2)];
        return new SoundFile(two, 2, rate);
    }
}
