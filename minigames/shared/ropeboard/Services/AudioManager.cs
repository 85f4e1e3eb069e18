using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

public sealed class AudioSetting
{
    public bool mute;
    public float volumn = 1;
}

public sealed class AudioSettingData : Serializable<AudioSettingData>
{
    public AudioSetting musicSettings = new();
    public AudioSetting sfxSettings = new();
}

/// <summary>The game's own music and sounds, and how loud they are. Changes are kept.</summary>
public sealed class AudioManager : QuarnSingleton<AudioManager>
{
    public event Action? UpdateMusicVolumn;

    public event Action? UpdateSfxVolumn;

    public MusicSubscriber musicSubscriber { get; private set; } = null!;

    public SfxSubscriber sfxSubscriber { get; private set; } = null!;

    public bool muteMusic
    {
        get => Music.mute;
        set => Change(() => Music.mute = value, UpdateMusicVolumn);
    }

    public float musicVol
    {
        get => Music.volumn;
        set => Change(() => Music.volumn = value, UpdateMusicVolumn);
    }

    public bool muteSFX
    {
        get => Sfx.mute;
        set => Change(() => Sfx.mute = value, UpdateSfxVolumn);
    }

    public float sfxVol
    {
        get => Sfx.volumn;
        set => Change(() => Sfx.volumn = value, UpdateSfxVolumn);
    }

    private static AudioSetting Music => AudioSettingData.instance.musicSettings;

    private static AudioSetting Sfx => AudioSettingData.instance.sfxSettings;

    public void MuteAll(bool value) => (muteMusic, muteSFX) = (value, value);

    protected override void OnCreate()
    {
        base.OnCreate();
        musicSubscriber = Scene.Create(nameof(MusicSubscriber), Object).Add<MusicSubscriber>();
        sfxSubscriber = Scene.Create(nameof(SfxSubscriber), Object).Add<SfxSubscriber>();
    }

    private static void Change(Action change, Action? tell)
    {
        change();
        AudioSettingData.instance.Save();
        tell?.Invoke();
    }
}

/// <summary>Plays through a source of its own.</summary>
public abstract class AudioSubscriber : Component
{
    public bool audioOn = true;

    protected SoundSource Source { get; private set; } = null!;

    protected override void OnCreate() => Source = Add<SoundSource>();
}

public sealed class MusicSubscriber : AudioSubscriber
{
    public void MusicPlay(SoundClip clip, bool loop)
    {
        Tweens.Kill(Source);
        if (!audioOn)
            return;

        Source.Stop();
        (Source.Clip, Source.Loop, Source.Volume) = (clip, loop, AudioManager.instance.musicVol);
        Source.Play();
    }

    /// <summary>Lets what plays fade to the usual loudness before the new tune begins.</summary>
    public void MusicPlay(SoundClip clip, bool loop, float durationCrossfade) =>
        Fade(AudioManager.instance.musicVol, durationCrossfade, () => MusicPlay(clip, loop));

    public void MusicStop()
    {
        Tweens.Kill(Source);
        Source.Stop();
        Source.Clip = null;
        Source.Volume = AudioManager.instance.musicVol;
    }

    public void MusicStop(float durationCrossfade) => Fade(0, durationCrossfade, MusicStop);

    protected override void OnEnable()
    {
        AudioManager.instance.UpdateMusicVolumn += Follow;
        Follow();
    }

    protected override void OnDisable()
    {
        if (AudioManager.instance != null)
            AudioManager.instance.UpdateMusicVolumn -= Follow;
    }

    private void Follow() => (Source.Mute, Source.Volume) = (AudioManager.instance.muteMusic, AudioManager.instance.musicVol);

    private void Fade(float volume, float duration, Action done)
    {
        Tweens.Kill(Source);
        if (duration > 0)
        {
            Tweens.To(Source, () => Source.Volume, value => Source.Volume = value, volume, duration).OnComplete(done);
            return;
        }

        Source.Volume = volume;
        done();
    }
}

public sealed class SfxSubscriber : AudioSubscriber
{
    public void SFXPlayOneShot(SoundClip clip, bool stopPrevious = false)
    {
        var audio = AudioManager.instance;
        if (audio.muteSFX || !audioOn)
            return;

        if (stopPrevious)
            Source.Stop();
        Source.PlayOneShot(clip, audio.sfxVol);
    }

    protected override void OnEnable()
    {
        Source.Group = MixerGroups.Effects;
        AudioManager.instance.UpdateSfxVolumn += Follow;
        Follow();
    }

    protected override void OnDisable()
    {
        if (AudioManager.instance != null)
            AudioManager.instance.UpdateSfxVolumn -= Follow;
    }

    private void Follow() => Source.Mute = AudioManager.instance.muteSFX;
}
