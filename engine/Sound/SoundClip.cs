using System.Text.Json.Nodes;

namespace Engine;

/// <summary>A sound or a piece of music, ready to be played.</summary>
/// <param name="samples">One after the other for each channel, from -32768 to 32767.</param>
/// <param name="channels">1 or 2.</param>
/// <param name="rate">Samples a second, for each channel.</param>
public sealed class SoundClip(short[] samples, int channels = 1, int rate = SoundClip.UsualRate) : EngineObject
{
    /// <summary>The rate at which sounds reach the ear without being bent.</summary>
    public const int UsualRate = 44100;

    /// <summary>That of its file, without folder and ending.</summary>
    public string Name => Assets.NameOf(this);

    /// <summary>How long it is at its usual pitch.</summary>
    public float Length => Frames / (float)Rate;

    public int Channels { get; } = channels is 1 or 2 ? channels : throw new ArgumentException($"A sound has 1 or 2 channels, not {channels}.");

    public int Rate { get; } = rate > 0 ? rate : throw new ArgumentException($"A sound can't have {rate} samples a second.");

    /// <summary>The number of samples of each channel.</summary>
    public int Frames { get; } = samples.Length / channels;

    internal short[] Samples => samples;
}

/// <summary>
/// Sounds, or a short text that says which sound stands at a path: <c>{ "Sound": "common/sounds/press.wav" }</c>. So a game's
/// names for its sounds cost nothing.
/// </summary>
internal sealed class SoundKind() : AssetKind(".wav", ".ogg", ".mp3")
{
    public override object Decode(string path, byte[] bytes) => bytes.AsSpan().StartsWith("{"u8) ? bytes : SoundFile.Read(bytes);

    public override EngineObject? Make(AssetFile file)
    {
        if (file.Content is SoundFile sound)
            return new SoundClip(sound.Samples, sound.Channels, sound.Rate);

        var meant = JsonNode.Parse(file.Bytes)?["Sound"]?.GetValue<string>() ?? throw new InvalidDataException("It doesn't say which sound is meant.");
        var other = Assets.Get<SoundClip>(meant);
        return new SoundClip(other.Samples, other.Channels, other.Rate);
    }
}
