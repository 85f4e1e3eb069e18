namespace Pack.Sounds;

/// <summary>Sound files of plain samples, 16 bits each.</summary>
internal static class Wav
{
    public static byte[] Encode(Audio sound)
    {
        int channels = sound.Channels.Length, bytes = sound.Length * channels * 2;
        var content = new MemoryStream(44 + bytes);
        using var file = new BinaryWriter(content);
        file.Write("RIFF"u8);
        file.Write(36 + bytes);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1); // plain samples
        file.Write((short)channels);
        file.Write(Audio.Rate);
        file.Write(Audio.Rate * channels * 2);
        file.Write((short)(channels * 2));
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(bytes);
        for (var i = 0; i < sound.Length; i++)
            foreach (var channel in sound.Channels)
                file.Write((short)MathF.Round(channel[i] * short.MaxValue));
        return content.ToArray();
    }
}
