using Engine;
using Vesk.MiniGameBase;

namespace ThiefBoard;

/// <summary>Plays the game's sounds, one at a time.</summary>
public class MusicManager : SingletonNode<MusicManager>
{
    /// <summary>By number; some numbers are free.</summary>
    public List<SoundClip?> clips = [];

    private SoundSource? audio1;

    public virtual void PlayMusic(int index)
    {
        if (audio1 == null)
            audio1 = AddSource();
        audio1.Clip = clips[index];
        audio1.Play();
    }

    public void StopMusic()
    {
        if (audio1 != null)
            audio1.Stop();
    }

    protected SoundSource AddSource()
    {
        var source = Object.Add<SoundSource>();
        source.Group = MusicController.Instance!.GetFXAudioMixer();
        return source;
    }
}
