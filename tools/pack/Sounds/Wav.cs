using System.Runtime.InteropServices;
using Engine;

namespace Pack.Sounds;

/// <summary>Writes sound files: short sounds as plain samples, music in a quarter of the room.</summary>
internal static class Wav
{
    public static byte[] Encode(Audio sound)
    {
        var channels = sound.Channels.Length;
        return File(kind: 1, channels, bits: 16, block: channels * 2, Audio.Rate * channels * 2, [], MemoryMarshal.AsBytes<short>(Samples(sound)));
    }

    public static byte[] EncodeSmall(Audio sound)
    {
        int channels = sound.Channels.Length, frames = FourBits.FramesInBlock(FourBits.Block, channels);
        byte[] more = [2, 0, .. BitConverter.GetBytes((short)frames), .. "fact"u8, 4, 0, 0, 0, .. BitConverter.GetBytes(sound.Length)];
        return File(kind: 0x11, channels, bits: 4, FourBits.Block, Audio.Rate * FourBits.Block / frames, more, FourBits.Encode(Samples(sound), channels));
    }

    private static short[] Samples(Audio sound)
    {
        var samples = new short[sound.Length * sound.Channels.Length];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)MathF.Round(sound.Channels[i % sound.Channels.Length][i / sound.Channels.Length] * short.MaxValue);
        return samples;
    }

    /// <param name="more">The rest of the format, and what else stands before the samples.</param>
    private static byte[] File(short kind, int channels, short bits, int block, int bytesEachSecond, byte[] more, ReadOnlySpan<byte> samples)
    {
        var content = new MemoryStream(44 + more.Length + samples.Length);
        using var file = new BinaryWriter(content);
        file.Write("RIFF"u8);
        file.Write(36 + more.Length + samples.Length);
        file.Write("WAVEfmt "u8);
        file.Write(more.Length > 0 ? 20 : 16);
        file.Write(kind);
        file.Write((short)channels);
        file.Write(Audio.Rate);
        file.Write(bytesEachSecond);
        file.Write((short)block);
        file.Write(bits);
        file.Write(more);
        file.Write("data"u8);
        file.Write(samples.Length);
        file.Write(samples);
        return content.ToArray();
    }
}
