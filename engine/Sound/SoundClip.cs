using System.Text.Json.Nodes;

namespace Engine;

/// <summary>A sound or a piece of music, ready to be played.</summary>
public sealed class SoundClip : EngineObject
{
    /// <summary>The rate at which sounds reach the ear without being bent.</summary>
    public const int UsualRate = 44100;

    /// <param name="samples">One after the other for each channel, from -32768 to 32767.</param>
    /// <param name="channels">1 or 2.</param>
    /// <param name="rate">Samples a second, for each channel.</param>
    public SoundClip(short[] samples, int channels = 1, int rate = UsualRate) : this(new SoundFile(samples, channels, rate))
    {
    }

    internal SoundClip(SoundFile content)
    {
        if (content.Channels is not (1 or 2))
            throw new ArgumentException($"A sound has 1 or 2 channels, not {content.Channels}.");
        if (content.Rate <= 0)
            throw new ArgumentException($"A sound can't have {content.Rate} samples a second.");

        Content = content;
        Frames = content.Packed?.Frames ?? content.Samples.Length / content.Channels;
    }

    /// <summary>That of its file, without folder and ending.</summary>
    public string Name => Assets.NameOf(this);

    /// <summary>How long it is at its usual pitch.</summary>
    public float Length => Frames / (float)Rate;

    public int Channels => Content.Channels;

    public int Rate => Content.Rate;

    /// <summary>The number of samples of each channel.</summary>
    public int Frames { get; }

    internal SoundFile Content { get; }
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
            return new SoundClip(sound);

        var meant = JsonNode.Parse(file.Bytes)?["Sound"]?.GetValue<string>() ?? throw new InvalidDataException("It doesn't say which sound is meant.");
        return new SoundClip(Assets.Get<SoundClip>(meant).Content);
    }
}
