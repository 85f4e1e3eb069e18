using Engine;

namespace ThrowPort;

/// <summary>A sound and the name by which the game knows it.</summary>
public sealed class NamedClip
{
    public string name = "";
    public SoundClip clip = null!;
}

/// <summary>Plays the game's sounds by name. The client plays the music.</summary>
public sealed class AudioManager : Component
{
    public List<NamedClip> aduioClipList = [];
    public MixerGroup? Group;

    private readonly List<SoundSource> soundAudioList = [];
    private float soundValue = 1;

    public static AudioManager Instance => Scene.Get<AudioManager>();

    /// <returns>Null if no sound has that name.</returns>
    public SoundSource? PlaySound(string name, bool isLoop = false)
    {
        var known = aduioClipList.Find(sound => sound.name == name);
        if (known == null)
            return null;

        var source = soundAudioList.Find(static source => !source.IsPlaying);
        if (source == null)
        {
            source = Add<SoundSource>();
            source.Group = Group;
            soundAudioList.Add(source);
        }

        (source.Clip, source.Loop, source.Volume) = (known.clip, isLoop, soundValue);
        source.Play();
        return source;
    }

    public void ChangeSoundValue(float value)
    {
        soundValue = value;
        foreach (var source in soundAudioList)
            source.Volume = value;
    }

    public void StopAllSound()
    {
        foreach (var source in soundAudioList)
            source.Stop();
    }
}
