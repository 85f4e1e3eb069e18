namespace Engine;

/// <summary>Plays sounds on the bound source.</summary>
public class AudioTrack : Track
{
    public override Type? BindingType => typeof(ISoundOutput);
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

internal sealed class SoundBehaviour(EngineObject? sound) : ClipBehaviour
{
    public override void OnStart(in ClipFrame frame)
    {
        if (sound != null && frame.IsPlayback && frame.Bound is ISoundOutput output)
            output.Play(sound, frame.Time <= frame.Step ? 0 : frame.Time); // a frame that is a little late would cut off the first blow
    }

    public override void OnPause(in ClipFrame frame)
    {
        if (frame.Bound is ISoundOutput output)
            output.Stop();
    }
}
