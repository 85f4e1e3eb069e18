namespace Engine;

/// <summary>Plays sounds on the bound source.</summary>
public class AudioTrack : Track
{
    public override Type? BindingType => typeof(ISoundOutput);

    public override ClipBehaviour CreateMixer(Director director, int clips) => new AudioMixer();
}

/// <summary>What an <see cref="AudioTrack"/> can play on.</summary>
public interface ISoundOutput
{
    /// <param name="time">The second of the sound at which to begin.</param>
    void Play(EngineObject sound, float time);

    void Stop();
}

/// <summary>A clip on an <see cref="AudioTrack"/>.</summary>
public sealed class PlaySound : ClipAsset
{
    public EngineObject? Sound;

    public override ClipBehaviour CreateBehaviour(Director director) => new SoundBehaviour(Sound);
}

/// <summary>Knows which clip of a track is heard: where two overlap, the later one takes over.</summary>
internal sealed class AudioMixer : ClipBehaviour
{
    public SoundBehaviour? Heard { get; set; }

    public override void OnGraphStart()
    {
        foreach (var clip in Inputs.OfType<SoundBehaviour>())
            clip.Mixer = this;
    }
}

internal sealed class SoundBehaviour(EngineObject? sound) : ClipBehaviour
{
    public AudioMixer? Mixer { get; set; }

    public override void OnStart(in ClipFrame frame)
    {
        if (sound == null || !frame.IsPlayback || frame.Bound is not ISoundOutput output)
            return;

        output.Play(sound, frame.Start);
        Mixer?.Heard = this;
    }

    public override void OnPause(in ClipFrame frame)
    {
        if ((Mixer == null || Mixer.Heard == this) && frame.Bound is ISoundOutput output)
            output.Stop();
    }
}
